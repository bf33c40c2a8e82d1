/*
 * Shows the flare under the screen's top edge and keeps its canvas behind the HUD while it plays.
 * Play places and enables the widget, lowers the canvas and then fires the trigger. Hide undoes
 * this, whether a caller or the animation's exit trigger asks for it.
 */
#include "Reactions/Widgets/WorldLevelIncreasedProgressBarFlareVectaView.h"

#include "Canvas/Canvas.h"
#include "Canvas/RectTransform.h"
#include "Display/Display.h"
#include "Runtime/Engine.h"

void WorldLevelIncreasedProgressBarFlareVectaView::OnCreated() {
    ObserveTrigger(ExitedTrigger, [this] { Hide(); });
}

void WorldLevelIncreasedProgressBarFlareVectaView::Play() {
    PlaceBelowTopEdge();
    EnableWidget(true);
    SendBehindHud();
    SetTrigger(PlayTrigger);
}

void WorldLevelIncreasedProgressBarFlareVectaView::Hide() {
    if (IsBound()) EnableWidget(false);  // the panel hides its widgets before they have loaded, and a disabled one never does
    RestoreSortingOrder();
}

// The level bar hangs there too.
void WorldLevelIncreasedProgressBarFlareVectaView::PlaceBelowTopEdge() {
    const auto& display = GetEngine().Get<Display>();
    // Anchors are fractions of the height: a safe area that ends at 2280 of 2400 pixels gives
    // 0.95.
    const Vector2 middle(0.5f, display.SafeArea().Max().y / display.Size().y);
    RectTransform::Of(Object()).SetAnchors(middle, middle);
}

void WorldLevelIncreasedProgressBarFlareVectaView::SendBehindHud() {
    constexpr int behindHud = -1;
    Canvas* canvas = GetCanvas();
    // A second Play before Hide would otherwise save -1 as the order to restore.
    if (!canvas || _restoreSortingOrder) return;
    _restoreSortingOrder = canvas->SortingOrder();
    canvas->SetSortingOrder(behindHud);
}

void WorldLevelIncreasedProgressBarFlareVectaView::RestoreSortingOrder() {
    // The exchange empties the saved order, so a repeated Hide changes nothing and the next Play
    // saves afresh.
    if (Canvas* canvas = GetCanvas(); canvas && _restoreSortingOrder)
        canvas->SetSortingOrder(*std::exchange(_restoreSortingOrder, std::nullopt));
}
