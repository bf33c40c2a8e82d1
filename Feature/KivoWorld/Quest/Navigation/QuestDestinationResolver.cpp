/*
 * Turns a quest key into the place where the player should go next. TryResolve looks the quest up
 * in a copy of the latest published list, GetNextStep picks the kind of step, and the matching
 * branch yields a point of interest, a shopkeeper or the quest giver. The giver also serves as the
 * fallback when a reading or a shop can't be placed. Competing shops are ranked by their distance
 * from the player, taken from the current scene or from where the camera looks.
 */
#include "Quest/Navigation/QuestDestinationResolver.h"

#include "Camera/ICameraController.h"
#include "Display/Camera.h"
#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Npc/NpcRegistry.h"
#include "Quest/Navigation/BuildingDoors.h"
#include "Records/TextCase.h"
#include "Scene/SceneObject.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Shop/IShopkeeperDirectory.h"
#include "Shop/ShopCatalog.h"
#include "UI/Markers/IPoiManager.h"

#include <algorithm>

namespace {

enum class NextStep { QuestGiver, Reading, BulletinBoard, Tv, Shop };

// A quest leads away from its giver only when it is Accepted and either in Gather or asked to show
// its information source again. An Accepted Relay quest in Gather gives Tv, for example, while the
// same quest in Acquired gives QuestGiver.
NextStep GetNextStep(const QuestEntry& quest, bool revisitInformationSource) {
    const bool goesOut =
        quest.Substate == QuestSubstate::Gather || (revisitInformationSource && HasInformationSource(quest.QuestType));
    if (quest.State != QuestState::Accepted || !goesOut) return NextStep::QuestGiver;
    switch (quest.QuestType) {
        case QuestType::Transactional:
            return NextStep::Shop;
        case QuestType::Read:
            return NextStep::Reading;
        case QuestType::Relay:
            return NextStep::Tv;
        case QuestType::Bulletin:
            return NextStep::BulletinBoard;
        default:
            return NextStep::QuestGiver;
    }
}

}  // namespace

QuestDestinationResolver::QuestDestinationResolver(const NpcRegistry& npcs, const IShopkeeperDirectory& shopkeepers,
                                                   const ShopCatalog& catalog, const ISceneCompositionManager& scenes,
                                                   const ICameraController& camera, const IPoiManager& pois,
                                                   ISubscriber<QuestListChangedSignal>& questListChanged)
    : _npcs(npcs), _shopkeepers(shopkeepers), _catalog(catalog), _scenes(scenes), _camera(camera), _pois(pois) {
    // Each signal replaces the whole copy, so a quest that has left the list no longer resolves.
    questListChanged.Subscribe(*this, [this](const QuestListChangedSignal& list) { _quests = list.Quests; });
}

std::optional<QuestDestination> QuestDestinationResolver::TryResolve(const std::string& questKey,
                                                                     bool revisitInformationSource) const {
    const auto quest = std::ranges::find(_quests, questKey, &QuestEntry::QuestKey);
    if (quest == _quests.end()) return {};
    auto giver = TryResolveNpc(quest->QuestGiver);
    switch (GetNextStep(*quest, revisitInformationSource)) {
        case NextStep::BulletinBoard:
            return QuestDestination::ForPoi(SceneId::Overworld, "overworld");
        case NextStep::Tv:
            return QuestDestination::ForPoi(SceneId::KivoMart, "kivomart");
        case NextStep::Reading:
            // The reading is placed in the giver's scene. Without a giver there is no scene to
            // name, and the fallback below is then empty too.
            if (giver && !quest->ReadingKey.empty()) return QuestDestination::ForPoi(giver->SceneId, quest->ReadingKey);
            break;
        case NextStep::Shop:
            if (auto shop = TryResolveShop(quest->ItemKeys)) return shop;
            KivoWorldLog.Warning("No shop with a shopkeeper today sells an item for " + questKey +
                                 "; sending the trip to its quest giver");
            break;
        case NextStep::QuestGiver:
            break;
    }
    return giver;
}

std::optional<QuestDestination> QuestDestinationResolver::TryResolveNpc(NpcKey npcKey) const {
    auto locator = _shopkeepers.TryGetShopkeeperLocatorKey(npcKey);
    // The shopkeeper directory has the first word on where a character is; the registry entry only
    // fills in when the directory gives no place.
    if (const auto* entry = _npcs.TryGetNpcEntry(npcKey); entry && !locator) locator = entry->LocatorKey;
    if (!locator) return {};
    return QuestDestination::ForNpc(locator->SceneId, npcKey);
}

// The nearest shopkeeper who sells one of the items.
std::optional<QuestDestination> QuestDestinationResolver::TryResolveShop(const std::vector<std::string>& itemKeys) const {
    std::optional<QuestDestination> nearest;
    for (const auto& [shop, stock] : _catalog.ItemsByShop()) {
        // One match between stock and wanted items is enough. An empty item list matches no shop.
        if (std::ranges::find_first_of(stock, itemKeys, EqualAnyCase) == stock.end()) continue;
        const auto found = _shopkeepers.TryGetShopkeeper(shop).and_then([this](NpcKey keeper) { return TryResolveNpc(keeper); });
        // The comparison is strict, so the earlier shop stays on a tie. The first shop found is
        // taken whatever its distance, even an unknown one.
        if (found && (!nearest || GetDistanceFromPlayer(found->SceneId) < GetDistanceFromPlayer(nearest->SceneId)))
            nearest = found;
    }
    return nearest;
}

// In the town the learner is where the camera looks.
float QuestDestinationResolver::GetDistanceFromPlayer(SceneId shopScene) const {
    // The largest float ranks a shop that can't be measured behind those that can, without ruling
    // it out.
    constexpr float unknown = std::numeric_limits<float>::max();
    if (_scenes.CurrentSceneId() == shopScene) return 0;
    const Camera* camera = _camera.RenderCamera();
    const auto door =
        GetBuildingDoorPoiId(shopScene).and_then([this](const auto& id) { return _pois.TryGetPoiMarkerPosition(id); });
    if (_scenes.CurrentSceneId() != SceneId::Overworld || !camera || !door) return unknown;
    const Ray gaze{camera->GetTransform().Position(), camera->GetTransform().Forward()};
    // A gaze that never meets the ground counts as 0 and is turned away below together with hits
    // at or behind the camera.
    const float toGround = gaze.DistanceToLevel(0).value_or(0);
    return toGround > 0 ? std::sqrt(PlanarDistanceSquaredTo(*door, gaze.At(toGround))) : unknown;
}
