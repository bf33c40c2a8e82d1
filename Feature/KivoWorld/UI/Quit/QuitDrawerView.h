#pragma once
#include "Tweens/Tween.h"
#include "UI/AbstractDocumentView.h"
#include "UI/Quit/QuitKivoVectaView.h"

// The sheet that slides up to ask whether the learner really wants to leave with tasks still open.
class QuitDrawerView final : public AbstractDocumentView {
public:
    Event<> KivoRequested;
    Event<> Hidden;
    Event<> LeaveRequested;  // after Hidden

    // From Show until it is fully hidden.
    bool IsOpen() const { return _isOpen; }
    void Show();
    // Only the first dismissal counts.
    void Hide() { Dismiss(false); }
    void RequestLeave() { Dismiss(true); }
    void HideImmediately();

    // The widget rides on the sheet, over its placeholder.
    void SetKivo(Ref<QuitKivoVectaView> kivo);

protected:
    void Bind(Element& root) override;
    void OnDisabled() override { HideImmediately(); }

private:
    void SlideIn();
    void Dismiss(bool leaves);
    void StopMoving();
    void Move(float offset, double seconds, Easing easing, float backdropAlpha);
    void SetOffset(float offset);
    void SetBackdropAlpha(float alpha);
    void UpdateKivoBounds();

    std::shared_ptr<Element> _overlay, _drawer, _keepLearning, _kivoPlaceholder;
    std::shared_ptr<ScheduledItem> _opening;
    Tween _transition;
    Ref<QuitKivoVectaView> _kivo;
    bool _isOpen = false, _acceptsInput = false;
    float _offset = 0;  // downwards; the sheet's height closes it
    float _backdropAlpha = 0;
};
