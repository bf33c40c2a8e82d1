/*
 * Checks that an identity and its user are read by the JSON names in use, including irregular ones
 * such as inviteURL and stateNeedsTOS.
 */
#include "Identity/KivoIdentity.h"
#include "Records/Record.h"

#include <gtest/gtest.h>

TEST(KivoUser, IsReadByTheBackendsNames) {
    const auto identity = ReadRecord<KivoIdentity>(
        R"({"id":9007199254740993,"token":"t","user":{"id":1,"inviteURL":"u","stateNeedsTOS":true,"zhTw":true,"adRequestAgeGroup":null,)"
        R"("facebookId":"f","ferrints":7,"courses":[{"id":"es","xp":5}],"trackingProperties":{"a":[1]},"experiments":{"e":{"treated":true}}}})",
        Dialect::Bridge);
    // This is 2^53 + 1, which a double would round to 9007199254740992, so the id must be read as
    // an integer.
    EXPECT_EQ(identity.Id, 9007199254740993);
    EXPECT_FALSE(identity.UserAgent);
    const KivoUser& user = *identity.User;
    EXPECT_EQ(user.InviteUrl, "u");
    EXPECT_TRUE(user.StateNeedsTos && user.ZhTw);
    EXPECT_FALSE(user.AdRequestAgeGroup);
    EXPECT_EQ(user.FacebookId, "f");
    EXPECT_EQ(user.Ferrints, 7);
    EXPECT_EQ(user.Courses.at(0).Xp, 5);
    EXPECT_TRUE(user.Experiments.at("e").Treated);
    // Unset members are written too, so the count covers far more than the input held.
    EXPECT_EQ(ToJson(user, Dialect::Backend).Members().size(), 72);
}
