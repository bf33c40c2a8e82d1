/*
 * Runs viewers, modifiers and providers together on small scenes built from JSON. A test makes a
 * provider with an element and its viewer below it, fills the provider, and reads the result from
 * the element. Values pass from the provider through the modifiers of their field to the viewer,
 * which usually writes in the late update of the next frame; hence Show fills and steps, while
 * Fill alone exposes what happens at once. Services must be registered before Make, because the
 * objects are injected there.
 */
#include "AnimSequencer/AnimSequencerComponents.h"
#include "AnimSequencer/Controls/FlowMultiToggle.h"
#include "Canvas/CanvasComponents.h"
#include "Canvas/Slider.h"
#include "Canvas/TextLabel.h"
#include "Canvas/Toggle.h"
#include "Display/Texture.h"
#include "Engine/Canvas/CanvasFixture.h"
#include "Latchery/LatcheryComponents.h"
#include "Latchery/Modifiers/FieldModifierTweenChanges.h"
#include "Latchery/Providers/ApplicationFieldProvider.h"
#include "Latchery/Providers/BasicValueFieldProvider.h"
#include "Latchery/Text/Culture.h"
#include "Latchery/Viewers/FieldLabel.h"
#include "Runtime/QualityLevels.h"
#include "Scene/ComponentTypes.h"
#include "Support/ExpectedFailures.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>

using namespace std::chrono_literals;

namespace {

enum class Pair { A, B };

struct PairProvider final : BaseFieldProvider<std::optional<std::pair<FieldValue, FieldValue>>, Pair> {
    // Reads the stored pair without checking for one, so a field may be asked for only after a
    // Fill.
    FieldValue GetFieldValue(Pair field) const override { return field == Pair::A ? Setup()->first : Setup()->second; }
    FieldValue GetEditorPreview(Pair) const override { return {}; }
};

// An object with a provider, and below it the viewer.
struct FieldViewerTest : CanvasFixture {
    FieldViewerTest() {
        Culture::Current() = Culture("en_US");
        auto& types = App.Get<ComponentTypes>();
        AddCanvasComponents(types);
        AddAnimSequencerComponents(types);
        AddLatcheryComponents(types);
        types.Add<PairProvider>();
    }

    // The arguments are spliced into the JSON as raw text. The element and viewer strings start
    // with a quoted type name and may go on with further members, and modifiers must begin with a
    // comma, as they continue the child's component list. The ".." points the viewer at the
    // parent, where the provider sits. A second call makes Top the new object, so The and Shown
    // then read from that one.
    void Make(const std::string& element, const std::string& viewer, const std::string& modifiers = "",
              const std::string& provider = "PairProvider") {
        Template file;
        file.Content =
            Json::Parse(R"({"components": [{"type": ")" + provider + R"("}], "children": [{"components": [{"type": )" + element +
                        R"(}, {"fieldProviderBehaviour": "..", "type": )" + viewer + "}" + modifiers + "]}]}");
        // Activation waits until the services are injected, so that components find them when they
        // start.
        Top = &App.Get<Scenes>().Instantiate(file, &Root.Object(), Activation::HeldBack);
        Top->Inject(*Services);
        Top->SetActive(true);
    }
    void MakeLabel(const std::string& format, const std::string& modifiers = "") {
        Make(R"("TextLabel")", R"("FieldLabel", "format": ")" + format + "\"", modifiers);
    }
    template <class T>
    T& The() const {
        // The result isn't checked for null, so the component must exist at or below Top.
        return *Top->FindBelow<T>();
    }
    void Fill(FieldValue a, FieldValue b = {}) const { The<PairProvider>().Fill(std::pair(a, b)); }
    void Show(FieldValue a, FieldValue b = {}) {
        Fill(std::move(a), std::move(b));
        App.Step();
    }
    const std::string& Shown() const { return The<TextLabel>().Text(); }

    OwnedScope Services = Scope::New(&App.GetScope());
    SceneObject* Top = nullptr;
};

TEST_F(FieldViewerTest, ALabelWaitsForTheLateUpdateUnlessAValueWasMissing) {
    MakeLabel("[A]/[B]");
    EXPECT_EQ(Shown(), "[A]/[B]");
    // An empty value leaves its placeholder standing, so B shows as "[B]".
    Show(3);
    EXPECT_EQ(Shown(), "3/[B]");
    // The label was still lacking B, so this fill is written without a frame passing. The next
    // fill finds it complete and has to wait for the step.
    Fill(3, 5);
    EXPECT_EQ(Shown(), "3/5");
    Fill(4, 5);
    EXPECT_EQ(Shown(), "3/5");
    App.Step();
    EXPECT_EQ(Shown(), "4/5");

    The<FieldLabel>().ManualRefreshOnly = true;
    Show(5, 5);
    EXPECT_EQ(Shown(), "4/5");
    The<PairProvider>().Destroy();
    App.Step();
    The<FieldLabel>().SetDirty();
    App.Step();
    EXPECT_EQ(Shown(), "4/5") << "the last values stay";
}

TEST_F(FieldViewerTest, ModifiersTransformTheirOwnFieldInOrder) {
    // The argument continues the type name and closes its quote, then adds the modifier's own
    // members.
    const auto modifier = [](const std::string& fields) {
        return R"(, {"targetField": "A", "type": "FieldModifier)" + fields + "}";
    };
    // Taken from the loop's clock, which the countdown is measured against. The 30 seconds beyond
    // 1h 2m keep the passing frame from changing the text.
    const auto inAnHour = DateTime::From(App.Get<Loop>().Time().Now() + 1h + 150s);
    // B is 7 throughout and must come out untouched, as the modifiers target A. In the first row 5
    // becomes 2.5 and then rounds to the even 2; in the other order it would show 2.5. Progress
    // keeps a 64-bit integer whole, giving 3, but turns an int into 3.5. A time that has passed
    // counts down to 0s, not below.
    const std::tuple<std::string, FieldValue, const char*> cases[] = {
        {modifier(R"(MultiplyNumber", "multiplier": 0.5)") + modifier(R"(RoundNumber", "roundBehaviour": "Nearest")"), 5, "2 7"},
        {modifier(R"(RoundNumber")"), 1e30f, "2147483647 7"},
        {modifier(R"(Progress", "progress": 0.5)"), std::int64_t(7), "3 7"},
        {modifier(R"(Progress", "progress": 0.5)"), 7, "3.5 7"},
        {modifier(R"(TimeSpan", "rounding": "Round")"), 90.5f, "1m 30s 7"},
        {modifier(R"(TimeSpan", "timeFormat": "StopWatch")"), 0.0625f, "00:00.063 7"},
        {modifier(R"(Countdown")"), inAnHour, "1h 2m 7"},
        {modifier(R"(Countdown")"), DateTime(), "0s 7"},
        {modifier(R"(DateTimeFormatter", "kind": "Utc", "format": "Date")"), DateTime{DateTime::UnixEpoch}, "1/1/1970 7"},
    };
    for (const auto& [modifiers, value, text] : cases) {
        MakeLabel("[A] [B]", modifiers);
        Show(value, 7);
        EXPECT_EQ(Shown(), text) << modifiers;
    }
}

TEST_F(FieldViewerTest, ANumberRunsFromWhatIsShownToItsNewValue) {
    MakeLabel("[A]", R"(, {"type": "FieldModifierTweenChanges", "targetField": "A", "ease": "Linear"})");
    const auto after = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) App.Step(0.1);
        return Shown();
    };
    Show(10);
    EXPECT_EQ(Shown(), "10");
    Show(20);
    // Five frames of 0.1 seconds reach the middle between 10 and 20, and the eleven used below go
    // past the end.
    EXPECT_EQ(after(5), "15");
    Show(2'000'000'001);
    // A float can't hold this number exactly, so the run has to end on the value itself and not on
    // an interpolated float.
    EXPECT_EQ(after(11), "2000000001");
    // NaN must not become the start of the next run, since each number computed from it would be
    // NaN too.
    Show(NAN);
    Show(3.5f);
    EXPECT_EQ(after(11), "3.5");

    Top->SetActive(false);
    Fill(3);
    Top->SetActive(true);
    EXPECT_EQ(after(1), "3") << "the first value after enabling is shown at once";
}

TEST_F(FieldViewerTest, APausedNumberRunsOnToWhatCameMeanwhile) {
    MakeLabel("a] [A]", R"(, {"type": "FieldModifierTweenChanges", "targetField": "A", "ease": "Linear"})");
    auto& modifier = The<FieldModifierTweenChanges>();
    const auto after = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) App.Step(0.1);
        return Shown();
    };
    Show(10);
    Fill(20);
    // Kept as text and compared with itself later, so the test doesn't depend on the exact value
    // at which the pause begins.
    const std::string halfWay = after(6);
    modifier.Pause(true);
    EXPECT_EQ(after(10), halfWay);
    modifier.Pause(false);
    EXPECT_EQ(after(10), "a] 20");
    modifier.Pause(true);
    // This value arrives during the pause and must be picked up once the pause ends, not lost.
    Fill(100);
    after(1);
    modifier.Pause(false);
    EXPECT_EQ(after(15), "a] 100");
}

TEST_F(FieldViewerTest, ARefreshThatFailsIsNotRepeated) {
    ExpectedFailures failures;
    Make(R"("Image")", R"("FieldImageFill", "valueField": "A")");
    // A colour can't be read as a fill amount, so the refresh in this step fails. The further step
    // must not try again, which leaves a single failure.
    Show(Color::White);
    App.Step();
    EXPECT_EQ(failures.Take().size(), 1u);
}

TEST_F(FieldViewerTest, AViewerThatCantShowItsValueLeavesTheOthersTheirs) {
    ExpectedFailures failures;
    // The modifiers argument serves to add a second label on the same text element. The first
    // fails on the colour, and the second must still get its turn and write B.
    MakeLabel("[A]", R"(, {"type": "FieldLabel", "fieldProviderBehaviour": "..", "format": "[B]"})");
    Show({}, 1);
    Show(Color::White, 2);
    EXPECT_EQ(Shown(), "2");
    EXPECT_THAT(failures.Take(), testing::ElementsAre(testing::StartsWith("The viewer FieldLabel failed: ")));
}

TEST_F(FieldViewerTest, EachViewerWritesItsElement) {
    // The fill is 3 / 4 = 0.75, reversed to 0.25. The maximum is found by its name although the
    // stored hash code is 0.
    Make(R"("Image")", R"("FieldImageFill", "valueField": "A", "maxValueField": {"name": "B", "hashCode": 0}, "reverse": true)");
    Show(3, 4);
    EXPECT_EQ(The<Image>().FillAmount(), 0.25f);

    Make(R"("Image")", R"("FieldGraphicColor", "colorField": "A")",
         R"(, {"type": "FieldModifierMultiplyColor", "targetField": "A", "color": [0, 1, 1, 1]})");
    // Multiplied channel by channel with the modifier's colour, yellow loses its red and becomes
    // green.
    Show(Color{1, 1, 0, 1});
    EXPECT_EQ(The<Image>().GetColor(), (Color{0, 1, 0, 1}));

    Make(R"("Slider")", R"("FieldSlider", "valueField": "A", "maxField": "B")");
    // The value is an int and the maximum a float, so the slider must take both kinds.
    Show(30, 40.0f);
    EXPECT_EQ(The<Slider>().Value(), 30);

    Make(R"("Toggle")", R"("FieldToggle", "valueField": "A", "invertValue": true)",
         R"(, {"type": "FieldInteractable", "fieldProviderBehaviour": "..", "valueField": "B"})");
    // A's false is inverted and switches the toggle on, while B's false goes unchanged to the
    // second viewer.
    Show(false, false);
    EXPECT_TRUE(The<Toggle>().IsOn());
    EXPECT_FALSE(The<Toggle>().IsInteractable());

    Make(R"("Image")", R"("FieldImageSprite", "spriteField": "A")");
    EXPECT_FALSE(The<Image>().IsEnabled());
    // Filled without a step: an image that has no sprite yet is written at once.
    Fill(std::make_shared<Sprite>(std::make_shared<Texture>(Picture(2, 2))));
    EXPECT_TRUE(The<Image>().IsEnabled()) << "an empty image doesn't wait";
}

TEST_F(FieldViewerTest, AMultiToggleGetsTheStatesThatAreBound) {
    // The bound fields decide the states: A is listed twice but counts once, and "Unbound" is
    // dropped. B exists already and keeps its activeWhileOn list, whose "." is the toggle's own
    // object, so that object is inactive while B is off.
    Make(R"("FlowMultiToggle", "states": [{"name": "Unbound"}, {"name": "B", "activeWhileOn": ["."]}])",
         R"("FieldMultiToggle", "fields": ["A", "B", "A"])");
    auto& toggle = The<FlowMultiToggle>();
    ASSERT_EQ(toggle.StateCount(), 2);
    EXPECT_FALSE(toggle.Object().IsActiveSelf()) << "B has kept its list";

    Make(R"("FlowMultiToggle")", R"("FieldMultiToggle", "toggleFields": ["A", "B"])");
    // Text and numbers convert as well: "true" is on and 0 is off.
    Show("true", 0);
    EXPECT_TRUE(The<FlowMultiToggle>().GetStateActive("A"));
    EXPECT_FALSE(The<FlowMultiToggle>().GetStateActive("B"));

    ExpectedFailures failures;
    // A has a valid false here, yet stays on, because the bad value of B stops the update before a
    // state is changed.
    Show(false, Color::White);
    EXPECT_TRUE(The<FlowMultiToggle>().GetStateActive("A")) << "a value of the wrong kind changes nothing";
    EXPECT_EQ(failures.Take().size(), 1u);
}

TEST_F(FieldViewerTest, ANumberIsOfferedInSeveralFormsAndPreviewed) {
    Make(R"("TextLabel")", R"("FieldLabel", "format": "[IntValue] [FloatValue] [UnformattedValue] [IsSetupValid]",
        "usedFields": [{"field": "IntValue", "editorPreview": {"type": "Long", "dateTimeData": 9}}])",
         "", "BasicValueFieldProvider");
    The<BasicValueFieldProvider>().Fill(-1234.7);
    App.Step();
    // The integer forms cut -1234.7 towards zero, and only the float form is grouped.
    EXPECT_EQ(Shown(), "-1234 -1,234.7 -1234 True");
    The<FieldLabel>().Refresh(true);
    // Refreshing with previews ignores the filled value. IntValue shows the 9 stored with the
    // label, and the other fields show the provider's own previews.
    EXPECT_EQ(Shown(), "9 1 1 True");
}

TEST_F(FieldViewerTest, ServicesOfTheApplicationAreFoundByTheirClassNames) {
    // There is only one level, so level 4 is out of range and must show as "Invalid".
    App.Add<QualityLevels>(std::vector<QualityLevel>(1)).Set(4);
    AddInjectedFieldProviders(*Services, {.Version = "1.2"});
    Services->Build();
    {
        // A second scope offers its own providers and ends at once. The lookup must then return to
        // the first scope and show version 1.2 again.
        const OwnedScope newerApplication = Scope::New(&App.GetScope());
        AddInjectedFieldProviders(*newerApplication, {.Version = "9"});
        newerApplication->Build();
    }
    // The expected texts are regular expressions, because memory, texture size and system name
    // depend on the machine; hence the escaped dot in the version.
    for (const auto& [provider, format, text] :
         {std::tuple{"Application", "[Version] [TargetFrameRate]", "1\\.2 60"},
          {"QualitySettings", "[CurrentQualityLevel]", "Invalid"},
          {"SystemInfo", "[SystemMemorySize] [MaxTextureSize] [OperatingSystem]", "[1-9][0-9]+ [1-9][0-9]+ [A-Za-z].*"}}) {
        // The null repeats a key that Make has already written as "..", so that the label goes by
        // the injected name and not by the object above it.
        Make(R"("TextLabel")", std::string(R"("FieldLabel", "fieldProviderBehaviour": null, "format": ")") + format +
                                   R"(", "injectedFieldProviderName": ")" + provider + "FieldProvider\"");
        EXPECT_THAT(Shown(), testing::MatchesRegex(text));
    }
}

TEST_F(FieldViewerTest, AProviderThatCannotBeFoundIsReported) {
    KeptLog log;
    // The factory is static and shared by the whole program, so it must be put back before the
    // next lookup and for later tests.
    const auto builtIn = std::exchange(FieldViewer::TypeFactory, nullptr);
    EXPECT_FALSE(FieldViewer::GetInjectedFieldProvider("SystemInfoFieldProvider"));
    FieldViewer::TypeFactory = builtIn;
    EXPECT_FALSE(FieldViewer::GetInjectedFieldProvider("Nobody"));
    // The name is known this time, but no injected providers were added in this test, which gives
    // the third error.
    EXPECT_FALSE(FieldViewer::GetInjectedFieldProvider("SystemInfoFieldProvider"));
    using testing::HasSubstr;
    EXPECT_THAT(log.TakeErrors(), testing::ElementsAre(HasSubstr("No IFieldTypeFactory"), HasSubstr("Nobody"),
                                                       HasSubstr("InjectedFieldProviderFactory not found!")));
}

TEST_F(FieldViewerTest, AnEditedLabelShowsPreviewsAndFollowsItsNewFields) {
    Make(R"("TextLabel")", R"("FieldLabel")", "", "BasicValueFieldProvider");
    The<TextLabel>().SetText("[IntValue] gems");
    // Reset takes the format over from the element's current text, and OnValidate then shows it
    // with previews.
    The<FieldLabel>().Reset();
    The<FieldLabel>().OnValidate();
    EXPECT_EQ(Shown(), "1 gems");
    App.Step();
    // The label was made without a format, so this value arrives only if validating made it follow
    // IntValue.
    The<BasicValueFieldProvider>().Fill(7);
    App.Step();
    EXPECT_EQ(Shown(), "7 gems");
}

TEST_F(FieldViewerTest, ADebugHandlerChangesLabelsAndGivesThemBack) {
    // Registered before the label is made, since the label gets its services while Make runs.
    Services->Register<FieldLabelDebugHandler>();
    auto& handler = Services->Get<FieldLabelDebugHandler>();
    MakeLabel("Level [A]");
    handler.SetOptions(
        {.ColorUnlocalisedFields = true, .OverrideType = FieldLabelDebugHandler::TextOverrideType::MaxTextDynamic});
    Show(2);
    // "Level 2" has 7 characters and is repeated up to 21. The colour changes too, because "Level"
    // stands outside the placeholder.
    EXPECT_EQ(Shown(), "Level 2 Level 2 Level");
    EXPECT_EQ(The<TextLabel>().GetColor(), FieldLabelDebugHandler::UnlocalisedColor);
    // Clearing the options must refresh the label by itself: no new value is filled, yet text and
    // colour return after one step.
    handler.SetOptions({});
    App.Step();
    EXPECT_EQ(Shown(), "Level 2");
    EXPECT_EQ(The<TextLabel>().GetColor(), Color::White);
}

}  // namespace
