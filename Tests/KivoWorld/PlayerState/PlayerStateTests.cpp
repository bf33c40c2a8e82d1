/*
 * Checks how the backend's player state is read and refused, how a patch changes a learner's
 * record and which timezone an action reports. Most validation cases take one good state and
 * replace a single value, so that the message can be traced to that change. ErrorOf prints the
 * state and sends it through the route's parser, the way a real response would arrive. No world is
 * needed, and the identity is a small fake whose user the test edits directly.
 */
#include "Identity/IEmbeddedIdentityService.h"
#include "Loop/Loop.h"
#include "Messaging/BufferedStream.h"
#include "PlayerState/ActionResponse.h"
#include "PlayerState/KorvalinIdentityServiceExtensions.h"
#include "PlayerState/PlayerStateService.h"
#include "Records/Record.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

// A usable state of learner 7, as the backend sends it.
Json GoodState() {
    // This has to pass validation as it stands, or the cases built on it would fail for the wrong
    // reason. The first case checks that.
    return Json::Parse(R"({"userId":7,"profile":{"fromLanguage":"en","learningLanguage":"es"},
        "learnerState":{"gems":10,"health":{"hearts":5},"streak":3,"totalXp":900},
        "languageCourseProgression":{"courseId":"es-en","cefrLevel":"A1"},
        "friendship":{"scores":[{"npcKey":"sollo","score":2}]},"quests":{"entries":[]},"worldScore":0,
        "worldLevels":[{"level":0,"requiredWorldScore":0},{"level":1,"requiredWorldScore":50}]})");
}

// Always claims status 200, so that what comes back concerns the content. An empty string is how
// the cases write success.
std::string ErrorOf(const Json& state) {
    const auto result = PlayerStateRoute(7).ParseResponse(200, state.Print());
    return result.IsSuccess ? "" : result.RawErrorMessage.value_or("");
}

// Writes into a copy of the good state: "learnerState.gems" is a path.
Json With(std::string_view path, Json value) {
    Json state = GoodState();
    // Only the first dot splits the path, so a value can be set at the top or one level down, but
    // no deeper.
    const auto dot = path.find('.');
    if (dot == path.npos) {
        state.Set(path, std::move(value));
        return state;
    }
    // The section is copied, changed and put back. Setting a value on the copy alone would leave
    // the state as it was.
    Json section = state[path.substr(0, dot)];
    section.Set(path.substr(dot + 1), std::move(value));
    state.Set(path.substr(0, dot), std::move(section));
    return state;
}

TEST(PlayerState, WhatIsWrongIsSaidOnce) {
    const std::string response = "The KivoWorld player-state response ";
    const auto levels = [](const char* text) { return With("worldLevels", Json::Parse(text)); };
    // Friendship and quest mistakes are gathered into one message in the order of their entries.
    // Npc keys are compared without regard to case, so Sollo repeats sollo. Quest entries with no
    // instance id clash by quest key, and those with one clash by both. A level without a required
    // score counts as 0, which is right for level 0 but does not rise for level 1.
    const std::pair<Json, std::string> cases[] = {
        {GoodState(), ""},
        {With("userId", 8), response + "contained a different user ID"},
        {With("profile", nullptr), response + "omitted a required section"},
        {With("quests", Json()), response + "omitted a required section"},
        {With("learnerState", Json::Parse(R"({"health":{}})")), response + "omitted learnerState.gems"},
        {With("worldScore", -0.5), response + "contained an invalid worldScore"},
        {With("profile.fromLanguage", " "), response + "contained an invalid profile.fromLanguage"},
        {With("learnerState.streak", -1), response + "contained invalid XP or streak data"},
        {With("friendship", Json::Parse(R"({"scores":[{"npcKey":"sollo"},{"npcKey":"Sollo"},null,{"npcKey":"","score":-2}]})")),
         "The KivoWorld friendship state contained invalid scores: scores[1].npcKey duplicates 'Sollo'; scores[2] is null; "
         "scores[3].npcKey is empty; scores[3].score is negative (-2)"},
        {levels("[]"), response + "must include nonempty worldLevels"},
        {levels(R"([{"level":0},{"level":1}])"),
         response + "contained an invalid worldLevels[1]; levels must start at 0 with a score of 0 and rise strictly"},
        {levels(R"([{"level":0,"requiredWorldScore":5}])"),
         response + "contained an invalid worldLevels[0]; levels must start at 0 with a score of 0 and rise strictly"},
        {With("quests",
              Json::Parse(R"({"entries":[{"questKey":"a","state":"accepted","result":"Full"},{"questKey":"a","state":"Completed"},
            {"questKey":"a","questInstanceId":"1","state":"Bogus","result":"Bogus"},{"questKey":"a","questInstanceId":"1","state":"2","retryCount":-1}]})")),
         "The KivoWorld quest state contained invalid entries: entries[0].result is only valid when completed; "
         "entries[1].questKey duplicates 'a'; entries[1].result is required when completed; entries[2].state is invalid "
         "('Bogus'); "
         "entries[2].result is invalid ('Bogus'); entries[3].questInstanceId duplicates '1' for questKey 'a'; "
         "entries[3].retryCount must be nonnegative"},
    };
    for (const auto& [state, message] : cases) EXPECT_EQ(ErrorOf(state), message);
}

TEST(PlayerState, HttpErrorsKeepTheirMeaning) {
    PlayerStateRoute route(7);
    // Reads the message without checking for one, so it may only be called with responses that
    // fail.
    const auto message = [&](int status, const char* body) { return *route.ParseResponse(status, body).RawErrorMessage; };
    EXPECT_EQ(message(503, " "), "The KivoWorld player-state request returned HTTP 503");
    EXPECT_EQ(message(503, "down"), "down");
    // For 401 the body is dropped in favour of advice on the token, unlike 503, where a body that
    // is not blank becomes the message.
    EXPECT_EQ(message(401, "x"), "The KivoWorld player-state request returned HTTP 401. Configure or refresh the JWT.");
    // An empty body under status 200 is reported as a missing section and not as malformed JSON,
    // which only broken text such as a lone brace gives.
    EXPECT_EQ(message(200, ""), "The KivoWorld player-state response omitted a required section");
    EXPECT_THAT(message(200, "{"), testing::StartsWith("The KivoWorld player-state response was malformed: "));
}

TEST(PlayerState, ActionsChangeWhatTheyName) {
    const auto response = ReadRecord<ActionResponse>(
        R"({"xpAwarded":5,"statePatch":{"learnerState":{"gems":12,"totalXp":null}}})", Dialect::Backend);
    // Absent members stay unset and do not become zero, so nothing that the backend left out can
    // overwrite a value.
    EXPECT_FALSE(response.BaseXpAwarded || response.StatePatch.Friendship || response.StatePatch.WorldScore);
    LearnerState state{.Gems = 10, .Health = {}, .Streak = 1, .TotalXp = 2};
    // The result tells whether anything differed. The first call takes gems from 10 to 12, and the
    // second finds 12 already there. The null totalXp counts as not sent, so 2 remains.
    EXPECT_TRUE(state.ApplyPatchIfChanged(response.StatePatch.LearnerState));
    EXPECT_FALSE(state.ApplyPatchIfChanged(response.StatePatch.LearnerState));
    EXPECT_EQ(state, (LearnerState{.Gems = 12, .Health = {}, .Streak = 1, .TotalXp = 2}));
}

// Gives the tests an identity whose user they can edit. Login returns an empty pointer, so code
// that follows a login request cannot be tested with it.
struct GivenUser final : IKorvalinIdentityService {
    KivoUser Learner;
    BufferedStream<KivoUser> Stream;
    const KivoUser& User() const override { return Learner; }
    ISubscriber<KivoUser>& OnIdentityChanged() override { return Stream; }
    ISubscriber<KivoUser>& OnUserUpdated() override { return Stream; }
    std::shared_ptr<IServiceRequest<KivoUser>> Login(const std::string&, const std::string&) override { return {}; }
    void LoginJwt(std::int64_t, const std::string&) override {}
};

TEST(PlayerState, ActionsNameTheLearnersOwnTimezone) {
    const Loop frames;
    GivenUser identity;
    identity.Learner.Id = 7;
    for (const auto* timezone : {"", "  ", "local", "Europe/Madrid"}) {
        identity.Learner.Timezone = timezone;
        // Blank names and "local" name no zone and fall back to UTC. Looking at the first
        // character works for the empty string too, where it is the terminator.
        const std::string named = timezone[0] == 'E' ? timezone : "UTC";
        EXPECT_EQ(KorvalinIdentityServiceExtensions::GetActionTimezone(identity, 7), named);
    }
    // The identity still holds user 7 with Europe/Madrid, but the action belongs to user 8, so
    // that zone must not be used.
    EXPECT_EQ(KorvalinIdentityServiceExtensions::GetActionTimezone(identity, 8), "UTC");
}

}  // namespace
