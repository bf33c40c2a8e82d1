/*
 * Keeps the friendship scores of the backend in a journal store and publishes them as a list. A
 * loaded player state replaces all scores, while a patch changes only those it names; both go
 * through WriteScore. The store's change event then leads to PublishSnapshot, so the writing
 * methods don't publish anything themselves. Initialize must run before changes are heard.
 */
#include "Friendship/FriendshipManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Journal/IJournalManager.h"
#include "Maths/Numbers.h"
#include "Npc/NpcDisplayNames.h"
#include "Npc/NpcRegistry.h"
#include "PlayerState/ActionResponse.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

namespace {

std::string ScoreKeyOf(NpcKey npcKey) { return FriendshipJournalKeys::Score.For(NpcHelper::GetStringFromNpcKey(npcKey)); }

// An unknown name is logged and gives no key, so callers skip that entry and go on with the rest.
std::optional<std::string> ResolveScoreKey(const std::string& serverName) {
    if (const auto npcKey = NpcHelper::GetNpcKeyFromString(serverName); npcKey != NpcKey::None) return ScoreKeyOf(npcKey);
    KivoWorldLog.Error("Server returned unknown NPC key '" + serverName + "'");
    return {};
}

}  // namespace

FriendshipManager::FriendshipManager(IJournalManager& journal, const NpcRegistry& registry, INpcDisplayNames& displayNames,
                                     IPublisher<FriendshipListChangedSignal>& listChanged, IPlayerStateReader& playerState,
                                     IKivoWorldTrackingCoordinator& tracking)
    : _registry(registry),
      _displayNames(displayNames),
      _listChanged(listChanged),
      _playerState(playerState),
      _tracking(tracking) {
    // The journal gets the address of a member, so the store is registered here, before Initialize
    // listens to it.
    journal.RegisterStore(&_store);
}

void FriendshipManager::Initialize() {
    _store.OnChanged().Subscribe(*this, [this](const JournalChange&) { PublishSnapshot(); });
    _playerState.OnStatusChanged().Subscribe(*this, [this](const PlayerStateStatus& status) {
        const auto* snapshot = _playerState.Current();
        if (status.Phase == PlayerStatePhase::Loaded && snapshot && snapshot->Friendship)
            ReplaceServerState(*snapshot->Friendship);
    });
    // Until a player state is loaded, the scores that the journal already holds are announced.
    if (_playerState.Status().Phase != PlayerStatePhase::Loaded) PublishSnapshot();
}

void FriendshipManager::ReplaceServerState(FriendshipState state) {
    // No list at all leaves the scores alone, whereas an empty list removes every one.
    if (!state.Scores) return;
    // Starts with all stored scores and loses each one that the state names; what remains at the
    // end is no longer known to the backend and is removed.
    auto unnamed = _store.GetAll().Numbers;
    for (const auto& entry : *state.Scores) {
        const auto key = entry ? ResolveScoreKey(entry->NpcKey) : std::nullopt;
        if (!key) continue;
        // Done before the score is checked, so a negative score from the server leaves the old one
        // in place.
        unnamed.erase(*key);
        WriteScore(*key, entry->Score);
    }
    for (const auto& [key, score] : unnamed) _store.Remove(key);
}

void FriendshipManager::ApplyServerPatch(const FriendshipStatePatch& patch, const std::string& sourceQuestId) {
    for (const auto& [npcKey, score] : patch.Scores) {
        const auto key = ResolveScoreKey(npcKey);
        if (!key) continue;
        // The old score has to be read before it is overwritten. With 12 stored and 15 in the
        // patch the gain is 3, and the tracking gets 3 with the new total of 15. A loss is stored
        // but not tracked.
        const int gain = ToWhole(double(score) - ReadScore(*key));
        WriteScore(*key, score);
        if (gain > 0) _tracking.TrackProgression("friendship_points", npcKey, sourceQuestId, gain, score);
    }
}

int FriendshipManager::ReadScore(const std::string& key) const {
    float score = 0;
    return _store.TryGetValue(key, score) ? ToWhole(score) : 0;
}

void FriendshipManager::WriteScore(const std::string& key, int score) {
    if (score < 0)
        KivoWorldLog.Error("Server returned a negative friendship score for '" + key + "'");
    else if (score == 0)
        _store.Remove(key);
    else
        _store.SetValue(key, float(score));
}

void FriendshipManager::PublishSnapshot() {
    FriendshipListChangedSignal list;
    for (const auto& entry : _registry.NpcEntries) {
        // The None entry has no score to look up. The list follows the order of the registry.
        const int score = entry.NpcKey == NpcKey::None ? 0 : ReadScore(ScoreKeyOf(entry.NpcKey));
        if (score != 0) list.Entries.push_back({entry.NpcKey, _displayNames.GetDisplayName(entry.NpcKey), score});
    }
    _listChanged.Publish(list);
}
