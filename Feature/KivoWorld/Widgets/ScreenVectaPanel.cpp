/*
 * Lends out the widgets listed on the panel and switches the panel's object on and off to match.
 * The list is resolved once into _widgets; _availableWidgets holds those not on loan, and the
 * panel may sleep when both have the same size. Acquiring shortens the second list, releasing
 * restores it, and a pool reset ends all loans at once.
 */
#include "Widgets/ScreenVectaPanel.h"

#include "Foundation/KivoWorldLog.h"
#include "Scene/SceneObject.h"
#include "Widgets/VectaPanel.h"

#include <fmt/format.h>

void ScreenVectaPanel::WarmUp() {
    EnsureWidgetsCollected();
    Object().SetActive(true);
    // A widget acquired during the wait keeps the panel active, because the sizes are compared
    // only afterwards.
    DeactivateAfterWidgetsStartAsync().Forget();
}

IVectaPanelWidget* ScreenVectaPanel::TryAcquireWidget(IScreenVectaPanelProvider::WidgetTest isWanted) {
    EnsureWidgetsCollected();
    // Searches from the back, so the widget returned last is lent first. Expired references are
    // passed over but stay in the list, which keeps the two sizes comparable.
    for (auto place = _availableWidgets.end(); place != _availableWidgets.begin();) {
        const auto widget = (--place)->Lock();
        if (!widget || !isWanted(*widget)) continue;
        _availableWidgets.erase(place);
        Object().SetActive(true);
        return widget.get();
    }
    return nullptr;
}

void ScreenVectaPanel::ReleaseWidget(IVectaPanelWidget* widget) {
    const auto isIt = [widget](const Ref<IVectaPanelWidget>& other) { return other.Lock().get() == widget; };
    const auto own = std::ranges::find_if(_widgets, isIt);
    // Null is refused because it would match an expired reference. A second release of the same
    // widget is ignored too; it would add a duplicate and upset the comparison of sizes.
    if (!widget || own == _widgets.end() || std::ranges::any_of(_availableWidgets, isIt)) return;
    widget->Hide();
    _availableWidgets.push_back(*own);
    DeactivateUnlessLent();
}

bool ScreenVectaPanel::IsRaycastLocationValid(Vector2 screenPoint, const View& view) const {
    const auto* panel = Object().FindBelow<VectaPanel>();
    return panel && panel->IsHit(screenPoint, view);
}

void ScreenVectaPanel::EnsureWidgetsCollected() {
    // Several callers may come first, so the flag lets the list be built once. Entries that are
    // missing or of the wrong kind are logged and left out.
    if (std::exchange(_widgetsCollected, true)) return;
    for (std::size_t i = 0; i < _widgetBehaviours.size(); ++i) {
        const auto entry = _widgetBehaviours[i].Lock();
        if (!entry)
            KivoWorldLog.Error(fmt::format("Missing panel widget at index {} on {}", i, Object().Name));
        else if (auto* widget = entry->Find<IVectaPanelWidget>())
            _widgets.emplace_back(widget);
        else
            KivoWorldLog.Error(fmt::format("{} at index {} on {} is not an IVectaPanelWidget", entry->Name, i, Object().Name));
    }
    _availableWidgets = _widgets;
}

void ScreenVectaPanel::ResetWidgets() {
    // Loans are forgotten here, so a borrower who releases afterwards finds the widget already
    // available and changes nothing.
    _availableWidgets = _widgets;
    for (const auto& widget : _widgets)
        if (widget) widget->Hide();
    DeactivateUnlessLent();
}

void ScreenVectaPanel::DeactivateUnlessLent() {
    if (_availableWidgets.size() == _widgets.size()) Object().SetActive(false);
}

Task<> ScreenVectaPanel::DeactivateAfterWidgetsStartAsync() {
    co_await NextFrame(Ended(), Phase::AfterLateUpdate);
    DeactivateUnlessLent();
}
