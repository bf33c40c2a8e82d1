/*
 * Builds one document for the host's own interface and refreshes it from the app's state. The
 * constructor loads it, keeps the elements that change and adds a button for each activity in
 * HostedActivity::All(). Show then sets texts and visibility anew at each call, so nothing here
 * has to remember what was shown before. A click leaves only through the callback given at
 * construction.
 */
#include "Host/HostOverlay.h"

#include "Elements/ButtonElement.h"
#include "Elements/ScreenDocument.h"
#include "Host/HostApp.h"
#include "Host/HostedActivity.h"
#include "Runtime/Engine.h"

namespace {

constexpr int AboveEverything = 100'000;

std::string NoteOn(const std::string& abortReason) {
    // No reason gives no text, by which ShowText hides the note.
    if (abortReason.empty()) return {};
    if (abortReason == "offline") return "The town needs a connection. Try again when you're back online.";
    if (abortReason == "maintenance") return "The town is closed for maintenance. Try again in a little while.";
    return "Something went wrong in the town. Please try again.";
}

void ShowText(LabelElement& label, std::string text) {
    // Asked before the move, after which the text can't be relied on.
    label.SetDisplayed(!text.empty());
    label.SetText(std::move(text));
}

}  // namespace

HostOverlay::HostOverlay(Engine& engine, std::function<void(const HostedActivity&)> choose) : _choose(std::move(choose)) {
    auto& scenes = engine.Get<Scenes>();
    // Held back until template, sheet and order are set, and activated before the elements are
    // looked up.
    SceneObject& object = scenes.Create("HostOverlay", nullptr, Activation::HeldBack);
    scenes.Persist(object);
    auto& document = object.Add<ScreenDocument>();
    document.SetTemplate(engine.Get<Assets>().Load<ElementTemplate>("Host/Overlay.xml"));
    document.AddSheet(engine.Get<Assets>().Load<StyleSheet>("Host/Overlay.css"));
    document.SetSortingOrder(AboveEverything);
    object.SetActive(true);

    _status = document.Root().Find<LabelElement>("host-status");
    _note = document.Root().Find<LabelElement>("host-note");
    _textLine = document.Root().Find("host-text-line");
    _caption = document.Root().Find<LabelElement>("host-caption");
    _typed = document.Root().Find<LabelElement>("host-typed");
    // So that nothing typed is read as markup.
    _typed->SetRichText(false);
    _chooser = document.Root().Find("host-chooser");
    _chooser->SetDisplayed(false);
    for (const HostedActivity& activity : HostedActivity::All()) AddChoice(activity);
}

void HostOverlay::AddChoice(const HostedActivity& activity) {
    const auto button = _chooser->AddNew<ButtonElement>();
    button->SetName("choose-" + std::string(activity.Name));
    button->AddClass("button-outline");
    button->AddClass("host-choice");
    button->AddNew<LabelElement>(std::string(activity.Title))->AddClass("text-h2");
    button->AddNew<LabelElement>(std::string(activity.Summary))->AddClass("text-caption1");
    // The reference to the activity stays good because All() keeps its list for the whole run.
    button->OnClick(*this, [this, &activity] { _choose(activity); });
}

void HostOverlay::Show(const HostApp& app, Vector2 screen) {
    ShowText(*_status, app.OnScreen() ? app.OnScreen()->Status() : std::string());
    // Compact when the height is below 1.2 widths: 1000 by 1100 is, 540 by 1080 isn't, as its
    // limit is 648.
    _status->EnableClass("host-status--compact", screen.y < 1.2f * screen.x);
    ShowText(*_note, NoteOn(app.AbortReason()));
    _chooser->SetDisplayed(app.IsIdle());

    const HostTextLine line = app.OnScreen() ? app.OnScreen()->TextLine() : HostTextLine();
    // The caption alone decides, so the line is there before anything has been typed.
    _textLine->SetDisplayed(!line.Caption.empty());
    _caption->SetText(line.Caption);
    _typed->SetText(line.Text);
}
