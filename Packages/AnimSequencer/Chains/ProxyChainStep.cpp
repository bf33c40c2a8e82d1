#include "AnimSequencer/Chains/ProxyChainStep.h"

void ProxyChainStep::SetProxyStep(Ref<BaseChainStep> step) {
    _proxyStep = std::move(step);
    if (_proxyStep && _copySettingsToProxy) _proxyStep->CopySettingsFrom(*this);
}

Task<> ProxyChainStep::Play(SkipOverride skipSettings, float speed, CancelToken token) {
    if (_proxyStep) co_await _proxyStep->Play(skipSettings, speed, token);
}

void ProxyChainStep::SetStep(PlaySteps step) {
    Forward(&BaseChainStep::SetStep, step);
    BaseChainStep::SetStep(step);
}

void ProxyChainStep::SkipEvent() {
    Forward(&BaseChainStep::SkipEvent);
    BaseChainStep::SkipEvent();
}

void ProxyChainStep::ContinueEvent() {
    Forward(&BaseChainStep::ContinueEvent);
    BaseChainStep::ContinueEvent();
}

bool ProxyChainStep::DidSkipInputOccur() {
    return _proxyStep ? _proxyStep->DidSkipInputOccur() : BaseChainStep::DidSkipInputOccur();
}

bool ProxyChainStep::DidContinueInputOccur() {
    return _proxyStep ? _proxyStep->DidContinueInputOccur() : BaseChainStep::DidContinueInputOccur();
}
