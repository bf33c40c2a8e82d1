#include "Conversation/ConversationScripts.h"

#include "Records/Record.h"

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>
#include <stdexcept>

ConversationScripts::ConversationScripts(const std::filesystem::path& folder) {
    std::set<std::filesystem::path> files;  // in the order of their names
    for (const auto& entry : std::filesystem::directory_iterator(folder)) files.insert(entry.path());
    for (const auto& file : files) {
        std::stringstream text;
        text << std::ifstream(file).rdbuf();
        try {
            _scripts.push_back(ReadRecord<ConversationScript>(text.str()));
        } catch (const JsonError& error) { throw std::runtime_error(file.string() + ": " + error.what()); }
        if (_scripts.back().Turns.empty()) throw std::runtime_error(file.string() + ": the conversation has no turns");
    }
    if (_scripts.empty()) throw std::runtime_error(folder.string() + " holds no conversations");
}

const ConversationScript& ConversationScripts::Find(const std::string& resourceId, const std::string& character,
                                                    const std::string& language) const {
    const auto closeness = [&](const ConversationScript& script) {
        if (!script.ResourceId.empty()) return script.ResourceId == resourceId ? 8 : -8;
        if (!script.Character.empty() && script.Character != character) return -4;
        return (script.Language == language ? 4 : 0) + (script.Character.empty() ? 0 : 2);
    };
    return *std::ranges::max_element(_scripts, {}, closeness);
}
