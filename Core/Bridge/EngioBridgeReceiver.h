#pragma once
#include "Scene/Component.h"

class EngioBridge;

// The host's other way in: scene messages to the object of this name, with the methods "Lifecycle", "Traits" and "Message".
class EngioBridgeReceiver final : public Component {
public:
    explicit EngioBridgeReceiver(EngioBridge& bridge) : _bridge(bridge) {}

protected:
    void OnSceneMessage(std::string_view method, const std::string& json) override;

private:
    Ref<EngioBridge> _bridge;
};
