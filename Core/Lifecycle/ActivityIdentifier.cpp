#include "Lifecycle/ActivityIdentifier.h"

#include "Assets/RecordAsset.h"
#include "Logging/Log.h"

#include <algorithm>
#include <filesystem>

namespace {

std::string ToLower(std::string text) {
    std::ranges::transform(text, text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; });
    return text;
}

}  // namespace

std::shared_ptr<ActivityIdentifier> ActivityIdentifier::Load(Assets& assets, const std::string& path) {
    auto identifier = LoadRecord<ActivityIdentifier>(assets, path);
    identifier->Name = std::filesystem::path(path).stem();
    return identifier;
}

std::shared_ptr<ActivityIdentifier> ActivityIdentifierIndex::FindActivityById(const std::string& id) {
    if (id.empty()) return nullptr;
    if (_activityMap.empty()) BuildMap();
    const std::string name = ToLower(id);
    auto found = Find(name);
    return found || name.ends_with("activity") ? found : Find(name + "activity");
}

std::shared_ptr<ActivityIdentifier> ActivityIdentifierIndex::Find(const std::string& lowerCaseName) const {
    const auto found = _activityMap.find(lowerCaseName);
    return found == _activityMap.end() ? nullptr : found->second;
}

void ActivityIdentifierIndex::BuildMap() {
    for (const auto& activity : Activities)
        if (activity && !_activityMap.try_emplace(ToLower(activity->Name), activity.Share()).second)
            Log::Lifecycle().Error("There are two activities " + activity->Name + ", the first one counts");
}
