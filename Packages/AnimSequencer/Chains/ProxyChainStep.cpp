/*
 * Passes what a chain asks of it on to another step, and answers the questions about input and
 * skipping itself when there is none. SetProxyStep also copies the settings over, both at creation
 * and when the target is replaced.
 */
#include "AnimSequencer/Chains/ProxyChainStep.h"

#include "AnimSequencer/Chains/ChainRun.h"

void ProxyChainStep::SetProxyStep(Ref<BaseChainStep> step) {
    _proxyStep = std::move(step);
    if (_proxyStep && _copySettingsToProxy) _proxyStep->CopySettingsFrom(*this);
}

Task<> ProxyChainStep::Play(SkipOverride skipSettings, float speed, ChainRun& run) {
    if (_proxyStep) co_await _proxyStep->Play(skipSettings, speed, run);
}

void ProxyChainStep::BeginRun(std::shared_ptr<ChainRun> run) {
    // Handed over as a copy, because the proxy step needs the same run afterwards.
    BaseChainStep::BeginRun(run);
    if (_proxyStep) _proxyStep->BeginRun(std::move(run));
}

BaseChainStep* ProxyChainStep::TryFindSkippableStep() {
    return _proxyStep ? _proxyStep->TryFindSkippableStep() : BaseChainStep::TryFindSkippableStep();
}

bool ProxyChainStep::DidSkipInputOccur() {
    return _proxyStep ? _proxyStep->DidSkipInputOccur() : BaseChainStep::DidSkipInputOccur();
}

bool ProxyChainStep::DidContinueInputOccur() {
    return _proxyStep ? _proxyStep->DidContinueInputOccur() : BaseChainStep::DidContinueInputOccur();
}
