/*
 * Declares the manager that owns the friendship scores' journal store. Scores come in through
 * ApplyServerPatch or from the player state, and go out as a signal with the whole list.
 */
#pragma once
#include "Friendship/FriendshipSignals.h"
#include "Friendship/IFriendshipManager.h"
#include "Injection/EntryPoints.h"
#include "Journal/JournalStore.h"
#include "Messaging/MessageChannel.h"

class IJournalManager;
class IKivoWorldTrackingCoordinator;
class INpcDisplayNames;
class IPlayerStateReader;
struct FriendshipState;
struct NpcRegistry;

// The template makes the journal key of a character from its name; the store is built with the
// same template.
struct FriendshipJournalKeys {
    static inline const auto Score = JournalKeyTemplate::Prefixed("$friendship");
};

// Only characters with a positive score have a key in the journal.
class FriendshipManager final : public IFriendshipManager, public IInitializable, public Living {
public:
    FriendshipManager(IJournalManager& journal, const NpcRegistry& registry, INpcDisplayNames& displayNames,
                      IPublisher<FriendshipListChangedSignal>& listChanged, IPlayerStateReader& playerState,
                      IKivoWorldTrackingCoordinator& tracking);

    void Initialize() override;
    void ApplyServerPatch(const FriendshipStatePatch& patch, const std::string& sourceQuestId) override;

private:
    // Takes the state as the full truth: stored scores that it doesn't name are removed.
    void ReplaceServerState(FriendshipState state);
    // Gives 0 for a key that isn't stored.
    int ReadScore(const std::string& key) const;
    // Stores a positive score, removes the key for zero, and logs and ignores a negative one.
    void WriteScore(const std::string& key, int score);
    void PublishSnapshot();

    JournalStore<float> _store{"friendship", FriendshipJournalKeys::Score};
    // The references are not owned, so what they refer to must outlive the manager.
    const NpcRegistry& _registry;
    INpcDisplayNames& _displayNames;
    IPublisher<FriendshipListChangedSignal>& _listChanged;
    IPlayerStateReader& _playerState;
    IKivoWorldTrackingCoordinator& _tracking;
};
