/*
 * Plays short scripted conversations through the dialogue screen of a launched world, with the
 * voice and the hand-over presenters replaced by fakes that stay pending until a test answers. A
 * test requests a script node, runs the clock, taps elements and then compares two strings of
 * evidence: what Shown() reads off the element tree, and what Announced collected from the
 * started, completed and canceled signals. The queue acts only as time runs, so a request is
 * followed by Run or Step before anything is checked. Errors left in the log fail a test when its
 * fixture is destroyed.
 */
#include "Audio/Voices/ITtsService.h"
#include "Camera/CameraFocusBehaviour.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IDialogueManager.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Elements/ImageElement.h"
#include "Elements/LabelElement.h"
#include "Elements/ScrollViewElement.h"
#include "Flashcards/FlashcardSignals.h"
#include "Flashcards/IFlashcardDrillController.h"
#include "Interaction/InteractableObject.h"
#include "Interaction/InteractionSignals.h"
#include "Inventory/IGiveItemPresenter.h"
#include "Inventory/IInventoryManager.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "KivoWorld/Support/ScriptProject.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Npc/NpcLocator.h"
#include "Npc/NpcRegistry.h"
#include "Npc/NpcSignals.h"
#include "Scene/SceneObject.h"
#include "Shop/IShopUIPresenter.h"
#include "Speaking/ISpeakingExercisePresenter.h"
#include "Speaking/SpeakingSignals.h"
#include "Tasks/Completion.h"
#include "UI/Dialogue/DialogueOptionView.h"
#include "UI/Dialogue/HintableText.h"
#include "UI/Dialogue/SpeakerVectaView.h"
#include "UI/Speaking/SpeakingVectaView.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"
#include "WorldLevel/IWorldScoreManager.h"

#include <fmt/format.h>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A voice that lasts until the test ends it.
struct HeldVoice final : ITtsService, Living {
    std::vector<std::string> Spoken;
    // Engaged while a voice is playing. Tests read it to learn whether the screen has silenced the
    // voice.
    std::optional<Completion<bool>> Playing;

    float PlaybackTimeSeconds() const override { return -1; }
    // The returned task stays pending until End completes it. A replay is recorded with "again "
    // in front, so Spoken tells a tap on the loudspeaker from the first reading.
    Task<bool> SpeakAsync(DialogueLine line, NpcKey, bool replay, CancelToken) override {
        Spoken.push_back(replay ? "again " + line.Text : line.Text);
        return Playing.emplace().Result();
    }
    // This overload finishes at once with false and leaves no trace in Spoken.
    Task<bool> SpeakAsync(NpcKey, std::string, CancelToken) override { co_return false; }
    // "Mudo" is the one text that is refused, which gives the "hurried" node a line without a
    // voice.
    bool CanSpeak(const DialogueLine& line) const override { return line.Text != "Mudo"; }
    // A stopped voice completes with false, and only End(true) reports one that played to its end.
    void Stop() override { End(false); }
    void End(bool hasPlayed) {
        // Playing is emptied before Complete is called, so a voice started by the code that wakes
        // up is not wiped out afterwards. With nothing playing, End does nothing.
        if (auto playing = std::exchange(Playing, std::nullopt)) playing->Complete(hasPlayed);
    }
};

// Each takes over until the test answers for it.
struct HeldPresenters final : ISpeakingExercisePresenter,
                              IGiveItemPresenter,
                              IShopUIPresenter,
                              IFlashcardDrillController,
                              Living {
    // One list for all four interfaces, so a test can check the order of calls between different
    // presenters.
    std::vector<std::string> Calls;
    // The result of the latest hand-over. It is empty until the first Hold runs.
    std::optional<Completion<std::optional<int>>> Answer;

    // Shared by the presenters that take over: it notes the call, then waits for the test's
    // answer. The token is handed to Until so that the wait is also bound to the conversation's
    // cancellation.
    Task<std::optional<int>> Hold(std::string call, CancelToken token) {
        Calls.push_back(call);
        co_return co_await Answer.emplace().Result().Until(token);
    }
    // Only the previous line goes into the record, which proves that the presenter learns what was
    // said before it took over.
    Task<std::optional<int>> RunAsync(Ref<ISpeakingExerciseView>, Ref<ISpeakingMediaView>,
                                      std::shared_ptr<ISpeakingDialogueLineView>, std::vector<DialogueOption>, NodeMetadata,
                                      std::optional<std::string> prevLine, CancelToken token) override {
        return Hold("speak after " + prevLine.value_or(""), token);
    }
    void EnsureConversationInitialized(const NodeMetadata&, CancelToken) override { Calls.emplace_back("open"); }
    void CloseUnusedConversation() override { Calls.emplace_back("close"); }
    Task<std::optional<int>> RunAsync(Ref<IGiveItemView>, std::vector<DialogueOption>, NodeMetadata, CancelToken token) override {
        return Hold("give", token);
    }
    // The answer's value is dropped because a shop returns no option. Any answer, even nullopt,
    // just closes the menu.
    Task<> RunAsync(Ref<IShopUIView>, std::string shopKey, CancelToken token) override {
        co_await Hold("menu " + shopKey, token);
    }
    Task<> RunRoundAsync(bool, CancelToken token) override { co_await Hold("round", token); }
};

// Each test requests these nodes by the name in brackets. Options marked <<if false>> must not be
// offered: "chat" shows Pan and Agua but not Nada, and "stuck" has no other option, so its run
// cannot go on. The tags and the shop key in a node's header decide which presenter gets its
// options.
constexpr std::string_view ScreenScript = R"(
[chat]

Bramwell: Hola #emote:wave
Bramwell: Dime
> Pan
    Bramwell: Toma
> Nada <<if false>>
> Agua
    Bramwell: Bebe

[short]

Mirra: Adiós

[hurried]

Bramwell: Uno #auto_continue_after_voice
Bramwell: Mudo #auto_continue_after_voice
Kivo: Bee

[stuck]

> Nada <<if false>>

[speak]
tags: speaking_exercise

Bramwell: Habla
> bien
    <<go give>>
> fail

[give]
tags: give_item

Bramwell: Dame
> bread
    <<go menu>>

[menu]
tags: shop_menu
shop: cafe
npc: bramwell

Bramwell: Mira
> Cerrado <<if false>>
> Abierto
    Bramwell: Fin

[crowd]

Bramwell: Cada mañana, cuando todavía es de noche y todo el pueblo duerme, me levanto, enciendo el horno y preparo el pan de todos los vecinos, también el de los que no me dan ni las gracias
> Yo también me levanto muy temprano, pero no sé hacer pan
> Yo prefiero dormir hasta las diez y comprar el pan después
> En mi casa el pan lo hace mi abuela, y es el mejor del mundo
> A mí no me gusta el pan, pero me gusta mucho tu sombrero

[cards]

<<flashcard_round>>
Kivo: Bravo
)";

struct DialogueScreenTest : WorldFixture {
    // Signals in the order they arrived, for example "started Bramwell". Tests that check in
    // stages empty it between them.
    std::vector<std::string> Announced;

    DialogueScreenTest() {
        UseInterface();
        // Has to be set before Launch, so that the world is built with the fakes in place of the
        // real services.
        Overrides = [](Scope& world) {
            world.Register<HeldVoice>().As<ITtsService>();
            // A single registration serves the four interfaces, so Get<HeldPresenters>() sees
            // every hand-over whichever interface it came through.
            world.Register<HeldPresenters>()
                .As<ISpeakingExercisePresenter, IGiveItemPresenter, IShopUIPresenter, IFlashcardDrillController>();
        };
        Launch();
        Get<INarrelProjectRegistry>().Add(ScriptProject("test", ScreenScript));
        Note<DialogueStartedSignal>("started");
        Note<DialogueCompletedSignal>("completed");
        Note<DialogueCanceledSignal>("canceled");
    }
    // A test that provokes an error must take it from the log itself, or this check fails it.
    ~DialogueScreenTest() override { EXPECT_THAT(Log.TakeErrors(), IsEmpty()); }

    // A signal published without a character is noted as None, which is how the tests recognise
    // signals that stand for another screen.
    template <class Signal>
    void Note(const char* what) {
        Get<ISubscriber<Signal>>().Subscribe(World(), [this, what](const Signal& signal) {
            Announced.push_back(fmt::format("{} {}", what, EnumName(signal.NpcKey)));
        });
    }

    // Only queues the request. Tests use it directly for characters other than Bramwell, or to
    // line up several requests before time moves on.
    void Request(NpcKey npcKey, const std::string& node) {
        Get<INpcDialogueRequestQueue>().Request(NpcDialogueRequest::ForNodes(npcKey, {node}));
    }
    // Gives the character a body in the world, which the conversations started by Request alone do
    // without. The locator must exist first, since the character is spawned at it, and the spawn
    // must be awaited before the controller is looked up and dereferenced.
    NpcController& Put(NpcKey npcKey, Vector3 position) {
        // The doubled braces are fmt's escape for single ones. For Bramwell this gives {"key":
        // "Bramwell", "sceneId": "Overworld"}, an object that is nested in the component's own
        // JSON.
        const auto key = fmt::format(R"({{"key": "{}", "sceneId": "Overworld"}})", EnumName(npcKey));
        auto& spot = Spawn(R"({"components": [{"type": "NpcLocator", "key": )" + key + "}]}");
        spot.GetTransform().SetPosition(position);
        EXPECT_TRUE(Await(Get<INpcManager>().SpawnNpcAtLocatorAsync(npcKey, spot.Find<NpcLocator>())));
        return *Get<INpcManager>().TryGetNpcControllerForKey(npcKey);
    }
    void Talk(const std::string& node) {
        Request(NpcKey::Bramwell, node);
        Run(0.6);
    }
    // The wait after the tap lets the screen move on to its next state before a test reads it.
    void Press(const Element& element) {
        Tap(element);
        Run(0.6);
    }
    void Continue() { Press(*FindElement("dialogue-continue-button")); }
    void Exit() { Press(*FindElement("dialogue-top-bar")->FindByClass("menu-top-bar__back-button")); }
    // Needs a hand-over that is already open, because it dereferences the completion that Hold
    // created.
    void Answer(std::optional<int> optionId) {
        Get<HeldPresenters>().Answer->Complete(optionId);
        Run(0.6);
    }

    // The line and the answers that can be seen, with ">" for the continue button.
    std::string Shown() {
        std::string shown;
        // Starts one level above the group, so that its siblings are read as well.
        AppendShown(*FindElement("dialogue-group")->Parent(), shown);
        return shown;
    }
    // Walks the tree depth first and adds marks as it meets them. A line with two answers gives
    // "Dime", then " | " and "Pan", then " | " and "Agua". A hidden element ends the walk for its
    // whole subtree, so a shown child of a hidden parent doesn't count.
    static void AppendShown(const Element& element, std::string& shown) {
        if (!element.IsShown()) return;
        if (element.Name() == "dialogue-continue-button") shown += " >";
        if (dynamic_cast<const DialogueOptionView*>(&element)) shown += " | ";
        // A text is cut into pieces with a button each, blanks included, so joining them without a
        // separator restores the sentence.
        if (element.HasClass("hintable-text__button")) shown += static_cast<const TextElement&>(element).Text();
        for (const auto& child : element.InnerChildren()) AppendShown(*child, shown);
    }
};

TEST_F(DialogueScreenTest, LinesWaitForATapAndTheLastOneStaysAboveItsAnswers) {
    const auto& emotes = Collect<NpcEmoteSignal>();
    Talk("chat");
    EXPECT_EQ(Shown(), "Hola >");
    EXPECT_EQ(std::static_pointer_cast<LabelElement>(FindElement("dialogue-speaker"))->Text(), "BRAMWELL");
    // The #emote:wave tag must be announced exactly once, and must not turn up in the text.
    ASSERT_EQ(emotes.size(), 1u);
    EXPECT_EQ(emotes[0].Emote, CharacterEmote::Wave);

    Continue();
    EXPECT_EQ(Shown(), "Dime | Pan | Agua");
    // The second child is Agua, although it is the third option in the script, because the
    // ruled-out Nada gets no view.
    Press(*FindElement("dialogue-options")->ChildAt(1)->FindByClass("dialogue-option__button"));
    EXPECT_EQ(Shown(), "Bebe >");
    EXPECT_TRUE(Get<IPostDialogueGate>().IsDialogueGateActive());

    Continue();
    EXPECT_EQ(Shown(), "");
    EXPECT_THAT(Announced, ElementsAre("started Bramwell", "completed Bramwell"));
    // Only the character's lines are spoken, not the answer that was chosen.
    EXPECT_THAT(Get<HeldVoice>().Spoken, ElementsAre("Hola", "Dime", "Bebe"));
}

TEST_F(DialogueScreenTest, ALineContinuesByItselfOnlyWhenItsVoiceHasPlayedToTheEnd) {
    auto& voice = Get<HeldVoice>();
    Talk("hurried");
    // The replay cuts the first reading, which therefore ends with false. The line is tagged to
    // continue after its voice, but must stay.
    Press(*FindElement("speaker-button"));
    EXPECT_THAT(voice.Spoken, ElementsAre("Uno", "again Uno"));
    EXPECT_EQ(Shown(), "Uno >") << "a voice that was cut doesn't count";

    // This ends the replay, which counts as a full reading, so the tag now takes effect without a
    // tap.
    voice.End(true);
    Run(1);
    // This line has the same tag, but no voice whose end could move it on, so it waits for a tap.
    EXPECT_EQ(Shown(), "Mudo >");
    EXPECT_FALSE(FindElement("speaker-button")->IsEnabled());

    Continue();
    EXPECT_FALSE(FindElement("speaker-button")->IsShown()) << "the mascot has no words to replay";
    // Bee carries no tag, so even the end of a voice must leave it standing.
    voice.End(true);
    Run(1);
    EXPECT_EQ(Shown(), "Bee >");
}

TEST_F(DialogueScreenTest, TheLoudspeakerStaysOnItsButtonWhenAnswersPushTheLineUp) {
    Talk("chat");
    // The second line brings the answers with it, which moves the line and its loudspeaker up.
    Continue();
    const auto speakers = FindObject("Widgets")->FindAllBelow<SpeakerVectaView>();
    // The loudspeaker is a scene object apart from the element tree. The one whose widget is
    // enabled is the one in use.
    const auto lent = std::ranges::find_if(speakers, [](const auto* speaker) { return speaker->Widget()->IsEnabled(); });
    ASSERT_NE(lent, speakers.end());
    // The anchor is a fraction of the screen and counts from the bottom left, while element bounds
    // count from the top left. That is why y is flipped below before it is compared with the
    // icon's lower edge.
    const Vector2 corner = (*lent)->Object().Find<RectTransform>()->AnchorMin() * ScreenSize;
    const Rect icon = FindElement("speaker-icon")->WorldBounds();
    EXPECT_NEAR(corner.x, icon.X, 0.5);
    EXPECT_NEAR(ScreenSize.y - corner.y, icon.Max().y, 0.5);
}

TEST_F(DialogueScreenTest, LongAnswersScrollInsteadOfCoveringTheSpeakersFace) {
    Talk("crowd");
    // The group's top edge must stay in the lower 57 percent of the screen: on one 1000 pixels
    // high, Y has to be above 430.
    EXPECT_GT(FindElement("dialogue-group")->WorldBounds().Y, 0.43 * ScreenSize.y);
    auto& answers = static_cast<ScrollViewElement&>(*FindElement("dialogue-options"));
    // The fourth answer has to be scrolled into view before a tap can reach it.
    answers.ScrollTo(*answers.ChildAt(3));
    Run(0.1);
    Press(*answers.ChildAt(3)->FindByClass("dialogue-option__button"));
    // None of these answers has lines below it, so choosing one completes the conversation.
    EXPECT_EQ(Shown(), "");
    EXPECT_THAT(Announced, ElementsAre("started Bramwell", "completed Bramwell"));
}

TEST_F(DialogueScreenTest, TagsHandTheOptionsToTheirPresenters) {
    const auto& calls = Get<HeldPresenters>().Calls;
    Talk("speak");
    // No ">" here: the exercise takes over as soon as the line is shown, while the give and menu
    // nodes wait for a tap first.
    EXPECT_EQ(Shown(), "Habla");
    // Option 0 is "bien", whose <<go give>> leads to the next node. Option 0 there is "bread",
    // which leads on to the menu.
    Answer(0);
    EXPECT_EQ(Shown(), "Dame >");
    Continue();
    EXPECT_EQ(Shown(), "");
    EXPECT_TRUE(FindElement("dialogue-top-bar")->IsShown()) << "a hand-over can be left";
    Answer(0);
    Continue();
    // The shop names no option, so the run takes the one that is not ruled out, Abierto, and
    // reaches its line.
    Answer(std::nullopt);
    EXPECT_EQ(Shown(), "Fin >");
    Continue();
    // "close" comes once and last, although the speaking node was left two nodes earlier.
    EXPECT_THAT(calls, ElementsAre("open", "speak after Habla", "give", "menu cafe", "close"));
}

TEST_F(DialogueScreenTest, AFlashcardRoundLeavesOnlyTheExitAndGetsTheMicrophonesButtons) {
    const auto& skips = Collect<FlashcardSkipRequestedSignal>();
    Talk("cards");
    EXPECT_EQ(Shown(), "");
    EXPECT_TRUE(FindElement("dialogue-top-bar")->IsShown());

    auto& microphone = *FindObject("Widgets")->FindBelow<SpeakingVectaView>();
    // The fake controller publishes nothing, so the test sends the signals that mark the round's
    // start and end.
    Publish(FlashcardDrillStartedSignal{.Translate = true});
    EXPECT_EQ(std::static_pointer_cast<LabelElement>(FindElement("round-label"))->Text(), "Say it in Spanish");
    microphone.SkipClicked.Raise();
    Publish(FlashcardDrillCompletedSignal{});
    // The same click after the round must not ask for a skip, hence one signal from two clicks.
    microphone.SkipClicked.Raise();
    EXPECT_EQ(skips.size(), 1u);

    // Only now does the held round return and let the script reach its next line.
    Answer(std::nullopt);
    EXPECT_EQ(Shown(), "Bravo >");
}

TEST_F(DialogueScreenTest, EveryWayOutCancelsTheConversationAndSilencesIt) {
    // The scene change comes last, so the other three passes run before the world has moved to the
    // café.
    const std::function<void()> waysOut[] = {
        [this] { Exit(); },
        [this] { Publish(DialogueCancelRequestedSignal{}); },
        [this] { Publish(NarrelProjectRegistryChangedSignal{}); },
        [this] { GoTo(SceneId::Cafe); },
    };
    for (const auto& leave : waysOut) {
        Talk("chat");
        leave();
        Step(3);
        // The exchange empties the list, so each pass is checked for its own two signals only.
        EXPECT_THAT(std::exchange(Announced, {}), ElementsAre("started Bramwell", "canceled Bramwell"));
        EXPECT_EQ(Shown(), "");
        // The fake voice empties Playing only through End, so this shows that the screen did stop
        // it.
        EXPECT_FALSE(Get<HeldVoice>().Playing);
        EXPECT_FALSE(Get<IDialogueManager>().IsActive());
    }
}

TEST_F(DialogueScreenTest, AHandOverThatIsCutShortIsNotMadeUpForByTheNextSpeaker) {
    Talk("chat");
    // Granted in the middle of the talk, so the item is still recent when the conversation is
    // left. It must stay owned but lose its recent mark, or the next speaker would react to it.
    Get<IInventoryManager>().GrantVariant("bread", {});
    Exit();
    EXPECT_EQ(Get<IInventoryManager>().OwnedVariantCount(), 1);
    EXPECT_FALSE(Get<IInventoryManager>().HasRecentlyAcquiredVariant());
}

TEST_F(DialogueScreenTest, AConversationEndsWhenItsCharacterIsLockedAgain) {
    auto& score = Get<IWorldScoreManager>();
    score.ApplyServerScore(60);  // at which Yarro moves in
    Get<IWorldLevelIncreasedPresentationQueue>().ResetForCourse();
    Request(NpcKey::Yarro, "chat");
    Run(0.6);
    // A change that stays above Yarro's 60 must leave the conversation alone. Only the fall to 0
    // cancels it.
    score.ApplyServerScore(65);
    Step(3);
    EXPECT_THAT(Announced, ElementsAre("started Yarro"));
    score.ApplyServerScore(0);
    Step(3);
    EXPECT_THAT(Announced, ElementsAre("started Yarro", "canceled Yarro"));
}

TEST_F(DialogueScreenTest, ACloseUpThatNeverArrivesDelaysTheConversationByTwoSeconds) {
    // The character needs a body here, because the close-up belongs to its scene object.
    auto& focus = *Put(NpcKey::Bramwell, {}).Object().Find<CameraFocusBehaviour>();
    focus.OnInteract();
    focus.OnDeinteract();  // before it has settled
    Request(NpcKey::Bramwell, "chat");
    // 1.9 seconds lie just inside the two-second limit and the next 0.2 go past it, so the first
    // line must appear between the two checks.
    Run(1.9);
    EXPECT_EQ(Shown(), "");
    Run(0.2);
    EXPECT_EQ(Shown(), "Hola >");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Camera focus for 'Bramwell' did not settle within 2s; starting dialogue anyway"));
}

TEST_F(DialogueScreenTest, ANewRequestCancelsWhatIsShowingButNotWhatWaits) {
    Talk("chat");
    Request(NpcKey::Mirra, "short");
    Request(NpcKey::Fishwell, "short");  // who hasn't moved in yet
    // Mirra's request ends Bramwell's talk, but Fishwell's doesn't push out Mirra, who is still
    // waiting. Fishwell's turn comes after hers and is canceled without a start.
    Run(0.6);
    EXPECT_EQ(Shown(), "Adiós >");
    Continue();
    EXPECT_THAT(Announced,
                ElementsAre("started Bramwell", "canceled Bramwell", "started Mirra", "completed Mirra", "canceled Fishwell"));
}

TEST_F(DialogueScreenTest, ACharacterWhoIsLetGoWhileTheRunWaitsSaysNothing) {
    Talk("chat");
    Request(NpcKey::Mirra, "short");
    // No time passes between request and cancel, so Mirra's run hasn't begun. It is announced as
    // canceled, without a "started" before it.
    Publish(DialogueCancelRequestedSignal{NpcKey::Mirra});
    Run(0.6);
    EXPECT_THAT(Announced, ElementsAre("started Bramwell", "canceled Bramwell", "canceled Mirra"));
}

TEST_F(DialogueScreenTest, ASecondCharacterIsHeardAfterTheFirstWhoeverWasTapped) {
    auto& bramwell = Put(NpcKey::Bramwell, {-2, 0, 0});
    auto& mirra = Put(NpcKey::Mirra, {2, 0, 0});
    // Takes the way of a real interaction instead of the request queue, and so gets three seconds
    // instead of 0.6.
    const auto tap = [this](NpcController& npc) { Publish(ExternalInteractionRequestedSignal{npc.GetInteractableObject()}); };
    tap(bramwell);
    Run(3);
    Request(NpcKey::Mirra, "short");
    Run(3);
    EXPECT_THAT(std::exchange(Announced, {}), ElementsAre("started Bramwell", "canceled Bramwell", "started Mirra"));

    tap(mirra);  // whose conversation was opened without a tap
    Run(3);
    Exit();
    Request(NpcKey::Bramwell, "chat");
    Run(0.6);
    // Drops what the steps before have announced, so that only the effect of the last tap is
    // checked.
    Announced.clear();
    tap(mirra);
    Run(3);
    EXPECT_THAT(Announced, ElementsAre("canceled Bramwell", "started Mirra"));
}

TEST_F(DialogueScreenTest, AConversationWaitsForAnotherScreenToClose) {
    // Without a character, this signal stands for a conversation that another screen has open. The
    // request has to wait until the matching cancel below.
    Publish(DialogueStartedSignal{});
    Talk("chat");
    EXPECT_THAT(Announced, ElementsAre("started None"));
    Publish(DialogueCanceledSignal{});
    Run(0.6);
    EXPECT_EQ(Shown(), "Hola >");
}

TEST_F(DialogueScreenTest, AFailedRunDoesNotBlockTheNext) {
    Talk("stuck");
    // Taking the error also empties the log, which the fixture checks at the end.
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("Dialogue run failed: Unexpected dialogue content state at end of run")));
    Talk("chat");
    EXPECT_EQ(Shown(), "Hola >");
}

TEST_F(DialogueScreenTest, ARunThatWaitsEndsSilentlyWithItsScreen) {
    Publish(DialogueStartedSignal{});  // another screen is open
    Request(NpcKey::Mirra, "short");
    // The waiting run goes with its screen, so the cancel below, which would have let it start,
    // must bring neither a "started" nor a "canceled" for Mirra.
    FindObject("Dialogue")->Destroy();
    Run(0.1);
    Publish(DialogueCanceledSignal{});
    Run(0.6);
    EXPECT_THAT(Announced, ElementsAre("started None", "canceled None"));
}

TEST_F(DialogueScreenTest, AnErrorShowsItsCharacterForAMoment) {
    const auto portrait = std::static_pointer_cast<ImageElement>(FindElement("error-toast-character-image"));
    Publish(ShowErrorSignal{NpcKey::None});
    Run(1.5);
    // The second error comes at 1.5 seconds and must start the time anew. The portrait is checked
    // at 3 seconds, when it still shows, and at 6, when it is gone.
    Publish(ShowErrorSignal{NpcKey::None});
    Run(1.5);
    EXPECT_TRUE(portrait->IsShown()) << "the first error's time is over, but not the second's";
    // An error without a character of its own borrows Bramwell's portrait.
    EXPECT_EQ(portrait->Image(), Get<NpcRegistry>().GetNpcEntry(NpcKey::Bramwell).Avatar.Share());
    Run(3);
    EXPECT_FALSE(portrait->IsShown());
}

}  // namespace
