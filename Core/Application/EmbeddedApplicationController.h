#pragma once
#include "Application/AbstractApplicationController.h"
#include "Assets/Asset.h"
#include "Bridge/BridgeMessage.h"
#include "Lifecycle/LifecyclePayload.h"
#include "Messaging/Subscription.h"

class ActivityIdentifierIndex;
class ApplicationLifecycleStack;
class AssetBundleCache;
class EngioBridge;
class EnvironmentService;
class IEmbeddedIdentityService;
class Scope;
struct ActivityIdentifier;

// Starts and ends activities on the host's word.
class EmbeddedApplicationController final : public AbstractApplicationController {
public:
    void Construct(Scope& scope, EngioBridge& bridge, EnvironmentService& environment, AssetBundleCache& assetBundleCache,
                   IEmbeddedIdentityService& identity, ApplicationLifecycleStack& lifecycleStack);

protected:
    Task<> Initialize() override;

private:
    // Nobody else would notice a type that is misspelt.
    void CheckType(const BridgeMessage::Generic& message) const;
    void OnLifecycleMessage(const BridgeMessage::Lifecycle& lifecycle);
    void StartActivity(const BridgeMessage::Lifecycle& lifecycle);
    // Whether the activity on screen has settled the matter, so that nothing is to be started.
    bool IsSettledByReentry(const std::string& activityId, const ActivityIdentifier& activity, const LifecyclePayload& payload);
    Task<> TransitionTo(std::shared_ptr<ActivityIdentifier> activity, LifecyclePayload payload);
    Task<> ExitActivity();

    Scope* _scope = nullptr;  // the parent of the activities' scopes
    EngioBridge* _communicationBridge = nullptr;
    EnvironmentService* _environmentService = nullptr;
    AssetBundleCache* _assetBundleCache = nullptr;
    IEmbeddedIdentityService* _identityService = nullptr;
    ApplicationLifecycleStack* _lifecycleStack = nullptr;
    Asset<ActivityIdentifierIndex> _activitiesIndex;
    Subscription _lifecycleSubscription;

public:
    using Serialised = Members<EmbeddedApplicationController, &EmbeddedApplicationController::_activitiesIndex>;
};
