#pragma once
#include "Assets/Asset.h"

#include <map>

// One known activity. The name of its file is the id that the host starts it by.
struct ActivityIdentifier {
    static std::shared_ptr<ActivityIdentifier> Load(Assets& assets, const std::string& path);

    std::string Name;
    std::string ActivityScene;
};

// All activities that the host can start.
class ActivityIdentifierIndex {
public:
    std::vector<Asset<ActivityIdentifier>> Activities;

    // In any letter case, and without a final "Activity" too.
    std::shared_ptr<ActivityIdentifier> FindActivityById(const std::string& id);

private:
    std::shared_ptr<ActivityIdentifier> Find(const std::string& lowerCaseName) const;
    void BuildMap();

    std::map<std::string, std::shared_ptr<ActivityIdentifier>> _activityMap;

public:
    using Serialised = Members<ActivityIdentifierIndex, &ActivityIdentifierIndex::Activities>;
};
