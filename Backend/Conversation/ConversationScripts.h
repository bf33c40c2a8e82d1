#pragma once
#include "Conversation/OrderPhrases.h"
#include "Conversation/ScriptedTalk.h"
#include "World/AuthoredFiles.h"

#include <memory>

// All that the characters can talk about aloud, and the translations of their words.
class ConversationScripts {
public:
    // Reads "Conversations" below the backend's data.
    explicit ConversationScripts(const std::filesystem::path& data);

    // "file:line: what is wrong". A script with problems is there all the same, without what couldn't be read.
    const std::vector<std::string>& Problems() const { return _files.Problems; }

    // Decides who talks. Where there is a menu, a shopkeeper takes the order. Otherwise it is the script that was made for the
    // node, the resource, the character or the language, or else the first. Throws std::runtime_error if there is none at all.
    std::unique_ptr<ITalk> Begin(const TalkTopic& topic) const;

    // Words without a translation are added to `unknown`.
    std::vector<NarrelHint> FindHints(const std::string& line, const TalkTopic& topic, std::vector<std::string>& unknown) const;

    const std::vector<AuthoredFile<ConversationScript>>& All() const { return _scripts; }
    const AuthoredFile<ConversationScript>* FindFor(const std::string& node) const;
    const AuthoredFile<OrderPhrases>* FindOrders(const std::string& language) const;

private:
    void Check(const AuthoredFile<ConversationScript>& file);
    void Check(const AuthoredFile<OrderPhrases>& file);
    void CheckWords(const std::string& place, const std::vector<std::string>& lines, const TalkTopic& topic);

    AuthoredFiles _files;
    std::vector<AuthoredFile<ConversationScript>> _scripts;
    std::map<std::string, AuthoredFile<OrderPhrases>> _orderPhrases;  // by language
    std::vector<std::pair<std::string, NarrelGlossary>> _glossaries;  // by the name of their file
};
