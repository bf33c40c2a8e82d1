/*
 * Without settings a host backend brings its own local backend and a learner with a token, while
 * settings replace both.
 */
#include "Host/HostBackend.h"
#include "Server/LocalBackend.h"

#include <gtest/gtest.h>

namespace {

TEST(HostBackendTests, ALearnerWithoutSettingsIsKnownToTheBackend) {
    const HostBackend first({}), second({});
    EXPECT_NE(first.Learner().Token, second.Learner().Token);
    WebHeaders headers;
    headers.Set("Authorization", "Bearer " + first.Learner().Token);
    EXPECT_EQ(first.Local()->GetLearners().Find(headers), first.Learner().Id);
    // A token of another backend is unknown here, which Find tells by 0.
    EXPECT_EQ(second.Local()->GetLearners().Find(headers), 0);
}

TEST(HostBackendTests, SettingsPointElsewhere) {
    const HostBackend backend({"https://api.example.com/", 7, "token"});
    EXPECT_EQ(backend.Local(), nullptr);
    EXPECT_EQ(backend.Learner().Id, 7);
    // The origin drops the slash at the end.
    EXPECT_EQ(backend.Origin(), "https://api.example.com");
}

}  // namespace
