#include "World/DayBuilder.h"

#include "Narrel/NarrelExpression.h"
#include "Narrel/NarrelText.h"
#include "Records/Record.h"
#include "Records/TextCase.h"
#include "Storage/Files.h"
#include "Web/Base64.h"
#include "World/DayChecks.h"
#include "World/Distractors.h"

#include <algorithm>
#include <list>
#include <set>
#include <sstream>

#include <fmt/ranges.h>

namespace {

namespace fs = std::filesystem;

// Where scripts lie, and the member of the answer that gets them.
struct ScriptFolder {
    std::string_view Name, Member;
    bool IsOneProject = false;  // otherwise each file is a project, with the file's name as its key
};
constexpr ScriptFolder ScriptFolders[] = {
    {"Platform", "platformProjectBase64", true},
    {"Flashcards", "flashcardsProjectBase64", true},
    {"Onboarding", "onboardingProjectsBase64"},
    {"Quests", "questProjectsBase64"},
    {"Shops", "shopProjectsBase64"},
    {TvDistractors.Folder, TvDistractors.Member},
    {BulletinDistractors.Folder, BulletinDistractors.Member},
};

// Lists are joined and objects merged member by member; any other value is replaced.
Json Merged(Json earlier, const Json& later) {
    if (earlier.IsList() && later.IsList())
        for (const auto& item : later.Items()) earlier.Append(item);
    else if (earlier.IsObject() && later.IsObject())
        for (const auto& [name, value] : later.Members()) earlier.Set(name, Merged(earlier[name], value));
    else
        return later;
    return earlier;
}

Json WriteHints(const std::vector<NarrelHint>& hints) {
    Json tokens = Json::List();
    for (const auto& hint : hints) {
        Json token = Json::Object{{"t", hint.Token}, {"n", hint.Occurrence}, {"h", hint.Translation}};
        if (!hint.Romanization.empty()) token.Set("r", hint.Romanization);
        tokens.Append(std::move(token));
    }
    return Json::Object{{"lock", ""}, {"tokens", std::move(tokens)}};
}

// Programs are named "Platform" or "Quests/lost_cat" until here.
Json WritePayload(const NarrelDay& day) {
    Json::Object hints;
    for (const auto& [lineId, lineHints] : day.Hints) hints.push_back({lineId, WriteHints(lineHints)});
    Json payload;
    payload.Set("localization",
                Json::Object{{"strings", ToJson(day.Texts)}, {"hints", std::move(hints)}, {"lineTags", ToJson(day.Tags)}});

    for (auto program : day.Programs) {
        const fs::path name = program.Name;
        const auto& folder = *std::ranges::find(ScriptFolders, name.begin()->string(), &ScriptFolder::Name);
        program.Name = folder.IsOneProject ? LowerCase(folder.Name) : name.filename().string();
        Json encoded = EncodeBase64(Encode(program));
        payload.Set(folder.Member, folder.IsOneProject ? encoded : Json(payload[folder.Member]).Set(program.Name, encoded));
    }
    return payload;
}

// The message of a JsonError begins with a line if the text isn't JSON, and otherwise with the path of the value that is wrong.
std::string WithLineFirst(std::string_view message, std::string_view text) {
    constexpr std::string_view line = "line ";
    const auto comma = message.find(", column ");
    if (message.starts_with(line) && comma != message.npos)
        return fmt::format("{}:{}", message.substr(line.size(), comma - line.size()), message.substr(comma + 1));
    return fmt::format("{}: {}", JsonLines(text).Of(message.substr(0, message.find(": expected"))), message);
}

// Reads the files of a day. All paths count from the backend's data folder, and name the files in messages.
class DayFiles {
public:
    DayFiles(fs::path data, std::vector<std::string>& problems) : _data(std::move(data)), _problems(problems) {}

    std::string Read(const fs::path& file) const {
        auto text = ReadFile(_data / file);
        if (!text) throw std::runtime_error("Cannot read " + (_data / file).string());
        return std::move(*text);
    }

    template <class Record>
    Record ReadJson(const fs::path& file) const {
        const auto text = Read(file);
        try {
            return ReadRecord<Record>(text, Dialect::Authored);
        } catch (const JsonError& error) { throw std::runtime_error(file.string() + ":" + WithLineFirst(error.what(), text)); }
    }

    // At any depth, in the order of their names.
    std::set<fs::path> Find(const fs::path& folder, std::string_view extension) const {
        std::set<fs::path> files;
        if (fs::is_directory(_data / folder))
            for (const auto& entry : fs::recursive_directory_iterator(_data / folder))
                if (entry.path().extension() == extension) files.insert(folder / entry.path().lexically_relative(_data / folder));
        return files;
    }

    void AddWords(const fs::path& folder) {
        const auto earlier = _glossaries.begin();
        for (const auto& file : Find(folder / "Words", ".txt")) _glossaries.insert(earlier, {file.stem(), ReadGlossary(file)});
        for (const auto& file : Find(folder, ".narrel")) _scriptNames.insert(file.stem());
    }

    void AddScript(NarrelCompiler& compiler, const std::string& project, const fs::path& file) {
        _projects.insert(project);
        compiler.Add(project, file, Read(file), GlossariesFor(file));
    }

    // Gives the compiler the folder's scripts, with its words and those of the folders before it.
    void AddScripts(NarrelCompiler& compiler, const fs::path& folder) {
        AddWords(folder);
        for (const auto& file : Find(folder, ".narrel")) {
            const std::string top = *file.lexically_relative(folder).begin();
            const auto* kind = std::ranges::find(ScriptFolders, top, &ScriptFolder::Name);
            if (kind == std::end(ScriptFolders)) {
                _problems.push_back(file.string() + ": expected scripts in a folder such as Platform or Quests");
                continue;
            }
            AddScript(compiler, kind->IsOneProject ? top : top + "/" + file.stem().string(), file);
        }
    }

    void CheckProject(std::string_view name) const {
        if (!_projects.contains(std::string(name))) throw NarrelScriptError(fmt::format("there is no script {}.narrel", name));
    }

private:
    struct NamedGlossary {
        fs::path Name;
        NarrelGlossary Words;
    };

    NarrelGlossary ReadGlossary(const fs::path& file) {
        NarrelGlossary glossary;
        std::istringstream lines(Read(file));
        std::string line;
        for (int number = 1; std::getline(lines, line); ++number) {
            if (Trimmed(line).empty() || line.starts_with("//")) continue;
            try {
                glossary.Add(line);
            } catch (const NarrelScriptError& error) {
                _problems.push_back(fmt::format("{}:{}: {}", file.string(), number, error.what()));
            }
        }
        return glossary;
    }

    // A glossary that is named like the script comes first. Those of other scripts come last: their meanings are their own.
    std::vector<const NarrelGlossary*> GlossariesFor(const fs::path& script) const {
        std::vector<const NarrelGlossary*> glossaries;
        const auto rankOf = [&](const fs::path& name) { return name == script.stem() ? 0 : _scriptNames.contains(name) ? 2 : 1; };
        for (const int rank : {0, 1, 2})
            for (const auto& [name, words] : _glossaries)
                if (rankOf(name) == rank) glossaries.push_back(&words);
        return glossaries;
    }

    const fs::path _data;
    std::vector<std::string>& _problems;
    std::list<NamedGlossary> _glossaries;  // those of later folders first
    std::set<fs::path> _scriptNames;
    std::set<std::string> _projects;
};

// The quests of another day whose shows and notices are today's distractors. They keep the words of their own day.
class BorrowedQuests {
public:
    BorrowedQuests(const fs::path& data, fs::path day, const Json& today) : _day(std::move(day)), _files(data, _ownProblems) {
        const auto outline = DayBuilder::ReadOutline(data, {_day});
        for (const auto& quest : outline["selectedQuests"].Items()) {
            const auto isSame = [&](const Json& other) { return other["questKey"] == quest["questKey"]; };
            const auto* kind = FindDistractorKind(quest["questType"].Text());
            if (kind && std::ranges::none_of(today["selectedQuests"].Items(), isSame)) _quests[quest["questKey"].Text()] = kind;
        }
    }

    void AddNames(NarrelVocabulary& vocabulary) const {
        for (const auto& [key, kind] : _quests) AddName(vocabulary, "quest", key);
    }

    void AddScripts(NarrelCompiler& compiler) {
        if (_quests.empty()) return;
        _files.AddWords(DayBuilder::SharedFolder);
        _files.AddWords(_day);
        for (const auto& [key, kind] : _quests)
            _files.AddScript(compiler, fmt::format("{}/{}", kind->Folder, key), _day / "Quests" / (key + ".narrel"));
    }

private:
    const fs::path _day;
    std::vector<std::string> _ownProblems;  // of its word lists, which are reported on its own day
    DayFiles _files;
    std::map<std::string, const DistractorKind*> _quests;
};

}  // namespace

DayBuilder DayBuilder::ForDay(const fs::path& data, std::int64_t day) {
    const auto folders = FoldersOfDay(data, day);
    auto otherDays = FindDays(data);
    std::erase(otherDays, folders.back());
    return {data, folders, otherDays};
}

DayBuilder::DayBuilder(const fs::path& data, const std::vector<std::string>& folders, const std::vector<std::string>& otherDays) {
    DayFiles files(data, _problems);
    auto vocabulary = files.ReadJson<NarrelVocabulary>("Vocabulary.json");
    std::vector<OutlineFile> outlines;
    std::vector<DayOutline::Item> items;
    for (const auto& folder : folders) {
        if (!fs::is_directory(data / folder)) throw std::runtime_error("There is no folder " + (data / folder).string());
        for (const auto& file : files.Find(folder, ".json")) {
            const auto outline = files.ReadJson<DayOutline>(file);
            outlines.push_back({file, outline, JsonLines(files.Read(file))});
            AddNames(vocabulary, outline);
            std::ranges::copy(outline.ContentConfig.InventoryBank.Items, std::back_inserter(items));
        }
    }

    _content = ReadOutline(data, folders);
    std::list<BorrowedQuests> borrowed;
    for (const auto& day : otherDays) borrowed.emplace_back(data, day, _content).AddNames(vocabulary);

    NarrelCompiler compiler(std::move(vocabulary));
    AddItemTypes(compiler, items);
    compiler.AddType("script", [&files](std::string_view name) { files.CheckProject(name); });
    for (const auto& file : outlines) AddReferences(compiler, file);
    for (const auto& folder : folders) files.AddScripts(compiler, folder);
    for (auto& quests : borrowed) quests.AddScripts(compiler);

    auto day = compiler.Compile();
    CheckNodes(day);
    for (const auto& file : outlines) CheckQuests(day, file);
    _problems.insert(_problems.end(), day.Problems.begin(), day.Problems.end());
    _content.Set("narrelProject", Merged(_content["narrelProject"], WritePayload(day)));
    for (const auto& program : day.Programs)
        for (const auto& node : program.Nodes)
            if (const auto* npc = node->FindHeader("npc")) _casts[program.Name].insert(LowerCase(Trimmed(*npc)));
}

void DayBuilder::ThrowProblems() const {
    if (!_problems.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(_problems, "\n")));
}

Json DayBuilder::ReadOutline(const fs::path& data, const std::vector<std::string>& folders) {
    std::vector<std::string> problems;
    const DayFiles files(data, problems);
    Json outline;
    for (const auto& folder : folders)
        for (const auto& file : files.Find(folder, ".json")) outline = Merged(std::move(outline), files.ReadJson<Json>(file));
    return outline;
}

std::set<std::string> DayBuilder::CastOfQuest(const std::string& questKey) const {
    const auto cast = _casts.find("Quests/" + questKey);
    return cast == _casts.end() ? std::set<std::string>() : cast->second;
}

std::vector<std::string> DayBuilder::FindDays(const fs::path& data) {
    std::vector<std::string> days;
    for (const auto& entry : fs::directory_iterator(data / "Days"))
        if (entry.is_directory()) days.push_back("Days" / entry.path().filename());
    std::ranges::sort(days);
    return days;
}

std::vector<std::string> DayBuilder::FoldersOfDay(const fs::path& data, std::int64_t day) {
    const auto days = FindDays(data);
    if (days.empty() || day < 1) throw std::runtime_error(fmt::format("There is no day {} in {}", day, (data / "Days").string()));
    return {SharedFolder, days[std::size_t(day - 1) % days.size()]};
}
