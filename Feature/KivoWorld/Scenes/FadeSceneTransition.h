#pragma once
#include "Scene/Component.h"
#include "Scenes/ISceneTransition.h"

class Element;

// Fades the screen to black and back, and takes the touches while nothing can be seen. Its object has a document with an element
// "fade-overlay", and a camera that keeps the screen black while no scene has one.
class FadeSceneTransition final : public Component, public ISceneTransition {
public:
    void CoverImmediately() override;
    Task<> TransitionOutAsync(CancelToken token) override;
    Task<> TransitionInAsync(CancelToken token) override;
    void ResetTransition() override;

protected:
    void OnCreated() override;

private:
    Task<> FadeAsync(float from, float to, CancelToken token);
    void SetOpacity(float opacity);
    void EnableBackgroundCamera(bool enabled);

    float _duration = 0.4f;
    std::shared_ptr<Element> _overlay;

public:
    using Serialised = Members<FadeSceneTransition, &FadeSceneTransition::_duration>;
};
