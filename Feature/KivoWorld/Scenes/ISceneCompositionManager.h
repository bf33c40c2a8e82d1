#pragma once
#include "Assets/Asset.h"
#include "Foundation/SceneId.h"
#include "Messaging/BoundMethod.h"
#include "Scene/Template.h"
#include "Tasks/Task.h"

class Scene;

// Work that is done while the screen is still covered: BeforeRevealStep::Of<&Presenter::PrepareAsync>(*this).
using BeforeRevealStep = BoundMethod<Task<>(SceneId, CancelToken)>;

// Shows one place of the world at a time. A change that is asked for during another one is dropped.
// The transition is a template with an ISceneTransition, and may be empty.
class ISceneCompositionManager {
public:
    virtual ~ISceneCompositionManager() = default;

    // During a change it is still the previous one.
    virtual std::optional<SceneId> CurrentSceneId() const = 0;
    virtual bool IsTransitioning() const = 0;
    // The scene that stays loaded, and that holds the transitions.
    virtual void SetPersistentScene(Scene& scene) = 0;

    Task<> LoadAsync(SceneId sceneId, Asset<Template> transition, CancelToken token) {
        return LoadAsync(sceneId, std::move(transition), true, std::move(token));
    }
    virtual Task<> LoadAsync(SceneId sceneId, Asset<Template> transition, bool recordHistory, CancelToken token) = 0;
    // False when there is no place to go back to.
    virtual Task<bool> NavigateBackAsync(Asset<Template> transition, CancelToken token) = 0;
    virtual Task<> UnloadAllAsync() = 0;
    virtual void DestroyTransitions() = 0;

    // Steps run in their order, in changes that have a transition. Each is waited for no longer than four seconds.
    virtual void AddBeforeRevealStep(BeforeRevealStep step) = 0;
    virtual void RemoveBeforeRevealStep(const BeforeRevealStep& step) = 0;
};
