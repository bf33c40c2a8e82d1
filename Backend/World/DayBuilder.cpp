#include "World/DayBuilder.h"

#include "Narrel/NarrelCompiler.h"
#include "Narrel/NarrelExpression.h"
#include "Narrel/NarrelText.h"
#include "Records/Record.h"
#include "Storage/Files.h"
#include "Web/Base64.h"

#include <algorithm>
#include <sstream>

namespace {

namespace fs = std::filesystem;

// Each file below these folders becomes a project of its own, and goes into that member of the answer.
constexpr std::pair<const char*, const char*> ProjectMaps[] = {
    {"Onboarding", "onboardingProjectsBase64"},
    {"Quests", "questProjectsBase64"},
    {"Shops", "shopProjectsBase64"},
    {"TvDistractors", "tvDistractorProjectsBase64"},
    {"BulletinDistractors", "bulletinDistractorProjectsBase64"},
};
// All files below these become one.
constexpr std::pair<const char*, const char*> SingleProjects[] = {
    {"Platform", "platformProjectBase64"},
    {"Flashcards", "flashcardsProjectBase64"},
};

std::string Read(const fs::path& path) {
    auto text = ReadFile(path);
    if (!text) throw std::runtime_error("Cannot read " + path.string());
    return std::move(*text);
}

template <class ReadText>
auto ReadJson(const fs::path& path, ReadText read) {
    const auto text = Read(path);
    try {
        return read(text);
    } catch (const JsonError& error) { throw std::runtime_error(path.filename().string() + ": " + error.what()); }
}

std::vector<fs::path> FindScripts(const fs::path& folder) {
    std::vector<fs::path> scripts;
    if (fs::is_directory(folder))
        for (const auto& entry : fs::directory_iterator(folder))
            if (entry.path().extension() == ".narrel") scripts.push_back(entry.path());
    std::ranges::sort(scripts);
    return scripts;
}

NarrelGlossary ReadGlossary(const fs::path& path, std::vector<std::string>& problems) {
    NarrelGlossary glossary;
    std::istringstream lines(Read(path));
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (Trimmed(line).empty() || line.starts_with("//")) continue;
        try {
            glossary.Add(line);
        } catch (const NarrelScriptError& error) {
            problems.push_back(path.filename().string() + ":" + std::to_string(number) + ": " + error.what());
        }
    }
    return glossary;
}

Json WriteHints(const std::vector<NarrelHint>& hints) {
    Json tokens = Json::List();
    for (const auto& [token, occurrence, translation] : hints)
        tokens.Append(Json::Object{{"t", token}, {"n", occurrence}, {"h", translation}});
    return Json::Object{{"lock", ""}, {"tokens", std::move(tokens)}};
}

// Projects are told apart by the member that they go into, and their key there.
std::string ProjectName(const std::string& member, const std::string& key = {}) { return member + "/" + key; }

}  // namespace

DayBuilder::DayBuilder(const fs::path& folder) : _content(ReadJson(folder / "Day.json", Json::Parse)) {
    const auto vocabulary = ReadJson(folder / "../../Vocabulary.json", [](const std::string& text) {
        return ReadRecord<NarrelVocabulary>(text, Dialect::Authored);
    });
    NarrelCompiler compiler(vocabulary, ReadGlossary(folder / "Words.txt", _problems));
    const auto add = [&](const std::string& project, const fs::path& script) {
        compiler.Add(project, fs::relative(script, folder).string(), Read(script));
    };
    for (const auto& [name, member] : SingleProjects)
        for (const auto& script : FindScripts(folder / name)) add(ProjectName(member), script);
    for (const auto& [name, member] : ProjectMaps)
        for (const auto& script : FindScripts(folder / name)) add(ProjectName(member, script.stem().string()), script);

    const auto day = compiler.Compile();
    _problems.insert(_problems.end(), day.Problems.begin(), day.Problems.end());

    Json payload = _content["narrelProject"];
    for (auto program : day.Programs) {
        const auto slash = program.Name.find('/');
        const auto member = program.Name.substr(0, slash), key = program.Name.substr(slash + 1);
        program.Name = key.empty() ? member.substr(0, member.find("Project")) : key;
        Json encoded = EncodeBase64(Encode(program));
        if (key.empty()) {
            payload.Set(member, std::move(encoded));
            continue;
        }
        Json projects = payload[member];
        projects.Set(key, std::move(encoded));
        payload.Set(member, std::move(projects));
    }
    Json hints = Json::Object();
    for (const auto& [lineId, lineHints] : day.Hints) hints.Set(lineId, WriteHints(lineHints));
    payload.Set("localization",
                Json::Object{{"strings", ToJson(day.Texts)}, {"hints", std::move(hints)}, {"lineTags", ToJson(day.Tags)}});
    _content.Set("narrelProject", std::move(payload));
}
