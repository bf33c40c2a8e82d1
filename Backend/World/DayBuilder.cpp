/*
 * Builds the content of a day from its folders: outlines are merged into one JSON document,
 * scripts are compiled with the word lists that apply to them, and the result is stored under
 * "narrelProject". The constructor does the work in a fixed order: names and types are gathered
 * first, then scripts are added and compiled, then the checks run. Mistakes are collected rather
 * than thrown, and ThrowProblems raises them together. Quests of other days are compiled along
 * with the day's own, to serve as distractors.
 */
#include "World/DayBuilder.h"

#include "Conversation/ConversationScripts.h"
#include "Narrel/NarrelExpression.h"
#include "Narrel/NarrelText.h"
#include "Records/Record.h"
#include "Records/TextCase.h"
#include "Web/Base64.h"
#include "World/DayChecks.h"
#include "World/Distractors.h"
#include "World/TalkChecks.h"

#include <algorithm>
#include <list>
#include <set>

#include <fmt/ranges.h>

namespace {

namespace fs = std::filesystem;

// Where scripts lie, and the member of the answer that gets them.
struct ScriptFolder {
    std::string_view Name, Member;
    bool IsOneProject = false;  // otherwise each file is a project, with the file's name as its key
};
// The first folder of a script's path is looked up here, by AddScripts to accept the script and by
// WritePayload to place the program.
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
    // {"a": [1], "b": 2} and then {"a": [3], "b": 4} give {"a": [1, 3], "b": 4}. An absent value
    // is neither list nor object, so merging can start from an empty Json.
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
        // The member is left out, not written empty, when there is no romanization.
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

    // A copy, since the name is changed below. The day keeps the full names, which the constructor
    // needs afterwards for the casts.
    for (auto program : day.Programs) {
        const fs::path name = program.Name;
        // The result is used without a check, so a program's name has to begin with a folder from
        // the table. DayFiles::AddScripts lets no other folder through.
        const auto& folder = *std::ranges::find(ScriptFolders, name.begin()->string(), &ScriptFolder::Name);
        // "Platform" becomes "platform", and "Quests/lost_cat" becomes "lost_cat".
        program.Name = folder.IsOneProject ? LowerCase(folder.Name) : name.filename().string();
        Json encoded = EncodeBase64(Encode(program));
        // A folder that is one project puts its text straight into the member. For the others the
        // member is an object, which is taken as it stands so far and gets one more key.
        payload.Set(folder.Member, folder.IsOneProject ? encoded : Json(payload[folder.Member]).Set(program.Name, encoded));
    }
    return payload;
}

// Gives the compiler the files of a day.
class DayFiles : public AuthoredFiles {
public:
    using AuthoredFiles::AuthoredFiles;

    void AddWords(const fs::path& folder) {
        // Taken before the first insertion, so this folder's lists land in front of the earlier
        // ones but keep their own order: A, B and then C, D give C, D, A, B. Inserting into a list
        // leaves the iterator valid.
        const auto earlier = _glossaries.begin();
        for (const auto& file : Find(folder / "Words", ".txt")) _glossaries.insert(earlier, {file.stem(), ReadGlossary(file)});
        // GlossariesFor needs these names to tell a script's own word list from a general one, so
        // they are noted before a script of the folder is added.
        for (const auto& file : Find(folder, ".narrel")) _scriptNames.insert(file.stem());
    }

    void AddScript(NarrelCompiler& compiler, const std::string& project, const fs::path& file) {
        _projects.insert(project);
        // The glossaries are handed over as pointers. They stay good when later folders add more,
        // because the elements of a list don't move.
        compiler.Add(project, file, Read(file), GlossariesFor(file));
    }

    // The folder's scripts may use its words and those of the folders before it.
    void AddScripts(NarrelCompiler& compiler, const fs::path& folder) {
        // First, so that the folder's own words are there for its scripts.
        AddWords(folder);
        for (const auto& file : Find(folder, "")) {
            // For "Days/01-Bread/Quests/lost_cat.narrel" in the folder "Days/01-Bread" this is
            // "Quests".
            const std::string top = *file.lexically_relative(folder).begin();
            const auto* kind = std::ranges::find(ScriptFolders, top, &ScriptFolder::Name);
            if (const auto* problem = FindProblem(file, top, kind != std::end(ScriptFolders)))
                Problems.push_back(file.string() + ": " + problem);
            else if (file.extension() == ".narrel")
                AddScript(compiler, kind->IsOneProject ? top : top + "/" + file.stem().string(), file);
        }
    }

    // Knows the projects that AddScript has been given so far, so a name can pass only after its
    // script was added.
    void CheckProject(std::string_view name) const {
        if (!_projects.contains(std::string(name))) throw NarrelScriptError(fmt::format("there is no script {}.narrel", name));
    }

    bool HasWords() const { return !_glossaries.empty(); }

private:
    struct NamedGlossary {
        fs::path Name;
        NarrelGlossary Words;
    };

    // What nothing reads would be missed in silence.
    const char* FindProblem(const fs::path& file, std::string_view top, bool isScriptFolder) const {
        const auto type = file.extension();
        // The builder reads these as outlines, wherever they lie in the folder.
        if (type == ".json") return nullptr;
        if (type == ".narrel") return isScriptFolder ? nullptr : "expected scripts in a folder such as Platform or Quests";
        if (type == ".txt") return top == "Words" ? nullptr : "expected word lists in the folder Words";
        if (type != ".answers") return "nothing reads such a file here";
        // "lost_cat.answers" needs "lost_cat.narrel" in the same folder. Both paths count from the
        // data folder, so they can be compared.
        const bool hasScript = Find(file.parent_path(), ".narrel").contains(fs::path(file).replace_extension(".narrel"));
        return hasScript ? nullptr : "there is no script beside it that these answers are for";
    }

    // A glossary that is named like the script comes first. Those of other scripts come last: their meanings are their own.
    std::vector<const NarrelGlossary*> GlossariesFor(const fs::path& script) const {
        std::vector<const NarrelGlossary*> glossaries;
        // With lists named Common, baker and lost_cat and scripts named baker and lost_cat, the
        // script lost_cat gets lost_cat, Common, baker.
        const auto rankOf = [&](const fs::path& name) { return name == script.stem() ? 0 : _scriptNames.contains(name) ? 2 : 1; };
        // Within a rank the order of _glossaries stays, so words of later folders go before those
        // of earlier ones.
        for (const int rank : {0, 1, 2})
            for (const auto& [name, words] : _glossaries)
                if (rankOf(name) == rank) glossaries.push_back(&words);
        return glossaries;
    }

    std::list<NamedGlossary> _glossaries;  // those of later folders first
    std::set<fs::path> _scriptNames;
    std::set<std::string> _projects;
};

// The quests of another day whose shows and notices are today's distractors. They keep the words of their own day.
class BorrowedQuests {
public:
    BorrowedQuests(const fs::path& data, fs::path day, const Json& today) : _day(std::move(day)), _files(data) {
        // Goes through the outline of the other day alone. The problems found on the way are
        // dropped with the reader.
        const auto outline = DayBuilder::ReadOutline(data, {_day});
        for (const auto& quest : outline["selectedQuests"].Items()) {
            // A quest that today also has would be no distractor, so it isn't borrowed.
            const auto isSame = [&](const Json& other) { return other["questKey"] == quest["questKey"]; };
            const auto* kind = FindDistractorKind(quest["questType"].Text());
            const auto& key = quest["questKey"].Text();
            const bool isThere = fs::exists(data / FileOf(key));  // a missing one is told on its own day
            if (kind && isThere && std::ranges::none_of(today["selectedQuests"].Items(), isSame)) _quests[key] = kind;
        }
    }

    // Called before the compiler takes the vocabulary, so that the borrowed quests are known by
    // name as well.
    void AddNames(NarrelVocabulary& vocabulary) const {
        for (const auto& [key, kind] : _quests) AddName(vocabulary, "quest", key);
    }

    void AddScripts(NarrelCompiler& compiler) {
        if (_quests.empty()) return;
        // The shared folder comes before the day, as in FoldersOfDay, so that the day's own words
        // go first.
        _files.AddWords(DayBuilder::SharedFolder);
        _files.AddWords(_day);
        // The project is named after the distractor folder and not after Quests, which makes
        // WritePayload put it into the distractors' member.
        for (const auto& [key, kind] : _quests) _files.AddScript(compiler, fmt::format("{}/{}", kind->Folder, key), FileOf(key));
    }

private:
    fs::path FileOf(const std::string& questKey) const { return _day / "Quests" / (questKey + ".narrel"); }

    const fs::path _day;
    DayFiles _files;  // their problems are told on their own day
    std::map<std::string, const DistractorKind*> _quests;
};

}  // namespace

DayBuilder DayBuilder::ForDay(const fs::path& data, std::int64_t day) {
    const auto folders = FoldersOfDay(data, day);
    // The day's own folder is the last one. It is taken out, so that the remaining days are those
    // to borrow from.
    auto otherDays = FindDays(data);
    std::erase(otherDays, folders.back());
    return {data, folders, otherDays};
}

// Throws for a missing folder or an unreadable file. Mistakes inside the files end up in
// _problems, and the content is built without the wrong parts.
DayBuilder::DayBuilder(const fs::path& data, const std::vector<std::string>& folders, const std::vector<std::string>& otherDays) {
    // The world takes no day without these. They mean nothing here, so nobody need write them.
    _content = Json::Object{{"contentConfig", Json::Object{{"version", 1}, {"contentHash", "town"}}}};
    DayFiles files(data);
    // Gathers names from the outlines and the borrowed quests below, and has to be complete when
    // it moves into the compiler.
    auto vocabulary = files.ReadRecord<NarrelVocabulary>("Vocabulary.json").Content;
    std::vector<OutlineFile> outlines;
    for (const auto& folder : folders) {
        if (!fs::is_directory(data / folder)) throw std::runtime_error("There is no folder " + (data / folder).string());
        for (const auto& file : files.Find(folder, ".json")) {
            // The reference is used before the next outline is added, which may move the elements
            // of the vector.
            const auto& outline = outlines.emplace_back(files.ReadRecord<DayOutline>(file));
            AddNames(vocabulary, outline.Content);
            // Folders are merged in the order given, so a plain value of the day replaces the
            // shared one, and lists grow.
            _content = Merged(std::move(_content), outline.Document);
        }
    }
    std::list<BorrowedQuests> borrowed;
    // Needs the merged content of all of today's folders, because quests that today has are left
    // out.
    for (const auto& day : otherDays) borrowed.emplace_back(data, day, _content).AddNames(vocabulary);

    NarrelCompiler compiler(std::move(vocabulary));
    AddItemTypes(compiler, outlines);
    // Holds files by reference. They are declared before the compiler and so outlive it.
    compiler.AddType("script", [&files](std::string_view name) { files.CheckProject(name); });
    for (const auto& file : outlines) AddReferences(compiler, file);
    const auto learner = files.ReadRecord<LearnerOutline>("PlayerState.json");
    AddReferences(compiler, learner);
    // In the order of the folders: a script of the shared folder is given the shared words, one of
    // the day both.
    for (const auto& folder : folders) files.AddScripts(compiler, folder);
    // The borrowed quests live to the end of the constructor, and with them the glossaries that
    // the compiler was given pointers to.
    for (auto& quests : borrowed) quests.AddScripts(compiler);
    if (!files.HasWords())
        files.Problems.emplace_back("no line has a translation: expected word lists such as EveryDay/Words/Common.txt");

    auto day = compiler.Compile();
    CheckNodes(day);
    CheckListings(day, outlines);
    for (const auto& file : outlines) CheckQuests(day, file);
    const ConversationScripts talks(data);
    CheckTalks(day, talks, learner.Content.Profile.LearningLanguage, outlines);
    // Gathered after the last script and check, as the lists can grow until then.
    for (const auto* problems : {&std::as_const(files.Problems), &std::as_const(day.Problems), &talks.Problems()})
        _problems.insert(_problems.end(), problems->begin(), problems->end());

    // Merged rather than set, so that members of "narrelProject" which the outlines bring along
    // are kept.
    _content.Set("narrelProject", Merged(_content["narrelProject"], WritePayload(day)));
    // Notes who appears in a program, by the "npc" headers of its nodes. Trimming and lower case
    // make " Baker" and "baker" one entry of the set.
    for (const auto& program : day.Programs)
        for (const auto& node : program.Nodes)
            if (const auto* npc = node->FindHeader("npc")) _casts[program.Name].insert(LowerCase(Trimmed(*npc)));
}

void DayBuilder::ThrowProblems() const {
    // One message with a line for each problem. Without problems nothing happens.
    if (!_problems.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(_problems, "\n")));
}

// Merges the JSON files as the constructor does, but compiles and checks nothing, and the problems
// of reading go unreported.
Json DayBuilder::ReadOutline(const fs::path& data, const std::vector<std::string>& folders) {
    AuthoredFiles files(data);
    Json outline;
    for (const auto& folder : folders)
        for (const auto& file : files.Find(folder, ".json"))
            outline = Merged(std::move(outline), files.ReadRecord<Json>(file).Document);
    return outline;
}

std::set<std::string> DayBuilder::CastOfQuest(const std::string& questKey) const {
    // The casts are kept under the full project name, so the key comes without "Quests/". A quest
    // without a script or without an "npc" header has an empty cast.
    const auto cast = _casts.find("Quests/" + questKey);
    return cast == _casts.end() ? std::set<std::string>() : cast->second;
}

std::vector<std::string> DayBuilder::FindDays(const fs::path& data) {
    std::vector<std::string> days;
    for (const auto& entry : fs::directory_iterator(data / "Days"))
        if (entry.is_directory()) days.push_back("Days" / entry.path().filename());
    // The directory gives no fixed order, and the number of a day is its place in this one. Names
    // are compared as text, so "10-Market" would stand before "2-Letters", but after "02-Letters".
    std::ranges::sort(days);
    return days;
}

std::vector<std::string> DayBuilder::FoldersOfDay(const fs::path& data, std::int64_t day) {
    const auto days = FindDays(data);
    if (days.empty() || day < 1) throw std::runtime_error(fmt::format("There is no day {} in {}", day, (data / "Days").string()));
    // Days count from 1 and start over after the last: of three folders, day 4 gets (4 - 1) % 3 =
    // 0, the first. The day's folder has to stay last, as ForDay takes it from there.
    return {SharedFolder, days[std::size_t(day - 1) % days.size()]};
}
