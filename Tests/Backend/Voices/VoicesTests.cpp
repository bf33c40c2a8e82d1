/*
 * Checks the spoken voices: where and when each word falls, that words are pronounced and not
 * spelled out, and that the lines of a day get addresses their recordings can be fetched from. The
 * spelling test collects the Spanish words of all days and compares the phonemes of each with
 * those of its letters. These phonemes come from espeak-ng's current voice, a state shared by the
 * whole process, so a Synthesize call has to choose the language first.
 */
#include "Records/TextCase.h"
#include "Storage/Files.h"
#include "Voices/Voices.h"
#include "World/DayBuilder.h"

#include <algorithm>
#include <set>

#include <espeak-ng/speak_lib.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;

TEST(VoicesTests, EachWordHasItsPlaceInTheTextAndItsMoment) {
    const Speech speech = Synthesize("¡Sí! 🙂 Tengo 25 años, ¿y tú?", "es", {});
    std::vector<std::string> words;
    for (const auto& word : speech.Words) words.push_back(word.Token + "@" + std::to_string(word.StartIndex));
    // Places count UTF-16 units, in which the emoji takes two: it stands at 5 and 6, a space at 7,
    // and "Tengo" begins at 8.
    EXPECT_THAT(words, ElementsAre("Sí@1", "Tengo@8", "25@14", "años@17", "y@24", "tú@26"));
    EXPECT_TRUE(std::ranges::is_sorted(speech.Words, {}, &Speech::Word::OffsetMs));
    // The distance from "25" to "años" is the time it takes to say "veinticinco".
    EXPECT_GT(speech.Words[3].OffsetMs - speech.Words[2].OffsetMs, 400) << "the number takes four syllables";
}

TEST(VoicesTests, RespelledWordsKeepTheirPlaces) {
    const std::string text = "¡Mmmm! Wrenna, ¿y tú?";
    // The key "mm" has to cover the longer "Mmmm" too, and "wrenna" the capitalised name. The
    // words are still reported as the text has them.
    const Speech speech = Synthesize(text, "es", {}, {{"mm", "um"}, {"wrenna", "renna"}});
    std::vector<std::string> words;
    for (const auto& word : speech.Words) words.push_back(word.Token + "@" + std::to_string(word.StartIndex));
    EXPECT_THAT(words, ElementsAre("Mmmm@1", "Wrenna@7", "y@16", "tú@18"));
    const Speech spelledOut = Synthesize(text, "es", {});
    // Starts at the second word, as the time saved on a respelled word shows in the words after
    // it.
    for (std::size_t i = 1; i < words.size(); ++i) {
        EXPECT_GT(speech.Words[i].OffsetMs, speech.Words[i - 1].OffsetMs);
        EXPECT_LT(speech.Words[i].OffsetMs, spelledOut.Words[i].OffsetMs - 300);
    }
}

std::string Phonemes(const std::string& text) {
    std::string phonemes;
    // Each call translates one clause and moves the pointer behind it, and sets it to null at the
    // end of the text.
    for (const void* rest = text.c_str(); rest;) phonemes += espeak_TextToPhonemes(&rest, espeakCHARS_UTF8, 0);
    // Stress marks and separators differ between a whole word and its pieces, and would spoil the
    // comparison.
    std::erase_if(phonemes, [](char letter) { return std::string_view(",' _|!").contains(letter); });
    return LowerCase(phonemes);
}

// Whether the name of its first letter is heard, and then the rest; or, without any vowel, the names of all its letters.
bool IsSpelledOut(const std::string& word) {
    constexpr std::string_view consonants = "bcdfghjklmnpqrstvwxyz";
    // Expects small letters. A single letter, or a word that doesn't begin with a plain consonant,
    // never counts as spelled out.
    if (word.size() < 2 || !consonants.contains(word[0])) return false;
    const std::string heard = Phonemes(word);
    if (heard == Phonemes(word.substr(0, 1)) + Phonemes(word.substr(1))) return true;
    std::string letters;
    for (const char letter : word) letters += Phonemes(std::string(1, letter));
    // Saying all letters by name counts for words without a vowel, such as "mmm".
    return word.find_first_not_of(consonants) == word.npos && heard == letters;
}

std::set<std::string> WordsOf(const std::string& text) {
    std::set<std::string> words;
    for (const auto& part : Reading(text, {}).Parts)
        if (part.IsWord) words.insert(LowerCase(part.Text));
    return words;
}

std::set<std::string> WordsOfTheDays() {
    std::set<std::string> words;
    std::vector<std::string> folders = DayBuilder::FindDays("Assets/Backend");
    folders.push_back(DayBuilder::TutorialFolder);
    for (const auto& folder : folders) {
        const DayBuilder day("Assets/Backend", {DayBuilder::SharedFolder, folder});
        const Json& localization = day.Content()["narrelProject"]["localization"];
        // Lines tagged from_language are skipped, as the words gathered here are tried with the
        // Spanish voice.
        for (const auto& [lineId, text] : localization["strings"].Members())
            if (!std::ranges::count(localization["lineTags"][lineId].Items(), Json("from_language")))
                words.merge(WordsOf(text.Text()));
    }
    return words;
}

TEST(VoicesTests, NoWordIsSpelledOut) {
    const auto respelled = Json::Parse(ReadFile("Assets/Backend/Voices.json").value())["respelled"];
    const auto expectNone = [&](const std::string& language, const std::set<std::string>& words) {
        Respellings respellings;
        for (const auto& [word, respelling] : respelled[language].Members()) respellings[word] = respelling.Text();
        Synthesize("", language, {});  // from now on the phonemes are of this language
        for (const std::string& word : words)
            EXPECT_FALSE(IsSpelledOut(Reading(word, respellings).Text)) << word << " needs a respelling in Voices.json";
    };
    expectNone("es", WordsOfTheDays());
    for (const char* language : {"es", "fr"}) expectNone(language, WordsOf("Mmm, hm. ¡Brrr! Pff… Psst, shh."));
    // Shows that the check can find something. If IsSpelledOut were always false, the expectations
    // above would pass for nothing.
    EXPECT_TRUE(IsSpelledOut("mmm"));
}

TEST(VoicesTests, LinesGetAddressesUnlessTheirWordsAreUnknown) {
    Voices voices("Assets/Backend/Voices.json");
    RouteTable routes;
    voices.AddRoutes(routes);
    BackendCall asked;
    asked.Headers.Add("Host", "here");
    asked.Body = R"({"learningLanguageId": "es", "fromLanguageId": "en"})";
    // The first three lines say the same word with different speakers. The last has a placeholder,
    // whose words aren't known yet, so it must get no address.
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
        // Fetches the recording as a request would, through the route table, to prove that the
        // address leads somewhere and needs no sign-in.
        const auto* route = routes.Find(fetch, isKnown);
        ASSERT_TRUE(route && route->By == Caller::Anybody);
        recordings.push_back(route->Answer(fetch).Body);
    }
    // An assertion and not an expectation, because the lines below index the recordings.
    ASSERT_THAT(voiced, ElementsAre("line:a", "line:b", "line:c"));
    EXPECT_TRUE(recordings[0] != recordings[1]);
    // The same voice with the name put into the words gives the longer recording to compare with.
    EXPECT_LT(recordings[0].size(), voices.Say("bramwell", "es", "Bramwell Hola").Mp3.size()) << "the name isn't spoken";
}

}  // namespace
