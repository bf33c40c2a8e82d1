/*
 * Checks when stored credentials count as complete, how the accepted languages are weighted, and
 * that the list of user fields has a fixed order without repeated experiments.
 */
#include "Identity/IdentityCredentialsStore.h"
#include "Identity/IdentityMetadataProvider.h"
#include "Identity/KivoUserFields.h"

#include <algorithm>

#include <gtest/gtest.h>

namespace {

TEST(IdentityTests, CredentialsNeedAnIdAndAToken) {
    struct Case {
        std::int64_t Id;
        std::string Token;
        bool Has;
    };
    // An id of 0 counts as none, and a name or token of mere white space is stored as empty, so
    // the last case has no credentials.
    for (const auto& [id, token, has] : {Case{7, "jwt", true}, Case{0, "jwt", false}, Case{7, " \t", false}}) {
        IdentityCredentialsStore store;
        store.SaveUser(id, " ");
        store.SaveJwt(token);
        EXPECT_EQ(store.HasCredentials(), has);
        EXPECT_EQ(store.Username(), "");
        EXPECT_EQ(store.JsonWebToken(), token == "jwt" ? "jwt" : "");
    }
}

TEST(IdentityTests, AcceptsTheInterfaceLanguageAndItsParent) {
    EXPECT_EQ(IdentityMetadataProvider::AcceptLanguage("pt-BR", "pt"), "pt-BR;q=1.0,pt;q=0.9");
    EXPECT_EQ(IdentityMetadataProvider::AcceptLanguage("pt", "pt"), "pt;q=1.0");
    // Equal languages are named once, and two empty ones fall back to en-US.
    EXPECT_EQ(IdentityMetadataProvider::AcceptLanguage("", ""), "en-US;q=1.0");
}

TEST(IdentityTests, AsksForEveryFieldOfTheUserOnce) {
    const auto user = KivoUserFields::UserWithExperiments({});
    // 70 commas separate 71 fields; a field added to the list changes this number.
    EXPECT_EQ(std::ranges::count(user, ','), 70);
    EXPECT_TRUE(user.starts_with("adRequestAgeGroup,betaStatus,bio,"));
    EXPECT_TRUE(user.contains(",inviteURL,"));
    // Experiment names are sorted and lose their duplicates before they are nested.
    EXPECT_TRUE(KivoUserFields::UserWithExperiments({"b", "a", "b"}).contains(",enableSpeaker,experiments{a,b},facebookId,"));
    EXPECT_EQ(FieldList::Nested("experiments", ""), "experiments");
}

}  // namespace
