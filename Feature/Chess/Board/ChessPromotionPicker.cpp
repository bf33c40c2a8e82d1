/*
 * Offers the promotion choices in a speech bubble and keeps it at its square while the view
 * changes. Show fills the slots, remembers the target and places the bubble; LateUpdate places it
 * again when the target's screen point or the canvas size has changed. Button, piece and name of
 * an option share one slot index, by which Choose finds the name. A set _target means that the
 * bubble is open, and TargetOnScreen and Place need it set.
 */
#include "Board/ChessPromotionPicker.h"

#include "Activity/ChessLog.h"
#include "Canvas/Button.h"
#include "Canvas/Canvas.h"
#include "Canvas/LayoutGroup.h"
#include "Canvas/TextLabel.h"
#include "Display/Camera.h"
#include "Maths/Numbers.h"
#include "Scene/SceneObject.h"
#include "UI/SpeechBubblePlacement.h"
#include "Vecta/ChessPromotionOptionVectaController.h"

void ChessPromotionPicker::OnCreated() {
    // One name for each button, so that Choose can index by any slot that has a click handler.
    _optionNames.resize(_optionButtons.size());
    for (std::size_t slot = 0; slot < _optionButtons.size(); ++slot)
        if (const auto button = _optionButtons[slot].Lock()) button->Clicked.Subscribe(*this, [this, slot] { Choose(slot); });
}

bool ChessPromotionPicker::Show(const std::vector<std::string>& options, const std::string& title, const Vector3& worldPosition,
                                ChessPieceColor color) {
    if (FillSlots(options, color) == 0) {
        ChessLog.Error("Promotion requested with no option the picker can offer");
        return false;
    }
    if (const auto label = _label.Lock(); label && !title.empty()) label->SetText(title);
    _target = worldPosition;
    Place();
    return true;
}

// When the screen changes its size, the camera and the canvas follow one after the other.
void ChessPromotionPicker::LateUpdate() {
    if (_target && (TargetOnScreen() != _targetOnScreen || CanvasSize() != _canvasSize)) Place();
}

void ChessPromotionPicker::Place() {
    _targetOnScreen = TargetOnScreen();
    // Taken before Fit: if that changes the size, the next LateUpdate sees the difference and
    // places the bubble once more.
    _canvasSize = CanvasSize();
    if (auto* canvas = Object().FindAbove<Canvas>()) canvas->Fit();  // which the interface pass would do only afterwards
    FitToBoard(*_target);
    const auto placement = _placement.Lock();
    const auto room = _room.Lock();
    if (!placement) return;
    // The room must have its full size again before the overlap is measured, or the shrinking of
    // an earlier placement would distort it. Only if the bubble then covers the button is the room
    // cut and the bubble placed a second time.
    if (room) room->SetSizeDelta({0, 0});
    placement->ShowAtWorldPosition(*_target);
    const float covered = room ? CoveredHeight() : 0;
    if (covered == 0) return;
    room->SetSizeDelta({0, -covered});  // so that it hangs down from its square if there is no room above
    placement->ShowAtWorldPosition(*_target);
}

float ChessPromotionPicker::CoveredHeight() const {
    const auto button = _cornerButton.Lock();
    if (!button) return 0;
    const auto onScreen = [](const RectTransform& rect) {
        const auto corners = rect.WorldCorners();
        return Rect::Between(Vector2(corners[0]), Vector2(corners[2]));
    };
    const Rect covered = onScreen(*button);
    if (!covered.Overlaps(onScreen(RectTransform::Of(Object())))) return 0;
    // Measures from the room's top edge down to the button's lower edge, then divides by the scale
    // to get the room's own units. A top at 1000, a lower edge at 900 and a scale of 2 give 50.
    return (onScreen(*_room).Max().y - covered.Y) / _room->GetTransform().LossyScale().y;
}

Vector2 ChessPromotionPicker::TargetOnScreen() const {
    const Camera* camera = _placement ? _placement->WorldCamera() : nullptr;
    return camera ? Vector2(camera->WorldToScreen(*_target)) : Vector2(0);
}

Vector2 ChessPromotionPicker::CanvasSize() const {
    const auto* canvas = Object().FindAbove<Canvas>();
    return canvas ? canvas->Size() : Vector2(0);
}

// Returns how many slots were filled. The slot moves on only after an option was accepted, so an
// unknown first option leaves no gap: the second one takes slot 0. Options beyond the number of
// buttons are dropped.
int ChessPromotionPicker::FillSlots(const std::vector<std::string>& options, ChessPieceColor color) {
    std::size_t slot = 0;
    for (const auto& option : options) {
        if (slot == _optionButtons.size()) break;
        const auto type = ChessWire::TryParseType(option);
        const auto piece = slot < _optionPieces.size() ? _optionPieces[slot].Lock() : nullptr;
        if (!type) {
            ChessLog.Warning("Promotion offered an unknown piece type (" + option + ")");
        } else if (!piece) {
            ChessLog.Error("ChessPromotionPicker: no artboard wired for option " + std::to_string(slot));
        } else {
            piece->SetPiece(color, *type);
            _optionButtons[slot]->Object().SetActive(true);
            _optionNames[slot++] = option;
        }
    }
    // Hides buttons that an earlier, longer offer may have left active.
    for (std::size_t empty = slot; empty < _optionButtons.size(); ++empty) _optionButtons[empty]->Object().SetActive(false);
    return static_cast<int>(slot);
}

void ChessPromotionPicker::FitToBoard(const Vector3& worldPosition) {
    const auto placement = _placement.Lock();
    const auto grid = _optionGrid.Lock();
    const Camera* camera = placement ? placement->WorldCamera() : nullptr;
    const float scale = grid ? grid->GetTransform().LossyScale().x : 0;
    if (!camera || scale <= 0) return;
    // Projects two points one world unit apart, which is one square, to get its width on the
    // screen. With 160 pixels, a grid scale of 2 and an option width of 0.8, the square becomes
    // 80, the option 64, the panels' size delta 16 and the tip gap 20.
    const float across = camera->WorldToScreen(worldPosition + Axis::Right).x - camera->WorldToScreen(worldPosition).x;
    const auto square = static_cast<float>(RoundHalfToEven(std::abs(across) / scale));
    const auto option = static_cast<float>(RoundHalfToEven(square * _optionWidth));
    grid->SetCellSize({option, square});
    for (const auto& reference : _optionPanels)
        if (const auto panel = reference.Lock()) panel->SetSizeDelta({square - option, 0});
    placement->SetTipGap(square * 0.25f);
}

void ChessPromotionPicker::Hide() {
    // Without a target LateUpdate leaves the bubble alone; otherwise it could place a hidden one
    // again.
    _target.reset();
    if (const auto placement = _placement.Lock()) placement->Hide();
}

void ChessPromotionPicker::Choose(std::size_t slot) {
    // Copied first, because a listener to PieceChosen may call Show, which overwrites the names.
    const std::string name = _optionNames[slot];
    Hide();
    PieceChosen.Raise(name);
}
