/*
 * Drives the indicator's document: its classes, the place of its root and the blinking of its
 * dots. Bind sets the character and the style, SetScreenPosition chooses between a place over the
 * character and one at the edge, and both go through ShowState, which swaps the classes and has
 * RefreshTyping start or stop the dots. _indicator doubles as the sign that the elements are
 * bound: Initialize sets it last, Deinitialize clears it last, and SetHidden and SetScreenPosition
 * do nothing without it.
 */
#include "UI/QuestIndicator/QuestIndicatorView.h"

#include "Display/Texture.h"
#include "Elements/Document.h"
#include "Elements/ImageElement.h"
#include "Elements/Panel.h"
#include "Loop/Clocks.h"
#include "Npc/NpcRegistry.h"
#include "Quest/QuestEntry.h"
#include "Runtime/Engine.h"
#include "Scene/SceneObject.h"
#include "UI/Components/PointingCard.h"
#include "UI/Hud/FreeArea.h"
#include "UI/VisualElementExtensions.h"

namespace {

constexpr std::string_view InvisibleDotClass = "dot--invisible";
constexpr std::string_view EastClass = "pointing-card--east", WestClass = "pointing-card--west";

// Chat is tested first, so a chat quest keeps its class whatever its state. States other than
// acquired and accepted give an empty class, which ReplaceClass takes as none.
std::string_view StyleClassOf(const QuestEntry& quest) {
    if (quest.IsChat()) return "indicator--chat";
    if (quest.State == QuestState::Acquired) return QuestIndicatorView::NewClass;
    return quest.State == QuestState::Accepted ? "indicator--active" : "";
}

// For a point outside the area.
std::string_view DirectionClassOf(Vector2 point, const Rect& area) {
    // Offsets are measured in widths and heights of the area, so its diagonals part the four
    // directions. In an area of 400 by 800, a point 250 right of and 450 below the centre gives
    // (0.625, 0.5625), which is east although it lies farther down in pixels.
    const Vector2 away = (point - area.Centre()) / area.Size();
    if (std::abs(away.x) > std::abs(away.y)) return away.x > 0 ? EastClass : WestClass;
    return away.y > 0 ? "pointing-card--south" : "pointing-card--north";
}

void ReplaceClass(Element& element, std::string_view old, std::string_view wanted) {
    // ShowState runs on each placement, so an unchanged class returns before the element is
    // touched.
    if (old == wanted) return;
    if (!old.empty()) element.RemoveClass(old);
    if (!wanted.empty()) element.AddClass(wanted);
}

}  // namespace

void QuestIndicatorView::Initialize() {
    // The controller and Bind both call this, and a second call must not register the handlers
    // again.
    if (_indicator) return;
    Element& root = Root();
    root.SetPicking(PickingMode::Ignore);
    _card = MandatoryQ<PointingCard>(root, "indicator-pointing-card");
    _icon = MandatoryQ<ImageElement>(root, "offscreen-indicator-icon");
    _bubbles = {MandatoryQ(root, "question-indicator"), MandatoryQ(root, "bubble-indicator")};
    _dots = {MandatoryQ(root, "dot-1"), MandatoryQ(root, "dot-2"), MandatoryQ(root, "dot-3")};
    _indicator = MandatoryQ(root, "indicator");

    _slide.Restart();
    _use.Restart();
    for (const auto* name : {"indicator-pointing-card", "bubble-indicator", "question-indicator"})
        MandatoryQ<ButtonElement>(root, name)->OnClick(_use, [this] {
            // The key is copied, since a handler may lead to Deinitialize, which resets _npcKey
            // while the event is still being raised.
            if (_npcKey != NpcKey::None) IndicatorTapped.Raise(auto(_npcKey));
        });
    // The sheet's transitions keep the dots blinking: the end of one starts the next.
    _dots.back()->On<TransitionEndEvent>(
        _use, [this](TransitionEndEvent&) { SetDotsInvisible(_isTyping && !_dots.back()->HasClass(InvisibleDotClass)); });
}

void QuestIndicatorView::Deinitialize() {
    if (!_indicator) return;
    _use.End();
    _npcKey = NpcKey::None;
    // Cleared before ShowState, whose RefreshTyping then stops the blinking and leaves the dots
    // visible.
    _canShowOffscreen = _animateActiveIndicator = false;
    ShowState({}, {});
    _indicator = nullptr;
}

void QuestIndicatorView::BindQuest(const QuestEntry& quest, const NpcRegistry& registry) {
    // Only an accepted quest blinks and may be pinned to the edge. The flag is set before Bind,
    // because RefreshTyping reads it on the way.
    _animateActiveIndicator = quest.State == QuestState::Accepted;
    Bind(quest.QuestGiver, StyleClassOf(quest), _animateActiveIndicator, registry);
}

void QuestIndicatorView::Bind(NpcKey npcKey, std::string_view styleClass, bool canShowOffscreen, const NpcRegistry& registry) {
    Initialize();
    _npcKey = npcKey;
    _canShowOffscreen = canShowOffscreen;
    ShowState(styleClass, _directionClass);
    if (const auto* entry = registry.TryGetNpcEntry(npcKey)) _icon->SetImage(entry->QuestIndicatorIcon.Share());
}

void QuestIndicatorView::SetHidden(bool isHidden) {
    // Only a change gets through, as this is called every frame. The new value is stored at once
    // because RefreshTyping reads it.
    if (!_indicator || std::exchange(_isHidden, isHidden) == isHidden) return;
    Root().SetDisplayed(!isHidden);
    RefreshTyping();
}

void QuestIndicatorView::SetScreenPosition(Vector2 point, const OffscreenInsets& insets, bool cameraSupportsOffscreen) {
    const Panel* panel = GetPanel();
    if (!panel) return;
    // With a free area from (0, 60) to (400, 800) and insets of 40, an indicator is pinned within
    // (40, 100) to (360, 760).
    const Rect free = _freeArea->Get();
    const Rect area =
        Rect::Between(free.Min() + Vector2(insets.Left, insets.Top), free.Max() - Vector2(insets.Right, insets.Bottom));
    const bool isPinned = !area.Contains(point) && cameraSupportsOffscreen && _canShowOffscreen;
    // Must come before the axis is chosen, which is read from the _directionClass stored here.
    ShowState(_styleClass, isPinned ? DirectionClassOf(point, area) : "");
    if (isPinned) {
        // The east and west edges are vertical, so portraits there make room along y, and those at
        // the other two along x.
        const int axis = _directionClass == EastClass || _directionClass == WestClass ? 1 : 0;
        point = _edgePlaces->Take(glm::clamp(point, area.Min(), area.Max()), axis, area);
    } else {
        const Element& bubble = *_bubbles[_bubbles[0]->IsShown() ? 0 : 1];
        point = _slide.Place(point, BodyFromCorner(bubble, *_indicator), *_freeArea, GetEngine().Get<Clocks>().Delta());
    }
    SetPixelAlignedPosition(Root(), point);
}

Panel* QuestIndicatorView::GetPanel() const { return _indicator ? _indicator->GetPanel() : nullptr; }

Element& QuestIndicatorView::Root() const { return Object().Find<Document>()->Root(); }

// At the edge the pointing card stands in for the bubble.
void QuestIndicatorView::ShowState(std::string_view styleClass, std::string_view directionClass) {
    // Depends on both fields, so it is read once before and once after they change. When an
    // accepted quest is pinned, indicator--active gives way to indicator--offscreen, and it
    // returns when the direction is empty again.
    const auto shownClass = [this] { return _directionClass.empty() ? _styleClass : "indicator--offscreen"; };
    const auto before = shownClass();
    _styleClass = styleClass;
    ReplaceClass(*_card, std::exchange(_directionClass, directionClass), directionClass);
    ReplaceClass(*_indicator, before, shownClass());
    RefreshTyping();
}

// Dots that aren't displayed have no transitions, so the blinking begins anew whenever they come into sight.
void QuestIndicatorView::RefreshTyping() {
    const bool isTyping = _animateActiveIndicator && !_isHidden && _directionClass.empty();
    if (std::exchange(_isTyping, isTyping) == isTyping) return;
    // Ends a TypeAsync that still waits for its frame and would otherwise hide the dots after they
    // have been shown here.
    _typing.Restart();
    SetDotsInvisible(false);
    if (isTyping) TypeAsync(_typing).Forget();
}

Task<> QuestIndicatorView::TypeAsync(CancelToken token) {
    // The dots have to be visible for a frame first, or there would be no change to animate. This
    // gives only the first push: the end of the last dot's transition then toggles all three until
    // _isTyping is false.
    co_await NextFrame(token);
    SetDotsInvisible(true);
}

void QuestIndicatorView::SetDotsInvisible(bool areInvisible) {
    for (const auto& dot : _dots) dot->EnableClass(InvisibleDotClass, areInvisible);
}
