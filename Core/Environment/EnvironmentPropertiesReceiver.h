#pragma once
#include "Scene/Component.h"

#include <vector>

// Lets the host hand over a whole command line in one text, as the scene message "SetCommandLineArgs".
class EnvironmentPropertiesReceiver final : public Component {
public:
    const std::vector<std::string>& Arguments() const { return _arguments; }

protected:
    void OnSceneMessage(std::string_view method, const std::string& text) override;

private:
    std::vector<std::string> _arguments;
};
