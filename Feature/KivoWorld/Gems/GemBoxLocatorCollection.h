#pragma once
#include "Gems/GemBoxLocator.h"
#include "Gems/GemSignals.h"
#include "Gems/IGemBoxPlacementManager.h"
#include "Locators/AbstractLocatorCollection.h"
#include "Messaging/MessageChannel.h"

// The spots of one place where gem boxes can lie. It has them filled whenever the list of boxes changes.
class GemBoxLocatorCollection final : public AbstractLocatorCollection<GemBoxLocator> {
public:
    void Construct(IGemBoxPlacementManager& placement, ISubscriber<GemBoxesChangedSignal>& gemBoxesChanged);
    SceneId GetSceneId() const { return _sceneId; }

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    SceneId _sceneId = SceneId::None;

    IGemBoxPlacementManager* _placement = nullptr;
    ISubscriber<GemBoxesChangedSignal>* _gemBoxesChanged = nullptr;

public:
    using Serialised = Members<GemBoxLocatorCollection, &GemBoxLocatorCollection::_sceneId>;
};
