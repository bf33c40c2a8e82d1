/*
 * Puts characters' bodies at the spots of a place and takes them away again. Reconciling a
 * collection first removes occupants who may no longer be shown, then spawns the characters whose
 * chosen spot is in it. A spawn loads the body's template, takes a body from the pool, puts it
 * under the spot and announces it. _pending holds the spot that a character is loading for and
 * _spawned the body that stands, and together they keep a character from being spawned twice.
 */
#include "Npc/Placement/NpcManager.h"

#include "Assets/AssetLoader.h"
#include "Foundation/KivoWorldLog.h"
#include "Loop/Waits.h"
#include "Npc/INpcUnlocks.h"
#include "Npc/NpcController.h"
#include "Npc/Placement/NpcLocatorCollection.h"
#include "Onboarding/IOnboardingCast.h"
#include "Pooling/IPrefabPool.h"
#include "Records/EnumNames.h"
#include "Shop/IShopkeeperDirectory.h"
#include "Tasks/Quietly.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Returns false so that a caller can log and give up in one statement.
bool FailSpawn(NpcKey npcKey, std::string_view reason) {
    KivoWorldLog.Error(fmt::format("Failed to spawn NPC {} {}", EnumName(npcKey), reason));
    return false;
}

}  // namespace

NpcManager::NpcManager(Scope& scope, const NpcRegistry& registry, IPrefabPool& pool, const INpcUnlocks& unlocks,
                       const IShopkeeperDirectory& shopkeepers, const IOnboardingLocatorDirectory& onboardingLocators,
                       const IOnboardingNpcFilter& onboardingFilter, IPublisher<NpcSpawnSignal>& spawnPublisher,
                       AssetLoader& loader, const Clocks& clocks)
    : _scope(scope),
      _registry(registry),
      _pool(pool),
      _unlocks(unlocks),
      _shopkeepers(shopkeepers),
      _onboardingLocators(onboardingLocators),
      _onboardingFilter(onboardingFilter),
      _spawnPublisher(spawnPublisher),
      _loader(loader),
      _clocks(clocks) {}

// Goes by the shop counter or the home, not by an onboarding spot. Characters in _bodies are
// skipped, as their load has already been started.
void NpcManager::PreloadForScene(SceneId sceneId) {
    for (const auto& entry : _registry.NpcEntries) {
        const auto spot = GetSpawnLocatorKey(entry);
        if (spot && spot->SceneId == sceneId && MayBeShown(entry.NpcKey) && !_bodies.contains(entry.NpcKey))
            LoadPrefabAsync(entry).Forget();
    }
}

void NpcManager::ReconcileNpcsForLocators(NpcLocatorCollection& locatorCollection) {
    const auto& locators = locatorCollection.Locators();
    // Comes before the spawns, so that a spot freed here is no longer occupied when they reach
    // PlaceNpc.
    for (const auto& [key, locator] : locators)
        if (const auto occupant = OccupantOf(key); occupant && !MayBeShown(*occupant)) UnregisterNpc(*occupant);

    for (const auto& entry : _registry.NpcEntries) {
        // Suppression only holds back a new spawn. A character who already stands isn't removed
        // for it.
        if (!MayBeShown(entry.NpcKey) || _homeSpawnSuppressed.contains(entry.NpcKey)) continue;
        if (const auto* locator = locators.Find(ChooseLocatorKey(entry)); locator && *locator)
            SpawnNpcAtLocatorAsync(entry.NpcKey, *locator).Forget();
    }
}

Task<> NpcManager::WaitForPendingSpawnsAsync(SceneId sceneId, float maxWaitSeconds, CancelToken token) {
    // Gives up without an error when the time is over: called at 100 with a wait of 5, it ends at
    // about 105 even if bodies are still loading.
    const double deadline = _clocks.Real() + maxWaitSeconds;
    while (HasPendingSpawns(sceneId) && _clocks.Real() < deadline) co_await NextFrame(token);
}

void NpcManager::UnregisterNpcsForLocators(NpcLocatorCollection& locatorCollection) {
    for (const auto& [key, locator] : locatorCollection.Locators())
        if (const auto occupant = OccupantOf(key)) UnregisterNpc(*occupant);
}

NpcController* NpcManager::TryGetNpcControllerForKey(NpcKey npcKey) const {
    const auto found = _spawned.find(npcKey);
    // An entry can outlast its body. The controller then no longer locks and the result is null.
    return found == _spawned.end() ? nullptr : found->second.Controller.Lock().get();
}

std::optional<NpcPlacement> NpcManager::TryGetNpcPlacement(NpcKey npcKey) const {
    const auto* controller = TryGetNpcControllerForKey(npcKey);
    if (!controller) return std::nullopt;
    return NpcPlacement{_spawned.at(npcKey).SceneId, controller->GetTransform().Position()};
}

Task<bool> NpcManager::SpawnNpcAtLocatorAsync(NpcKey npcKey, Ref<NpcLocator> locator) {
    if (!locator) co_return FailSpawn(npcKey, "at a null locator");
    if (locator->Key().empty()) co_return FailSpawn(npcKey, "at an unnamed locator");
    // A spawn whose spot has gone doesn't count: the learner may be back before the body has loaded.
    if (_spawned.contains(npcKey) || _pending[npcKey]) co_return false;

    // GetNpcEntry throws for a character without a row. As this comes before the assignment below,
    // no pending spot is left behind.
    const auto load = LoadPrefabAsync(_registry.GetNpcEntry(npcKey));
    _pending[npcKey] = locator;
    const auto body = co_await Quietly(load);
    // The spot may go away during the load. Its entry is then left alone, because a later spawn
    // may have put a new spot there, and erasing it would lose that one.
    if (!locator) co_return false;
    _pending.erase(npcKey);
    // The first test is for a load that gave no result, the second for the empty template that
    // LoadPrefabAsync returns after logging a failure.
    if (!body || !*body) co_return false;
    co_return PlaceNpc(npcKey, *locator, *body);
}

bool NpcManager::IsLocatorOccupied(const std::string& locatorKey) const {
    // A spot also counts as occupied while the body meant for it is loading, unless the spot
    // itself has gone.
    return OccupantOf(locatorKey) || std::ranges::any_of(_pending, [&](const auto& pending) {
               return pending.second && pending.second->Key() == locatorKey;
           });
}

void NpcManager::ReleaseQuestIndicator(NpcKey npcKey) {
    // Listeners hear of a release only if the indicator was suppressed, so a second call raises
    // nothing.
    if (_questIndicatorSuppressed.erase(npcKey) > 0) _questIndicatorReleased.Raise(npcKey);
}

bool NpcManager::IsAllowedToSpawn(NpcKey npcKey) const { return _onboardingFilter.IsAllowedToSpawn(npcKey); }
bool NpcManager::MayBeShown(NpcKey npcKey) const { return _unlocks.IsUnlocked(npcKey) && IsAllowedToSpawn(npcKey); }

// The counter of the shop that the character serves, or else its home.
std::optional<NpcLocatorKey> NpcManager::GetSpawnLocatorKey(const NpcEntry& entry) const {
    const auto counter = _shopkeepers.TryGetShopkeeperLocatorKey(entry.NpcKey);
    return counter ? counter : entry.LocatorKey;
}

// Empty for a character who stands nowhere.
std::string NpcManager::ChooseLocatorKey(const NpcEntry& entry) const {
    // An onboarding spot wins over the shop counter, and the counter over the home.
    if (const auto key = _onboardingLocators.TryGetLocatorKey(entry.NpcKey)) return *key;
    return GetSpawnLocatorKey(entry).value_or(NpcLocatorKey()).Key;
}

std::optional<NpcKey> NpcManager::OccupantOf(const std::string& locatorKey) const {
    for (const auto& [npcKey, spawned] : _spawned)
        if (spawned.LocatorKey == locatorKey) return npcKey;
    return std::nullopt;
}

bool NpcManager::HasPendingSpawns(SceneId sceneId) const {
    return std::ranges::any_of(_pending,
                               [&](const auto& pending) { return pending.second && pending.second->GetSceneId() == sceneId; });
}

// A failure is logged and gives no template. The next request then tries again.
Task<Asset<Template>> NpcManager::LoadPrefabAsync(NpcEntry entry) {
    const NpcKey npcKey = entry.NpcKey;
    // Refers to the coroutine's own copy of the entry, so it stays valid across the co_await.
    const auto& reference = entry.BodyTemplate;
    if (!reference.IsKeyValid()) {
        KivoWorldLog.Error(fmt::format("No prefab reference assigned for NPC ({})", EnumName(npcKey)));
        co_return Asset<Template>();
    }

    // The task itself is stored, so a preload and a later spawn share one load. It is tied to the
    // end of the manager and not to either caller.
    if (!_bodies.contains(npcKey)) _bodies.emplace(npcKey, _loader.Load(reference, Ended()));
    const auto load = _bodies.at(npcKey);
    // Cancellation is passed on without a log entry, and unlike a failure it leaves the task in
    // _bodies.
    try {
        co_return Asset<Template>(co_await load, reference.RuntimeKey());
    } catch (const Cancelled&) { throw; } catch (const std::exception& failure) {
        _bodies.erase(npcKey);
        KivoWorldLog.Error(fmt::format("Failed to load prefab for NPC ({}): {}", EnumName(npcKey), failure.what()));
    }
    co_return Asset<Template>();
}

bool NpcManager::PlaceNpc(NpcKey npcKey, NpcLocator& locator, const Asset<Template>& body) {
    // Asked again because the answer may have changed during the load. The unlock isn't checked
    // here, so a direct call of SpawnNpcAtLocatorAsync can place a character who is still locked.
    if (!IsAllowedToSpawn(npcKey)) return false;
    // Two characters may be loading for the same spot. The one whose body is placed first keeps
    // it.
    if (const auto occupant = OccupantOf(locator.Key()))
        return FailSpawn(
            npcKey, fmt::format("at locator {} because it is already occupied by NPC {}", locator.Key(), EnumName(*occupant)));

    auto& instance = _pool.Get(body, locator.Position(), locator.Rotation(), [this](SceneObject& made) { made.Inject(_scope); });
    auto* controller = instance.Find<NpcController>();
    if (!controller) {
        // Without this the body would stay out of the pool, with no entry in _spawned to release
        // it by.
        _pool.Release(&instance);
        return FailSpawn(npcKey, "because its prefab has no NpcController component");
    }

    // The order matters: Initialize reads the parent, and the entry must be in _spawned before the
    // signal so that listeners can find the controller.
    instance.SetParent(&locator.Object());
    controller->Initialize(npcKey);
    _spawned[npcKey] = {*controller, locator.Key(), locator.GetSceneId()};
    _spawnPublisher.Publish({npcKey});
    return true;
}

void NpcManager::UnregisterNpc(NpcKey npcKey) {
    // Takes the entry out before the release, so the character can't be looked up while its body
    // returns to the pool.
    const auto spawned = _spawned.extract(npcKey);
    if (!spawned)
        return KivoWorldLog.Error(
            fmt::format("Failed to unregister NPC {} because it is not currently spawned", EnumName(npcKey)));
    // If the body is already gone there is nothing to release, and removing the entry was enough.
    if (const auto controller = spawned.mapped().Controller.Lock()) _pool.Release(&controller->Object());
}
