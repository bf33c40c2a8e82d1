#pragma once
#include "Bridge/IHostApp.h"
#include "Tasks/Living.h"

#include <mutex>

class EngioBridge;

// Takes the host's messages from its threads to the main thread, in the order of the calls.
class AndroidEngioMessageReceiver final : public IEngioMessageReceiver {
public:
    explicit AndroidEngioMessageReceiver(EngioBridge& bridge);
    // The host may keep this object longer than the module lives.
    void Dispose();

    void OnLifecycleMessageReceived(std::string json) override;
    void OnTraitMessageReceived(std::string json) override;
    void OnGenericMessageReceived(std::string json) override;

private:
    template <class T>
    void Post(std::string json);

    std::mutex _lock;
    Loop* _loop;
    Ref<EngioBridge> _bridge;
};
