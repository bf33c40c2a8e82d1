// Shows an artboard in its object's rectangle, on the panel above it.
#pragma once
#include "Canvas/RectTransform.h"
#include "Widgets/VectaArtboard.h"

enum class VectaStatus { Uninitialized, Loading, Loaded, Error };
enum class VectaHitTest { None, Translucent, Opaque };  // where a press hits: nowhere, on what is drawn, everywhere
enum class VectaFit { Contain, Fill };

class VectaWidget final : public Component {
public:
    Event<> StatusChanged;  // may tell of the same status again
    Event<std::string> EventReported;

    VectaStatus Status() const { return _status; }
    const std::string& Asset() const { return _asset; }
    const std::string& ArtboardName() const { return _artboardName; }
    const std::string& StateMachineName() const { return _stateMachineName; }

    // The artboard is there in the next frame; until then the status is Loading.
    void Load(std::string asset, std::string artboardName = "", std::string stateMachineName = "");

    // None until it is loaded.
    const std::shared_ptr<VectaArtboard>& Artboard() const { return _artboard; }
    VectaProperties* StateMachine() const { return _artboard ? &_artboard->Inputs() : nullptr; }
    std::shared_ptr<VectaProperties> ViewModelInstance() const { return _artboard ? _artboard->ViewModelInstance() : nullptr; }

    VectaHitTest HitTestBehaviour() const { return _hitTestBehaviour; }
    void SetHitTestBehaviour(VectaHitTest behaviour) { _hitTestBehaviour = behaviour; }
    // A point of the rectangle, from (0, 0) at its lower left to (1, 1).
    bool HitTest(Vector2 normalizedPoint) const;
    bool IsHit(Vector2 screenPoint, const View& view) const;

    // Where the artboard lies in the rectangle, and a point of it in the artboard's own units.
    Rect ArtboardRect() const;
    Vector2 ToArtboard(Vector2 point) const;

    void Advance(float seconds);

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void SetStatus(VectaStatus status);

    std::string _asset, _artboardName, _stateMachineName;
    VectaHitTest _hitTestBehaviour = VectaHitTest::Translucent;
    VectaFit _fit = VectaFit::Contain;

    VectaStatus _status = VectaStatus::Uninitialized;
    std::shared_ptr<VectaArtboard> _artboard;

public:
    using Serialised = Members<VectaWidget, &VectaWidget::_asset, &VectaWidget::_artboardName, &VectaWidget::_stateMachineName,
                               &VectaWidget::_hitTestBehaviour, &VectaWidget::_fit>;
};
