#pragma once
#include "Bridge/BridgeMessage.h"
#include "Lifecycle/ActivityMessageFilter.h"
#include "Tasks/Task.h"

class Engine;
class EngioModule;
class Input;
class Sight;

// What the host app knows of the device.
struct DeviceState {
    bool IsDark = false;
    std::string NetworkStatus = "online";
};

// A line into which the learner types. Without a caption there is none.
struct HostTextLine {
    std::string Caption, Text;
};

// The activity hears of it at the start of the next frame.
void SendToModule(EngioModule& module, const BridgeMessage::Any& message);

template <class Type, class Payload>
void SendToModule(EngioModule& module, Type type, const Payload& payload) {
    SendToModule(module, BridgeMessage::Generic{ToGenericMessageType(type), ToJson(payload, Dialect::Bridge)});
}

// One activity's own part of the host app. It lives from a start until another start after the activity's end.
class ActivityHost : public Living {
public:
    explicit ActivityHost(EngioModule& module) : _module(module) {}
    virtual ~ActivityHost() = default;

    // The payload of a start message, from what the user has given; that may be absent.
    virtual Json LaunchPayload(Json given, const DeviceState&) { return given; }
    virtual void OnEntered() {}
    virtual void OnWillExit() {}
    virtual void OnNetworkChanged(const DeviceState&) {}
    virtual void OnKeys(const Input&) {}  // once a frame

    // For what is no activity of the module, but a scene of the desktop host.
    virtual void ShowOwnScene(Engine&, std::function<void()> /*onShown*/) {}
    virtual void HideOwnScene() {}

    // Both give the reply to a command of the activity.
    virtual std::string OnMessageSync(const std::string& /*json*/) { return {}; }
    virtual Task<std::string> OnMessageAsync(std::string /*json*/) { co_return std::string(); }

    // A line that the host shows over the activity.
    virtual std::string Status() const { return {}; }
    virtual HostTextLine TextLine() const { return {}; }
    // Adds what can be touched but is no object of its own.
    virtual void See(Engine&, Sight&) const {}

    // The microphone, for scripts. Only a recording hears.
    virtual bool IsRecording() const { return false; }
    virtual void Hear(const std::string& /*words*/) {}
    virtual bool IsHearing() const { return false; }  // the words haven't all been said yet
    // Lets the next recordings go wrong in that way. False for a word that it doesn't know.
    virtual bool SetMicrophone(const std::string& /*trouble*/) { return false; }

protected:
    template <class Type, class Payload>
    void Send(Type type, const Payload& payload) {
        SendToModule(_module, type, payload);
    }
    EngioModule& Module() const { return _module; }

private:
    EngioModule& _module;
};
