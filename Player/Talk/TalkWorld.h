#pragma once
#include "Runtime/Engine.h"
#include "Server/LocalBackend.h"

// The world without its places, with a backend of its own and today's content.
class TalkWorld {
public:
    // The folders of the day count from the backend's data; without any it is the first day. Throws when the day has problems or
    // the learner can't enter the world.
    explicit TalkWorld(const std::vector<std::string>& folders);

    Scope& Services() { return *_world; }
    // Lets the quests' actions be answered. No frames run during a conversation, so its quest's state moves only after it.
    void WaitForBackend();

private:
    void RunUntil(const std::function<bool()>& condition);

    LocalBackend _backend;
    Ref<Scope> _world;
    Engine _engine{FindAssetFolder()};
};
