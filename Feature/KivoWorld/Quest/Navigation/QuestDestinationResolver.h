/*
 * Declares the resolver that maps quest keys and characters to destinations. It answers from its
 * own copy of the quest list, kept current by a subscription made in the constructor, and asks its
 * other collaborators afresh on each query. Those are held by reference and must outlive it.
 */
#pragma once
#include "Messaging/MessageChannel.h"
#include "Quest/Navigation/IQuestDestinationResolver.h"
#include "Quest/QuestSignals.h"

class ICameraController;
class IPoiManager;
class ISceneCompositionManager;
class IShopkeeperDirectory;
class ShopCatalog;
struct NpcRegistry;

class QuestDestinationResolver final : public IQuestDestinationResolver, public Living {
public:
    QuestDestinationResolver(const NpcRegistry& npcs, const IShopkeeperDirectory& shopkeepers, const ShopCatalog& catalog,
                             const ISceneCompositionManager& scenes, const ICameraController& camera, const IPoiManager& pois,
                             ISubscriber<QuestListChangedSignal>& questListChanged);

    std::optional<QuestDestination> TryResolve(const std::string& questKey, bool revisitInformationSource) const override;
    std::optional<QuestDestination> TryResolveNpc(NpcKey npcKey) const override;

private:
    std::optional<QuestDestination> TryResolveShop(const std::vector<std::string>& itemKeys) const;
    /* Only good for ranking shops: 0 means the current scene and the largest float means unknown. */
    float GetDistanceFromPlayer(SceneId shopScene) const;

    const NpcRegistry& _npcs;
    const IShopkeeperDirectory& _shopkeepers;
    const ShopCatalog& _catalog;
    const ISceneCompositionManager& _scenes;
    const ICameraController& _camera;
    const IPoiManager& _pois;
    /* Empty until the first signal arrives, and until then TryResolve finds nothing. */
    std::vector<QuestEntry> _quests;
};
