/*
 * Turns the host's lifecycle messages into activities on the lifecycle stack. Construct supplies
 * the services and must come before Initialize, which prepares the asset cache, listens to the
 * bridge and then asks the host for its config. A start passes through the lookup and the re-entry
 * check to TransitionTo, and an end leads to ExitActivity. Both finish as tasks that the message
 * handler doesn't wait for.
 */
#include "Application/EmbeddedApplicationController.h"

#include "Assets/AssetLoader.h"
#include "Bridge/EngioBridge.h"
#include "Environment/AssetBundleCache.h"
#include "Environment/EnvironmentService.h"
#include "Identity/IEmbeddedIdentityService.h"
#include "Injection/Scope.h"
#include "Lifecycle/ActivityHandle.h"
#include "Lifecycle/ActivityIdentifier.h"
#include "Lifecycle/ActivityMessageTypes.h"
#include "Lifecycle/LifecycleStack.h"
#include "Logging/Log.h"
#include "Logging/WarnOnce.h"
#include "Records/EnumNames.h"

#include <algorithm>

#include <fmt/format.h>

void EmbeddedApplicationController::Construct(Scope& scope, EngioBridge& bridge, EnvironmentService& environment,
                                              AssetBundleCache& assetBundleCache, IEmbeddedIdentityService& identity,
                                              ApplicationLifecycleStack& lifecycleStack) {
    _scope = &scope;
    _communicationBridge = &bridge;
    _environmentService = &environment;
    _assetBundleCache = &assetBundleCache;
    _identityService = &identity;
    _lifecycleStack = &lifecycleStack;
}

Task<> EmbeddedApplicationController::Initialize() {
    co_await AbstractApplicationController::Initialize();
    // Comes before the loader's function below takes its copy of the cache, so that the copy is of
    // an initialised one. The directory is from the config as it stands before the host has
    // answered.
    _assetBundleCache->Initialize(_environmentService->Config().AssetCacheDirectory);
    if (auto* loader = _scope->Find<AssetLoader>())
        loader->TransformLocation = [cache = *_assetBundleCache](const auto& location) {
            return cache.ResolveBundleSource(location);
        };
    // Both subscriptions are made before the host is asked, so messages that arrive while its
    // answer is awaited already have a listener.
    _lifecycleSubscription = _communicationBridge->OnLifecycle.Subscribe(
        *this, [this](const BridgeMessage::Lifecycle& lifecycle) { OnLifecycleMessage(lifecycle); });
    _communicationBridge->OnActivity.Subscribe(*this, [this](const BridgeMessage::Generic& message) { CheckType(message); });
    _environmentService->SetConfig(co_await _communicationBridge->Native().Initialize());
}

void EmbeddedApplicationController::CheckType(const BridgeMessage::Generic& message) const {
    // What stands before the first dot names the activity: "ChessMessage.Move" is for one called
    // "Chess". A type without a dot is compared whole.
    const auto isFor = [enumName = message.Type.substr(0, message.Type.find('.'))](const Asset<ActivityIdentifier>& activity) {
        return activity && activity->Name + "Message" == enumName;
    };
    // Without an index there are no names to compare, so only the check of the type itself can
    // lead to a warning.
    const bool isKnown = !_activitiesIndex || std::ranges::any_of(_activitiesIndex->Activities, isFor);
    if (!isKnown || ActivityMessageTypes::IsUnknown(message.Type))
        WarnOnce(Log::CommunicationBridge(), "No activity takes the host's message " + message.Type);
}

void EmbeddedApplicationController::OnLifecycleMessage(const BridgeMessage::Lifecycle& lifecycle) {
    Log::Lifecycle().Info(fmt::format("[ApplicationController] Lifecycle: {} - {}",
                                      lifecycle.Action ? EnumName(*lifecycle.Action) : "", lifecycle.ActivityId));
    // A message without an action equals neither value below, so it is logged and nothing more.
    if (lifecycle.Action == LifecycleAction::EndActivity) {
        _communicationBridge->OnActivity.ForgetAll();
        ExitActivity().Forget();
    }
    if (lifecycle.Action == LifecycleAction::StartActivity) StartActivity(lifecycle);
}

void EmbeddedApplicationController::StartActivity(const BridgeMessage::Lifecycle& lifecycle) {
    // A missing index ends like an unknown id: an error in the log, and the running activity stays
    // as it is.
    auto activity = _activitiesIndex ? _activitiesIndex->FindActivityById(lifecycle.ActivityId) : nullptr;
    if (!activity)
        return Log::Lifecycle().Error(
            "ApplicationController.OnLifecycleMessage: LifecycleAction.StartActivity couldn't find Activity with Id / Name " +
            lifecycle.ActivityId);
    LifecyclePayload payload(lifecycle.Payload);
    // Must come before the steps below, so that a request settled here neither announces a new
    // activity to the host nor changes the identity.
    if (IsSettledByReentry(lifecycle.ActivityId, *activity, payload)) return;

    if (_lifecycleStack->GetTopHandle()) _communicationBridge->OnActivity.ForgetAll();
    _communicationBridge->Native().OnEngioWillEnterActivity();
    // Set before the transition begins, so that the new activity starts with it. A message without
    // an identity leaves the earlier one in place.
    if (lifecycle.Identity) _identityService->SetIdentity(*lifecycle.Identity);
    TransitionTo(std::move(activity), std::move(payload)).Forget();
}

// True if the request needs no new start. With nothing on top of the stack, or another activity
// there, it is false. Otherwise the running handle decides: a rejection is reported to the host
// and ends the request, a full reload lets the start go on, and any other outcome ends it without
// that report.
bool EmbeddedApplicationController::IsSettledByReentry(const std::string& activityId, const ActivityIdentifier& activity,
                                                       const LifecyclePayload& payload) {
    const auto running = std::dynamic_pointer_cast<ActivityHandle>(_lifecycleStack->GetTopHandle());
    // Compared by address, not by name, so the index must give the same object each time for the
    // same activity.
    if (!running || running->Identifier().get() != &activity) return false;
    const auto [outcome, context] = running->EvaluateReentry(payload);
    Log::Lifecycle().Info(fmt::format("Re-evaluation of activity entry for activity={}. Result = {}, Context={}", activityId,
                                      EnumName(outcome), context));
    if (outcome == ActivityReentryEvaluationResult::Outcome::Reject)
        _communicationBridge->Native().OnEngioDidRejectActivityStart();
    return outcome != ActivityReentryEvaluationResult::Outcome::FullReload;
}

// Takes both by value, because the caller doesn't wait: its own variables are gone by the time
// this resumes.
Task<> EmbeddedApplicationController::TransitionTo(std::shared_ptr<ActivityIdentifier> activity, LifecyclePayload payload) {
    auto handle = MakeAlone<ActivityHandle>(std::move(activity), std::move(payload), *_scope);
    co_await _lifecycleStack->Show(std::move(handle), true)->Execute();
}

// A host may say it twice. It stops stepping the module once it hears that the activity has gone, so that must be true.
Task<> EmbeddedApplicationController::ExitActivity() {
    // A repeated end may find nothing on top. It then waits for the stack to settle, and the host
    // is told in either case.
    if (auto top = _lifecycleStack->GetTopHandle())
        co_await _lifecycleStack->Hide(std::move(top), false)->Execute();
    else
        co_await _lifecycleStack->Settle();
    _communicationBridge->Native().OnEngioDidExitActivity();
}
