#pragma once
#include <vector>

struct QuestMetadata;
struct ShopMetadata;

// Makes quests and shops of the loaded dialogue projects, with what the backend says about them.
class IContentManager {
public:
    virtual ~IContentManager() = default;
    virtual void SetServerQuestMetadata(const std::vector<QuestMetadata>& quests) = 0;
    virtual void SetServerShopMetadata(const std::vector<ShopMetadata>& shops) = 0;
    virtual void ClearServerMetadata() = 0;
};
