/*
 * Takes the service client of a world scope, which is a different one from the fixture's, and
 * checks that a request refused there for its old token also clears the credentials kept outside
 * that world.
 */
#include "Backend/Korvalin/BackendClientFixture.h"
#include "Composition/ContentRows.h"
#include "Identity/AccountRoutes.h"

namespace {

using WorldClientTests = BackendClientFixture;

TEST_F(WorldClientTests, ItsRefusalsLogTheLearnerOutOfTheApplication) {
    const auto world = Scope::New(Services.get());
    AddPlayerStateAndContent(*world, {});
    auto& client = world->Get<KorvalinServiceClient>();
    EXPECT_NE(&client, &Client);

    Identity.SetIdentity({7, "an old token", {}, {}});
    const auto request = client.Execute(std::make_shared<UserRoute>("7"), Identity);
    RunUntil([&] { return request->State() == ServiceRequestState::Completed; });
    EXPECT_EQ(request->Result().Error, 2);
    EXPECT_FALSE(Credentials.HasCredentials());
}

}  // namespace
