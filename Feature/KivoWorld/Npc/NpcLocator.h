#pragma once
#include "Foundation/SceneId.h"
#include "Locators/AbstractLocator.h"
#include "Records/Members.h"

// Names a spot where a character can stand: {"key": "home_mirra", "sceneId": "Overworld"}.
struct NpcLocatorKey : AbstractLocatorKey {
    ::SceneId SceneId = ::SceneId::None;

    using Serialised = Extends<NpcLocatorKey, AbstractLocatorKey, &NpcLocatorKey::SceneId>;
};

// A spot for one character, who faces its way when spoken to.
class NpcLocator final : public AbstractLocator {
public:
    // Whoever stands at a spot that is farther than this from the navigation mesh doesn't roam.
    static constexpr float OnNavMeshThreshold = 0.5f;

    explicit NpcLocator(NpcLocatorKey key = {}) : _key(std::move(key)) {}

    std::string Key() const override { return _key.Key; }
    SceneId GetSceneId() const { return _key.SceneId; }

private:
    NpcLocatorKey _key;

public:
    using Serialised = Members<NpcLocator, &NpcLocator::_key>;
};
