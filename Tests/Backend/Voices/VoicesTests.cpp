#include "Voices/Voices.h"

#include <algorithm>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;

TEST(VoicesTests, EachWordHasItsPlaceInTheTextAndItsMoment) {
    const Speech speech = Synthesize("¡Sí! 🙂 Tengo 25 años, ¿y tú?", "es", {});
    std::vector<std::string> words;
    for (const auto& word : speech.Words) words.push_back(word.Token + "@" + std::to_string(word.StartIndex));
    EXPECT_THAT(words, ElementsAre("Sí@1", "Tengo@8", "25@14", "años@17", "y@24", "tú@26"));
    EXPECT_TRUE(std::ranges::is_sorted(speech.Words, {}, &Speech::Word::OffsetMs));
    EXPECT_GT(speech.Words[3].OffsetMs - speech.Words[2].OffsetMs, 400) << "the number takes four syllables";
}

TEST(VoicesTests, LinesGetAddressesUnlessTheirWordsAreUnknownOrTheSpeakerHasNone) {
    Voices voices("Assets/Backend/Voices.json");
    RouteTable routes;
    voices.AddRoutes(routes);
    BackendCall asked;
    asked.Headers.Add("Host", "here");
    asked.Body = R"({"learningLanguageId": "es", "fromLanguageId": "en"})";
    const Json content = voices.WithVoices(Json::Parse(R"({"narrelProject": {"localization": {"strings": {
        "line:a": "Bramwell: Hola", "line:b": "Mirra: Hola", "line:c": "Kivo: Hola", "line:d": "Mirra: Van {0}"}}}})"),
                                           asked);

    std::vector<std::string> voiced, recordings;
    for (const auto& [lineId, voice] : content["narrelProject"]["localization"]["tts"].Members()) {
        voiced.push_back(lineId);
        BackendCall fetch;
        fetch.Verb = "GET";
        fetch.Path = voice["url"].Text().substr(std::string_view("http://here").size());
        bool isKnown = false;
        const auto* route = routes.Find(fetch, isKnown);
        ASSERT_TRUE(route && route->By == Caller::Anybody);
        recordings.push_back(route->Answer(fetch).Body);
    }
    ASSERT_THAT(voiced, ElementsAre("line:a", "line:b"));
    EXPECT_TRUE(recordings[0] != recordings[1]);
    EXPECT_LT(recordings[0].size(), voices.Say("bramwell", "es", "Bramwell Hola").Mp3.size()) << "the name isn't spoken";
}

}  // namespace
