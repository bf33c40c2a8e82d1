#pragma once
#include "Messaging/Event.h"
#include "Quest/QuestToastSignals.h"
#include "UI/AbstractDocumentView.h"
#include "UI/Motion/UiTKTransition.h"

class ImageElement;
class LabelElement;
class Texture;

// A banner with a character's picture and one line. It opens, stays a moment and closes; a swipe to the right sends it away.
class QuestToastView final : public AbstractDocumentView {
public:
    Event<bool> ShowingChanged;  // false comes a little before the banner is gone
    Event<> Clicked;

    // Ends when the toast is gone, and as cancelled when it is cut short. Without an icon the last one stays.
    Task<> ShowToastAsync(std::string text, std::shared_ptr<const Texture> npcIcon, QuestToastState state, CancelToken token);
    void HideToastImmediately();
    // It is gone at once, but for a moment its place still takes touches: the second tap of a double tap hits nothing behind it.
    void DismissTapped();

    bool IsVisible() const { return _isVisible; }  // until it starts to hide
    bool IsShowing() const { return _isShowing; }
    bool AnimatedIn() const { return _animatedIn; }

protected:
    void Bind(Element& root) override;
    void OnEnabled() override;
    void OnDisabled() override { HideToastImmediately(); }

private:
    static constexpr float TapSlop = 16;
    static constexpr double DoubleTapSeconds = 0.4;

    struct Drag {
        int Pointer = 0;
        Vector2 Start{0};
        double LastTime = 0;
        float Speed = 0;  // to the right
    };

    void Fill(const std::string& text, std::shared_ptr<const Texture> npcIcon, QuestToastState state);
    Task<> RevealToastAsync(CancelToken token);
    Task<> WatchRevealAsync(CancelToken token);
    Task<> HoldAsync(CancelToken token);
    Task<> HideToastAsync(CancelToken token);
    Task<> SwipeOutAsync(CancelToken token);
    float HideSeconds() const { return std::max(_hideSize.EndSeconds(), _hideOpacity.EndSeconds()); }
    void SetShowing(bool isShowing);
    double RealTime() const;

    // QuestToastView.Input.cpp
    void OnPointerDown(const PointerDownEvent& event);
    void OnPointerMove(const PointerMoveEvent& event);
    void OnPointerUp(const PointerUpEvent& event);
    void OnCaptureLost();
    void EndDrag();
    void SnapBack();

    float _toastFadeDuration = 2.5f;  // how long it stays
    UiTKMotion _revealSize{0.25f, 0.25f}, _revealOpacity{0.25f}, _hideSize{0.25f}, _hideOpacity{0.25f, 0.25f};
    float _outroLeadSeconds = 0.3f;
    float _swipeDismissDistance = 80, _swipeDismissSpeed = 800;
    UiTKMotion _swipeOut{0.2f}, _swipeSnapBack{0.15f};

    std::shared_ptr<Element> _container, _banner;
    std::shared_ptr<ImageElement> _characterImage;
    std::shared_ptr<LabelElement> _text, _badgeText;
    UiTKTransition _transition{*this};
    Lifetime _presentation{*this};
    Vector2 _hiddenSize{0};
    std::optional<Drag> _drag;
    float _dragOffset = 0;
    bool _isVisible = false, _isShowing = false, _animatedIn = false, _swipeDismissed = false, _tapDismissed = false;

public:
    using Serialised = Members<QuestToastView, &QuestToastView::_toastFadeDuration, &QuestToastView::_revealSize,
                               &QuestToastView::_revealOpacity, &QuestToastView::_hideSize, &QuestToastView::_hideOpacity,
                               &QuestToastView::_outroLeadSeconds, &QuestToastView::_swipeDismissDistance,
                               &QuestToastView::_swipeDismissSpeed, &QuestToastView::_swipeOut, &QuestToastView::_swipeSnapBack>;
};
