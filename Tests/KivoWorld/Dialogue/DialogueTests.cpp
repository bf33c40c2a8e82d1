/*
 * Plays small scripts through the dialogue services in a scope of their own, without the rest of
 * the world. A script is compiled into a project and added to the registry; the dialogue manager
 * then starts sessions, whose Advance and Choose return the next piece of content, while the
 * journal keeps the variables and the dispatcher runs the commands. The player's state and the
 * flashcard rounds are fakes that the tests steer. Scripts are loaded before a conversation
 * starts, since a change to the registry ends the one that is running.
 */
#include "Assets/Assets.h"
#include "Composition/Signals/WorldSignals.h"
#include "Dialogue/DialogueCommandDispatcher.h"
#include "Dialogue/DialogueLineLookup.h"
#include "Dialogue/DialogueManager.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/InterfaceStrings.h"
#include "Dialogue/NarrelContent.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Flashcards/IFlashcardDrillController.h"
#include "Injection/Scope.h"
#include "Journal/JournalManager.h"
#include "Language/LanguageDialogueFunctions.h"
#include "Language/LanguageManager.h"
#include "Messaging/BufferedStream.h"
#include "Narrel/NarrelCompiler.h"
#include "Npc/NpcDisplayNames.h"
#include "Npc/NpcRegistry.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Storage/Files.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A player state that tests write into.
struct GivenPlayerState final : IPlayerStateReader {
    // Written directly, with no event published: readers see a change the next time they call
    // Current(), which is null until a test fills this in.
    std::optional<PlayerStateSnapshot> State;
    const PlayerStateSnapshot* Current() const override { return State ? &*State : nullptr; }
    const PlayerStateStatus& Status() const override { return *_status.Latest(); }
    ISubscriber<PlayerStateStatus>& OnStatusChanged() override { return _status; }
    ISubscriber<PlayerStateSnapshot>& OnStateChanged() override { return _state; }
    ISubscriber<ProfileState>& OnProfileChanged() override { return _profile; }
    ISubscriber<LearnerState>& OnLearnerStateChanged() override { return _learner; }
    ISubscriber<LanguageCourseProgression>& OnCourseProgressionChanged() override { return _course; }

private:
    // Starts with a value, because Status() dereferences the latest one and must find something
    // there before anything is published.
    BufferedStream<PlayerStateStatus> _status{PlayerStateStatus()};
    BufferedStream<PlayerStateSnapshot> _state;
    BufferedStream<ProfileState> _profile;
    BufferedStream<LearnerState> _learner;
    BufferedStream<LanguageCourseProgression> _course;
};

// A round that ends when the test says so: the caller gets the task of Round, and its arguments
// are kept to be looked at.
struct Flashcards final : IFlashcardDrillController {
    Completion<> Round;
    CancelToken Token;
    bool Translates = false;
    Task<> RunRoundAsync(bool translate, CancelToken cancellation) override {
        Translates = translate;
        Token = cancellation;
        return Round.Result();
    }
};

struct DialogueTest : testing::Test {
    Loop Frames;
    KeptLog Log;
    OwnedScope World = Scope::New();
    GivenPlayerState Player;
    NpcRegistry Characters{{{.NpcKey = NpcKey::Bramwell, .DisplayName = "Old Bramwell"}}};
    JournalEntryBank Bank;

    DialogueTest() {
        World->RegisterInstance(Player).As<IPlayerStateReader>();
        World->RegisterInstance(Characters);
        World->RegisterInstance(Bank);
        World->Register<Flashcards>().As<IFlashcardDrillController>();
        // One journal serves both interfaces, so a variable that a script sets can be read through
        // Journal(), and a value set there decides conditions in scripts.
        World->Register<JournalManager>().As<IJournalManager, INarrelVariables>();
        World->Register<LanguageManager>().As<ILanguageManager, ILanguageDebug>();
        World->Register<NarrelProjectRegistry>().As<INarrelProjectRegistry>();
        World->Register<DialogueManager>().As<IDialogueManager>().Eager();
        World->Register<DialogueCommandDispatcher>();
        World->Register<DialogueLineLookup>().As<IDialogueLineLookup>();
        World->Register<LanguageDialogueFunctions>().As<IDialogueFunctionSet>();
        World->Register<NpcDisplayNames>().As<INpcDisplayNames>();
        World->Register<HintManager>().As<IHintManager>().EntryPoint();
        AddWorldSignals(*World);
        World->Build();
    }

    IDialogueManager& Dialogue() { return World->Get<IDialogueManager>(); }
    IJournalManager& Journal() { return World->Get<IJournalManager>(); }

    // Compiles one script with a vocabulary of two commands and one function: accept_quest needs
    // its argument, while flashcard_round can do without, which is the 1 in its entry. The project
    // is called "test" whatever the script, so log messages don't tell two of them apart.
    static std::shared_ptr<NarrelProject> MakeProject(std::string_view script) {
        NarrelCompiler compiler({.Commands = {{"accept_quest", {{"questKey"}, 0}}, {"flashcard_round", {{"translate"}, 1}}},
                                 .Functions = {{"learning_language", {{}, NarrelKind::Text}}},
                                 .Variables = {}});
        compiler.Add("test", "test", script);
        const auto day = compiler.Compile();
        EXPECT_THAT(day.Problems, IsEmpty());
        auto project = std::make_shared<NarrelProject>();
        project->Name = "test";
        project->Program = std::make_shared<NarrelProgram>(day.Programs.at(0));
        project->BaseLocalization = std::make_shared<NarrelTexts>(NarrelTexts{"resolved", {day.Texts.begin(), day.Texts.end()}});
        project->LineTags = std::make_shared<NarrelLineTags>(day.Tags.begin(), day.Tags.end());
        return project;
    }
    void Load(std::string_view script) { World->Get<INarrelProjectRegistry>().Add(MakeProject(script)); }

    // One word for the kind, then what is shown.
    static std::string Shown(const DialogueContent& content) {
        // A line without a speaker shows "-", and waits and ends fall through to their own
        // ToString. Options follow with their id, then "=" when available and "!=" when not, as in
        // "0=Hola. 1!=Nada."
        if (content.IsLine()) return content.Line.Speaker.value_or("-") + ": " + content.Line.Text;
        if (!content.IsOptions()) return content.ToString();
        std::string text = "Options";
        for (const auto& option : content.Options)
            text += " " + std::to_string(option.Id) + (option.IsAvailable ? "=" : "!=") + option.Text;
        return text;
    }
};

TEST_F(DialogueTest, AConversationIsPlayedOnePieceAtATime) {
    Load(R"($met = false
[hello]
npc: bramwell
tags: entry_point

Bramwell: ¡Hola! #emote:wave
<<set $met = true>>
> Hola.
    Bramwell: Estudias {learning_language()}.
> Nada. <<if $met == false>>
)");
    Player.State.emplace().Profile =
        ProfileState{.Username = {}, .Name = {}, .Picture = {}, .FromLanguage = "en", .LearningLanguage = "ko"};
    auto session = Dialogue().StartNpcDialogue(NpcKey::Bramwell);
    EXPECT_EQ(Shown(session.Current()), "Bramwell: ¡Hola!");
    EXPECT_TRUE(session.Current().Line.Metadata.HasTag("emote:wave"));
    EXPECT_EQ(session.Current().Node.NpcKey, "bramwell");
    EXPECT_FALSE(session.Current().IsFollowedByOptions);  // a variable is set in between
    // $met has become true on the way here, so "Nada." fails its condition. It stays in the list
    // as unavailable and keeps its id.
    EXPECT_EQ(Shown(session.Advance()), "Options 0=Hola. 1!=Nada.");

    // None of these three calls fits: options are waiting, 1 is unavailable and 7 doesn't exist.
    // They log an error and leave the block in place, so Choose(0) still works afterwards.
    session.Advance();
    session.Choose(1);
    session.Choose(7);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Advance is only valid after a line or a wait (current block is Options)",
                                              "Option id 1 is not a selectable option in the current block",
                                              "Option id 7 is not a selectable option in the current block"));
    EXPECT_EQ(Shown(session.Choose(0)), "Bramwell: Estudias Korean.");
    EXPECT_EQ(Shown(session.Advance()), "End hello");
    EXPECT_FALSE(Dialogue().IsActive());
    EXPECT_EQ(Shown(session.Advance()), "End hello");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Advance called with no active dialogue"));
    EXPECT_TRUE(Journal().Compare("$met == true"));
}

TEST_F(DialogueTest, ALineKnowsThatOptionsFollow) {
    // After "yes" the script jumps over the else branch to the options, and the lookahead has to
    // follow it there. The option's text {$x} gives "1", and with $x at 1 neither $x > 1 nor $x <
    // 1 holds, hence "0!=1".
    Load(
        "$x = 1\n[a]\n\n<<if $x == 1>>\n    yes\n<<else>>\n    no\n> {$x} <<if $x > 1 || $x < 1>>\nlast\n<<accept_quest q>>\n> "
        "no");
    auto session = Dialogue().StartDialogueSequence({"a"});
    EXPECT_TRUE(session.Current().IsFollowedByOptions);
    EXPECT_EQ(Shown(session.Advance()), "Options 0!=1");
}

TEST_F(DialogueTest, ASequencePlaysItsKnownNodes) {
    Load("[silent]\n\n<<end>>\n[one]\n\n1\n[two]\n\n2");
    // Unknown names, the empty one too, are reported and left out at the start. "silent" ends
    // without a line, so the session has moved on to "one" by the time it is returned. The end
    // carries the name of the last node, or nothing if no node was known.
    auto session = Dialogue().StartDialogueSequence({"silent", "gone", "", "one", "two"});
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Cannot include unknown node 'gone' in dialogue sequence",
                                              "Cannot include unknown node '' in dialogue sequence"));
    EXPECT_EQ(Shown(session.Current()), "-: 1");
    EXPECT_EQ(Shown(session.Advance()), "-: 2");
    EXPECT_EQ(Shown(session.Advance()), "End two");
    EXPECT_EQ(Shown(Dialogue().StartDialogueSequence({"gone"}).Current()), "End ");
    EXPECT_EQ(Shown(Dialogue().StartTvDialogue({"tv", "gone"}).Current()), "End ");
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre("Cannot include unknown node 'gone' in dialogue sequence", "Failed to start unknown node 'gone'"));
}

TEST_F(DialogueTest, OnlyTheNewestSessionIsHonoured) {
    Load("[a]\n\n1\n2\n[b]\n\n3\n4");
    auto old = Dialogue().StartDialogueSequence({"a"});
    // Starting "b" makes the first session stale. Its Advance then gives a nameless end and an
    // error, and its Cancel doesn't touch the newer one, which goes on to "4".
    auto session = Dialogue().StartDialogueSequence({"b"});
    EXPECT_EQ(Shown(old.Advance()), "End ");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Advance called on a stale or cancelled dialogue session"));
    old.Cancel();
    EXPECT_EQ(Shown(session.Advance()), "-: 4");
    Load("[c]\n\n5");  // any change of the projects ends the conversation
    EXPECT_FALSE(Dialogue().IsActive());
    EXPECT_EQ(Shown(session.Advance()), "End ");
}

TEST_F(DialogueTest, ACommandMayBeginAnotherConversation) {
    Load("[a]\n\n1\n<<accept_quest q>>\n2\n[b]\n\n3\n4");
    std::optional<DialogueSession> other;
    // The handler starts "b" while the Advance of "a" is still running the command. That Advance
    // must notice that its session has been replaced, and end instead of going on to "2".
    World->Get<ISubscriber<AcceptQuestDialogueSignal>>().Subscribe(
        World->Get<JournalManager>(), [&](const auto&) { other.emplace(Dialogue().StartDialogueSequence({"b"})); });
    auto session = Dialogue().StartDialogueSequence({"a"});
    EXPECT_EQ(Shown(session.Advance()), "End ");
    EXPECT_EQ(Shown(other->Current()), "-: 3");
    EXPECT_EQ(Shown(other->Advance()), "-: 4");

    Load("[c]\n\n<<accept_quest q>>\n5");
    // Here the command is the first step, so the handler replaces the session before
    // StartDialogueSequence has returned it; the caller receives one that is already over, while
    // the other variable holds a fresh run of "b" at "3".
    auto stale = Dialogue().StartDialogueSequence({"c"});
    EXPECT_EQ(Shown(stale.Current()), "End ");
    EXPECT_EQ(Shown(other->Advance()), "-: 4");
}

TEST_F(DialogueTest, AConversationWaitsForABlockingCommand) {
    Load("[a]\n\n<<flashcard_round translate>>\n1");
    auto& flashcards = World->Get<Flashcards>();
    auto session = Dialogue().StartDialogueSequence({"a"});
    ASSERT_TRUE(session.Current().IsWait());
    EXPECT_TRUE(flashcards.Translates);
    EXPECT_FALSE(session.Current().WaitTask->IsDone());
    flashcards.Round.Complete();
    EXPECT_TRUE(session.Current().WaitTask->IsDone());
    EXPECT_EQ(Shown(session.Advance()), "-: 1");
    // Finishing the round doesn't cancel its token. The token goes with the session and is
    // cancelled with it, even after the wait is over.
    EXPECT_FALSE(flashcards.Token.IsCancelled());
    session.Cancel();
    EXPECT_TRUE(flashcards.Token.IsCancelled());
}

TEST_F(DialogueTest, AScriptThatSpinsIsStopped) {
    // The node runs a command and goes to itself, so it never shows anything. Without the limit of
    // 1000 steps the start would not return; with it the conversation ends and is no longer
    // active.
    Load("[a]\n\n<<accept_quest q>>\n<<go a>>");
    EXPECT_EQ(Shown(Dialogue().StartDialogueSequence({"a"}).Current()), "End a");
    EXPECT_FALSE(Dialogue().IsActive());
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre("Dialogue pump exceeded 1000 consecutive Narrel steps without producing a line, options, or "
                            "end; cancelling dialogue"));
}

TEST_F(DialogueTest, CommandsAreCheckedBeforeTheyRun) {
    std::vector<std::string> heard;
    const auto& owner = World->Get<JournalManager>();
    World->Get<ISubscriber<GrantItemDialogueSignal>>().Subscribe(owner,
                                                                 [&](const auto& signal) { heard.push_back(signal.ItemPath); });
    World->Get<ISubscriber<LoadSceneCompositionRequestSignal>>().Subscribe(
        owner, [&](const auto& signal) { heard.push_back(std::to_string(static_cast<int>(signal.SceneId))); });
    auto& commands = World->Get<DialogueCommandDispatcher>();
    std::optional<Task<>> wait;
    EXPECT_TRUE(commands.Execute("grant_item \"hat | color=light red\"", {}, wait));
    EXPECT_TRUE(commands.Execute("load_scene  2", {}, wait));
    EXPECT_THAT(heard, ElementsAre("hat | color=light red", "2"));
    EXPECT_FALSE(wait);
    // Six texts fail but five errors follow, because the blank one is refused silently. The second
    // error shows that command names are case-sensitive.
    for (const auto* text :
         {"  ", "accept_quest", "Accept_quest q", "flashcard_round a b", "load_scene two", "flashcard_round maybe"})
        EXPECT_FALSE(commands.Execute(text, {}, wait)) << text;
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre("Cannot run <<accept_quest>>: expected 1 argument(s), got 0.",
                            "No Narrel command handler registered for <<Accept_quest q>>.",
                            "Cannot run <<flashcard_round a b>>: expected 0-1 argument(s), got 2.",
                            "Cannot run <<load_scene two>>: argument 1 ('two') cannot be converted to Int32.",
                            "Cannot run <<flashcard_round maybe>>: argument 1 ('maybe') cannot be converted to Boolean."));
}

TEST_F(DialogueTest, TheBestEligibleNodeOpensAConversation) {
    Load(R"($quest_done = false
[b_node]
npc: BRAMWELL
tags: entry_point
priority: 1

b
[a_node]
npc: bramwell
tags: other, entry_point
priority: 1

a
[special]
npc: bramwell
tags: entry_point
priority: 9
conditions: $quest_done == true

special
[two_owners]
npc: bramwell
tv: cafe
tags: entry_point

x
[every_tv]
tv: any
tags: entry_point
priority: 2

x
[cafe_tv]
tv: Cafe
tags: entry_point
priority: 2

x
)");
    const std::string error =
        "Entry point node 'two_owners' has more than one of the npc, tv, reading and bulletin headers; an indexed entry node "
        "needs exactly "
        "one owner";
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(error));
    // a_node and b_node tie at priority 1 and the name decides, not the order in the script, where
    // b_node comes first. "special" has priority 9 but fails its condition until $quest_done is
    // set; the condition is evaluated when a conversation starts, so no reload is needed.
    EXPECT_EQ(Shown(Dialogue().StartNpcDialogue(NpcKey::Bramwell).Current()), "-: a");
    Journal().SetValue("$quest_done", true);
    EXPECT_EQ(Shown(Dialogue().StartNpcDialogue(NpcKey::Bramwell).Current()), "-: special");
    EXPECT_EQ(Shown(Dialogue().StartNpcDialogue(NpcKey::Sollo).Current()), "End ");

    const auto nodes = [&](const char* tv) {
        std::string names;
        for (const auto& node : Dialogue().GetEligibleTvEntryNodes(tv)) names += node.TvKey + "/" + node.NodeName + " ";
        return names;
    };
    // A node for "any" joins those of the TV asked for, and the key comes back as it was asked,
    // hence "ANY/every_tv". An empty key finds nothing, not even the node for any TV.
    EXPECT_EQ(nodes("cafe"), "cafe/cafe_tv cafe/every_tv ");
    EXPECT_EQ(nodes("ANY"), "ANY/every_tv ");
    EXPECT_EQ(nodes(""), "");
}

TEST_F(DialogueTest, SmallTalkAvoidsTheLastTopicThenTheLastNodes) {
    std::string script;
    for (const auto* node : {"a/weather", "b/weather", "c/food"})
        script += "[" + std::string(node, 1) + "]\nnpc: sollo\ntags: entry_point fallback\nfallback_topic: " + (node + 2) +
                  "\n\n" + node[0] + "\n";
    Load(script);
    // The order may vary, hence the twenty rounds, but two rules bound it. "c" is the one node
    // about food, so it must take every second turn. Six plays then leave three turns for weather,
    // and as the last weather node is avoided, "a" and "b" both occur, as in "acbcac".
    for (int round = 0; round < 20; ++round) {
        std::string played;
        for (int i = 0; i < 6; ++i) played += Dialogue().StartNpcDialogue(NpcKey::Sollo).Current().Line.Text;
        for (std::size_t i = 1; i < played.size(); ++i) EXPECT_NE(played[i] == 'c', played[i - 1] == 'c') << played;
        EXPECT_NE(played.find('a'), std::string::npos) << played;
        EXPECT_NE(played.find('b'), std::string::npos) << played;
    }
}

TEST_F(DialogueTest, ABatchOfProjectsIsOneChange) {
    std::string heard;
    const auto& owner = World->Get<JournalManager>();
    World->Get<ISubscriber<NarrelProjectAddedSignal>>().Subscribe(owner, [&](const auto&) { heard += "+"; });
    World->Get<ISubscriber<NarrelProjectRemovedSignal>>().Subscribe(owner, [&](const auto&) { heard += "-"; });
    World->Get<ISubscriber<NarrelProjectRegistryChangedSignal>>().Subscribe(owner, [&](const auto&) { heard += "!"; });
    auto& registry = World->Get<INarrelProjectRegistry>();
    const auto one = MakeProject("[one]\n\n1"), two = MakeProject("[two]\n\n2");
    // A range sends one signal per project and a single "!" at the end; the null in it costs an
    // error but not the rest. Adding a project twice, removing one that is gone and passing an
    // empty range send nothing. Both projects are called "test", so they are told apart by
    // instance, not by name.
    registry.AddRange({one, two, nullptr});
    registry.Add(one);
    registry.RemoveRange({one, two});
    registry.Remove(two);
    registry.RemoveRange({});
    EXPECT_EQ(heard, "++!--!");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Cannot add a null Narrel project", "Narrel project 'test' is already loaded",
                                              "Narrel project 'test' is not loaded"));
    EXPECT_FALSE(Dialogue().HasNode("one"));
}

TEST_F(DialogueTest, LinesComeInTheLanguageThatSuitsThem) {
    auto project = MakeProject("[a]\n\nbase #line:1\nbase #line:2 #from_language\nbase #line:3 #no_translate\nbase #line:4");
    // Renamed from the "resolved" that MakeProject gives. line:4 of this project lacks a
    // translation and is reported; line:5, from the project still marked "resolved", has none
    // either and isn't.
    project->BaseLocalization = std::make_shared<NarrelTexts>(NarrelTexts{"authored", project->BaseLocalization->Entries});
    project->Localizations["en-A1"] = std::make_shared<NarrelTexts>(NarrelTexts{"", {{"line:2", "English"}}});
    project->Localizations["es-B1"] = std::make_shared<NarrelTexts>(NarrelTexts{"", {{"line:1", "español"}, {"line:3", "no"}}});
    World->Get<INarrelProjectRegistry>().Add(project);
    Load("[b]\n\nresolved #line:1\nresolved #line:5 #from_language\n{{0}} #line:6");
    auto& state = Player.State.emplace();
    // "xx" is no known language and falls back to English, while "ES" and "b1" are read regardless
    // of case. The locale keys are therefore "en-A1" and "es-B1", the names of the two tables
    // above.
    state.Profile = ProfileState{.Username = {}, .Name = {}, .Picture = {}, .FromLanguage = "xx", .LearningLanguage = "ES"};
    state.LanguageCourseProgression = LanguageCourseProgression{.CourseId = {}, .ActiveUnitIndex = 0, .CefrLevel = "b1"};

    auto& lines = World->Get<IDialogueLineLookup>();
    // line:1 is in both projects, and the one added first answers. #from_language sends line:2 to
    // the English table, and #no_translate keeps line:3 on its base text although es-B1 has
    // another. The "line:" prefix may be left out.
    const std::pair<const char*, const char*> cases[] = {
        {"1", "español"}, {"line:2", "English"}, {"3", "base"}, {"4", "base"}, {"5", "resolved"}};
    for (const auto& [id, text] : cases) EXPECT_EQ(lines.GetLocalizedLine(id).Text, text) << id;
    EXPECT_EQ(lines.GetLocalizedLine("gone").Text, "");
    EXPECT_EQ(lines.GetLocalizedLine("").Text, "");
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre("Failed to locate localized string (line:4) in localization (es-B1)",
                            "Failed to locate base localization (line:gone)", "Encountered null or empty line ID"));
    EXPECT_EQ(NarrelContent::ResolveLine(lines, "6", {}).Text, "{0}");
}

TEST_F(DialogueTest, TheInterfaceHasItsOwnTexts) {
    World->Get<INarrelProjectRegistry>().Add(InterfaceStrings::Load(Assets()));
    EXPECT_EQ(World->Get<IDialogueLineLookup>().GetLocalizedLine("continue_button").Text, "Continue");
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

TEST_F(DialogueTest, ASecondFileTranslatesTheInterface) {
    const auto folder = std::filesystem::temp_directory_path() / ("strings-" + std::to_string(::getpid()));
    WriteFile(folder / "Ui.narrel", "[ui]\n\nYes #line:yes #from_language\nNo #line:no #from_language");
    WriteFile(folder / "Ui.fr.narrel", "[ui]\n\nOui #line:yes");
    Player.State.emplace().Profile = ProfileState{.FromLanguage = "fr", .LearningLanguage = "es"};
    // Naming the base file is enough: the translation beside it is found by its language. It may
    // leave lines out, and "no" then keeps its base text.
    World->Get<INarrelProjectRegistry>().Add(InterfaceStrings::Load(Assets(folder), "Ui.narrel"));
    EXPECT_EQ(World->Get<IDialogueLineLookup>().GetLocalizedLine("yes").Text, "Oui");
    EXPECT_EQ(World->Get<IDialogueLineLookup>().GetLocalizedLine("no").Text, "No");

    // No base line has the id "yse", so loading fails outright instead of leaving "yes"
    // untranslated unnoticed.
    WriteFile(folder / "Ui.fr.narrel", "[ui]\n\nOui #line:yse");
    EXPECT_THROW(InterfaceStrings::Load(Assets(folder), "Ui.narrel"), AssetError);
    std::filesystem::remove_all(folder);
}

TEST_F(DialogueTest, ACommandsHandlerMayReplaceOrDestroyTheSession) {
    Load("[a]\n\none\n<<accept_quest replace>>\nlost\n[b]\n\ntwo\n> go\n    <<accept_quest destroy>>");
    // The session lives on the heap so the handler can overwrite or destroy it while its own
    // Advance or Choose is running. Those calls must not touch their session once a command has
    // replaced it, and what they return, here an end, must not live inside it.
    auto session = std::make_unique<DialogueSession>(Dialogue().StartDialogueSequence({"a"}));
    World->Get<ISubscriber<AcceptQuestDialogueSignal>>().Subscribe(World->Get<DialogueManager>(), [&](const auto& signal) {
        if (signal.QuestKey == "replace")
            *session = Dialogue().StartDialogueSequence({"b"});
        else
            session.reset();
    });
    EXPECT_TRUE(session->Advance().IsEnd());
    EXPECT_EQ(Shown(session->Current()), "-: two");
    session->Advance();
    EXPECT_TRUE(session->Choose(0).IsEnd());
}

TEST_F(DialogueTest, CharactersAreNamedByTheDay) {
    auto& names = World->Get<INpcDisplayNames>();
    EXPECT_EQ(names.GetDisplayName(NpcKey::Bramwell), "Old Bramwell");
    // A line whose id is npc_name_ and the character's name replaces the registry's name once its
    // project is loaded. A character with neither gets an empty name.
    Load("[names]\n\nBramwell el Viejo #line:npc_name_bramwell");
    EXPECT_EQ(names.GetDisplayName(NpcKey::Bramwell), "Bramwell el Viejo");
    EXPECT_EQ(names.GetDisplayName(NpcKey::Sollo), "");
    EXPECT_EQ(names.GetDisplayName(NpcKey::None), "");
}

TEST_F(DialogueTest, LanguagesAreTakenOnceFromTheFirstState) {
    auto& languages = World->Get<LanguageManager>();
    // Before a state arrives the answer is a default, and asking for it must not settle the
    // languages: the next reading still takes zh-CN. After that a changed profile is ignored, but
    // the override still wins.
    EXPECT_EQ(languages.LearningLocaleKey(), "en-A1");
    auto& state = Player.State.emplace();
    state.Profile = ProfileState{.Username = {}, .Name = {}, .Picture = {}, .FromLanguage = "none", .LearningLanguage = "zh-CN"};
    EXPECT_EQ(languages.LearningLocaleKey(), "zh_cn-A1");
    EXPECT_EQ(languages.FromLocaleKey(), "en-A1");
    state.Profile->LearningLanguage = "fr";
    EXPECT_EQ(languages.LearningLanguageCode(), LanguageCode::ZH_CN);
    languages.LearningLanguageOverride = LanguageCode::JA;
    EXPECT_EQ(World->Get<LanguageDialogueFunctions>().LearningLanguage(), "Japanese");
}

TEST(NodeMetadata, TagsAndHeadersAreReadAsWritten) {
    // Both tags headers count and their lists are joined. Values are trimmed, so " 7 " reads as a
    // number; "big" isn't one, and the given default 3 is returned.
    const auto node = NarrelContent::BuildNodeMetadata({"n",
                                                        {{"tags", "entry_point"},
                                                         {"npc", " Bramwell "},
                                                         {"tags", "shuffle_options, fallback"},
                                                         {"priority", " 7 "},
                                                         {"size", "big"}},
                                                        {}});
    EXPECT_THAT(node.Tags, ElementsAre("entry_point", "shuffle_options", "fallback"));
    EXPECT_TRUE(node.IsEntryPoint && node.ShuffleOptions);
    EXPECT_EQ(node.NpcKey, "Bramwell");
    EXPECT_EQ(NarrelContent::ReadHeaderInt(node, "priority", 0), 7);
    EXPECT_EQ(NarrelContent::ReadHeaderInt(node, "size", 3), 3);
}

}  // namespace
