// A speech bubble over the promotion square that offers what the pawn can become.
#pragma once
#include "Activity/ChessWire.h"
#include "Maths/Vector.h"
#include "Messaging/Event.h"
#include "Records/Members.h"
#include "Scene/Component.h"

#include <optional>

class Button;
class ChessPromotionOptionVectaController;
class GridLayout;
class RectTransform;
class SpeechBubblePlacement;
class TextLabel;

class ChessPromotionPicker final : public Component, public ILateUpdate {
public:
    static constexpr int ExecutionOrder = 2000;  // after the camera has framed the board

    Event<std::string> PieceChosen;  // by its name on the wire, when the bubble is gone

    // Whether it can offer any of the options; else nothing is shown. An empty title leaves the last one.
    bool Show(const std::vector<std::string>& options, const std::string& title, const Vector3& worldPosition,
              ChessPieceColor color);
    void Hide();

    void LateUpdate() override;

protected:
    void OnCreated() override;
    void OnStarted() override { Hide(); }

private:
    int FillSlots(const std::vector<std::string>& options, ChessPieceColor color);
    void Place();
    // How far the corner's button reaches into the screen from above if the bubble lies over it, else 0.
    float CoveredHeight() const;
    // An option is as large as a square looks on the screen.
    void FitToBoard(const Vector3& worldPosition);
    Vector2 TargetOnScreen() const;
    Vector2 CanvasSize() const;
    void Choose(std::size_t slot);

    Ref<SpeechBubblePlacement> _placement;
    Ref<RectTransform> _room;          // in which the bubble is placed
    Ref<RectTransform> _cornerButton;  // which stays free
    Ref<TextLabel> _label;
    std::vector<Ref<Button>> _optionButtons;
    std::vector<Ref<ChessPromotionOptionVectaController>> _optionPieces;
    Ref<GridLayout> _optionGrid;
    std::vector<Ref<RectTransform>> _optionPanels;
    float _optionWidth = 0.8f;  // in squares, so that the pieces stand close together
    std::vector<std::string> _optionNames;
    std::optional<Vector3> _target;              // while it is open
    Vector2 _targetOnScreen{0}, _canvasSize{0};  // when it was placed

public:
    using Serialised =
        Members<ChessPromotionPicker, &ChessPromotionPicker::_placement, &ChessPromotionPicker::_room,
                &ChessPromotionPicker::_cornerButton, &ChessPromotionPicker::_label, &ChessPromotionPicker::_optionButtons,
                &ChessPromotionPicker::_optionPieces, &ChessPromotionPicker::_optionGrid, &ChessPromotionPicker::_optionPanels,
                &ChessPromotionPicker::_optionWidth>;
};
