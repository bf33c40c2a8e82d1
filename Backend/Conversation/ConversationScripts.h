#pragma once
#include "Conversation/OrderPhrases.h"
#include "Conversation/ScriptedTalk.h"
#include "Narrel/NarrelGlossary.h"

#include <filesystem>
#include <memory>

// All that the characters can talk about aloud, and the translations of their words.
class ConversationScripts {
public:
    // Reads "Conversations" below the backend's data. Throws std::runtime_error, with the file, for a script that can't be
    // played.
    explicit ConversationScripts(const std::filesystem::path& data);

    // Decides who talks. Where there is a menu, a shopkeeper takes the order. Otherwise it is the script that was made for the
    // node, the resource, the character or the language, or else the first.
    std::unique_ptr<ITalk> Begin(const TalkTopic& topic) const;

    // Words without a translation are added to `unknown`.
    std::vector<NarrelHint> FindHints(const std::string& line, const TalkTopic& topic, std::vector<std::string>& unknown) const;

    const std::vector<ConversationScript>& All() const { return _scripts; }

private:
    void AddGlossary(const std::filesystem::path& file);

    std::vector<ConversationScript> _scripts;
    std::map<std::string, OrderPhrases> _orderPhrases;                // by language
    std::vector<std::pair<std::string, NarrelGlossary>> _glossaries;  // by the name of their file
};
