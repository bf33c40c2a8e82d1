/*
 * Gives the lines of a day's content addresses of MP3 files and speaks a line when its address is
 * first fetched. WithVoices runs as an amendment of the content routes and notes the lines in
 * _lines; Serve looks them up there by file name, so a file is unknown until a content answer has
 * named it. Say picks the voice and the respellings from the settings.
 */
#include "Voices/Voices.h"

#include "Narrel/NarrelText.h"
#include "Records/Record.h"
#include "Records/TextCase.h"
#include "Storage/Files.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

constexpr std::string_view VoicesPath = "/voices/";

std::string WithoutRichText(std::string text) {
    // "a <b>big</b> dog" becomes "a big dog". A "<" without a later ">" ends the loop and stays in
    // the text.
    for (std::size_t open = 0, close = 0;
         (open = text.find('<', open)) != text.npos && (close = text.find('>', open)) != text.npos;)
        text.erase(open, close + 1 - open);
    return text;
}

}  // namespace

Voices::Voices(const std::filesystem::path& settingsFile) {
    // Without a text from the file the settings keep their defaults, and everybody speaks as the
    // narrator.
    if (const auto text = ReadFile(settingsFile)) _settings = ReadRecord<Settings>(*text, Dialect::Authored);
}

Speech Voices::Say(const std::string& character, const std::string& language, const std::string& text) const {
    // The name is looked up in lower case, so the keys of Characters have to be in lower case to
    // be found.
    const auto own = _settings.Characters.find(LowerCase(character));
    const auto respelled = _settings.Respelled.find(language);
    return Synthesize(text, language, own == _settings.Characters.end() ? _settings.Narrator : own->second,
                      respelled == _settings.Respelled.end() ? Respellings() : respelled->second);
}

Json Voices::WithVoices(Json content, const BackendCall& call) {
    const Json request = Json::Parse(call.Body);
    Json project = content["narrelProject"], localization = project["localization"];
    Json::Object addresses;
    for (const auto& [lineId, written] : localization["strings"].Members()) {
        // Lines with this tag are spoken in the language the learner comes from, the others in the
        // one being learned.
        const bool isInOwnLanguage = std::ranges::count(localization["lineTags"][lineId].Items(), Json("from_language")) > 0;
        auto line = ToSpoken(written.Text(), request[isInOwnLanguage ? "fromLanguageId" : "learningLanguageId"].Text());
        if (!line) continue;
        // The same written line in the same language gets the same name, so it is kept and spoken
        // once. The language is part of it because one text can be needed in two voices'
        // languages.
        const auto file = fmt::format("{:016x}.mp3", std::hash<std::string>()(line->Language + "\n" + written.Text()));
        // Leaves a line that is already there as it is, along with the speech it may hold.
        _lines.try_emplace(file, std::move(*line));
        // The host is the one the call was sent to, so the addresses lead back by the same way.
        addresses.push_back(
            {lineId, Json::Object{{"url", fmt::format("http://{}{}{}", call.Headers["Host"], VoicesPath, file)}}});
    }
    // The altered parts are put back from the inside out, each into the one that holds it.
    localization.Set("tts", std::move(addresses));
    project.Set("localization", std::move(localization));
    content.Set("narrelProject", std::move(project));
    return content;
}

void Voices::AddRoutes(RouteTable& routes) {
    for (const char* path : {"/v1/kivoworld/content", "/v1/kivoworld/debug/content"})
        routes.Amend("POST", path, std::bind_front(&Voices::WithVoices, this));
    routes.Add("GET", std::string(VoicesPath) + "{0}", Caller::Anybody,
               [this](const BackendCall& call) { return Serve(call.Arguments[0]); });
}

// Nothing for a line whose words are known only when it is played.
std::optional<Voices::Line> Voices::ToSpoken(const std::string& written, const std::string& language) const {
    if (written.contains("{0}")) return std::nullopt;
    const NarrelSpeech speech = SplitSpeaker(written);
    return Line{speech.Speaker.value_or(""), language, WithoutRichText(speech.Body)};
}

BackendAnswer Voices::Serve(const std::string& file) {
    const auto found = _lines.find(file);
    if (found == _lines.end()) return {404, "No line of a day has this voice"};
    Line& line = found->second;
    // The speech is stored in the map's own line. If Say throws, it stays empty and the next fetch
    // tries again.
    if (line.Mp3.empty()) line.Mp3 = Say(line.Speaker, line.Language, line.Text).Mp3;
    BackendAnswer answer(200, line.Mp3);
    answer.Headers.Add("Content-Type", "audio/mpeg");
    return answer;
}
