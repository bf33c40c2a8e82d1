#pragma once
#include "Scene/SceneObject.h"

// Makes its object known under a name in the whole process, so that paths and trackers of other scenes can find it.
class FlowTransformProxy final : public Component {
public:
    // Of several with one name, the one that was registered last.
    static FlowTransformProxy* GetProxy(const std::string& identifier);
    static Ref<SceneObject> GetTransform(const std::string& identifier);
    static std::vector<Ref<FlowTransformProxy>> GetAllProxies(const std::string& identifier);
    using Component::GetTransform;

    const std::string& Identifier() const { return _identifier; }
    void Set(std::string identifier);
    void UpdateProxy();     // registers it
    void TryUpdateProxy();  // unless that is left to code
    void Clear();

protected:
    void OnEnabled() override { TryUpdateProxy(); }
    void OnDisabled() override { Clear(); }

private:
    std::string _identifier;
    bool _autoUpdateProxy = true;

public:
    using Serialised = Members<FlowTransformProxy, &FlowTransformProxy::_identifier, &FlowTransformProxy::_autoUpdateProxy>;
};
