#pragma once
#include "Identity/IdentityCredentialsStore.h"
#include "Identity/IdentityMetadataProvider.h"
#include "Injection/Scope.h"
#include "Journal/JournalEntryBank.h"
#include "Npc/NpcRegistry.h"
#include "Server/LocalBackend.h"
#include "ServiceMap/ServiceMappingRepo.h"
#include "Web/WebClient.h"

// As much of the world as a conversation needs, with a backend of its own and today's content.
class TalkWorld {
public:
    // The folders of the day count from the backend's data; without any it is the first day. Throws when the day has problems or
    // the learner can't enter the world.
    explicit TalkWorld(const std::vector<std::string>& folders);

    Scope& Services() { return *_scope; }

private:
    template <class Condition>
    void RunUntil(Condition condition);

    LocalBackend _backend;
    Loop _loop;
    WebClient _web{_loop};
    IdentityCredentialsStore _credentials;
    IdentityMetadataProvider _metadata;
    ServiceMappingRepo _serviceMap;
    NpcRegistry _characters;
    JournalEntryBank _journalBank;
    OwnedScope _scope = Scope::New();
};
