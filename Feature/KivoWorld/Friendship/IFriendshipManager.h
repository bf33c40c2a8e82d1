#pragma once
#include <string>

struct FriendshipStatePatch;

// Mirrors the backend's friendship scores in the journal, and announces them as a FriendshipListChangedSignal.
class IFriendshipManager {
public:
    virtual ~IFriendshipManager() = default;
    // Characters that the patch doesn't name keep their scores. The quest is the one whose action was answered.
    virtual void ApplyServerPatch(const FriendshipStatePatch& patch, const std::string& sourceQuestId) = 0;
};
