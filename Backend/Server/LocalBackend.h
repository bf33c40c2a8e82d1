#pragma once
#include "Server/BackendMood.h"
#include "Server/BackendSettings.h"
#include "Server/Learners.h"
#include "Server/RouteTable.h"

#include <memory>

// Stands in for the app's backend on this machine: HTTP and the conversation socket on one port of the loopback address.
// Runs on threads of its own from construction to destruction.
class LocalBackend {
public:
    explicit LocalBackend(BackendSettings settings = {});
    ~LocalBackend();

    int Port() const;
    std::string HttpOrigin() const { return "http://127.0.0.1:" + std::to_string(Port()); }
    std::string SocketOrigin() const { return "ws://127.0.0.1:" + std::to_string(Port()); }

    Learners& GetLearners();
    // Add rows before the first call comes.
    RouteTable& Routes();
    // Makes these folders of the content, with all their quests, everybody's day: {"EveryDay", "Days/02-Letters"}.
    void ServeFolders(std::vector<std::string> folders);
    // Leaves all other quests out of the days.
    void ServeOnlyQuests(std::vector<std::string> questKeys);
    // Going offline also cuts the conversations that are open. The same over HTTP: PUT /backend/mood {"is":"Offline"}
    void SetMood(BackendMood mood);
    // Whether a conversation is open, and the backend has nothing to do but wait for the learner.
    bool IsListening() const;

private:
    class Server;
    std::unique_ptr<Server> _server;
};
