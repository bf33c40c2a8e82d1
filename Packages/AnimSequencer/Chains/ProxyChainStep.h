#pragma once
#include "AnimSequencer/Chains/BaseChainStep.h"

// Stands in for a step that lives elsewhere, and by default gives that its own settings. Without one it ends at once.
class ProxyChainStep final : public BaseChainStep {
public:
    const Ref<BaseChainStep>& ProxyStep() const { return _proxyStep; }
    void SetProxyStep(Ref<BaseChainStep> step);

    void Create() override { Forward(&BaseChainStep::Create); }
    void Prepare() override { Forward(&BaseChainStep::Prepare); }
    void Validate() override { Forward(&BaseChainStep::Validate); }
    void Reset() override { Forward(&BaseChainStep::Reset); }
    void SetupSceneObjects() override { Forward(&BaseChainStep::SetupSceneObjects); }
    void Skip(SkipOverride skipSettings) override { Forward(&BaseChainStep::Skip, skipSettings); }
    Task<> Play(SkipOverride skipSettings, float speed, ChainRun& run) override;

    // Both have the same run, so what is asked of either counts for both.
    void BeginRun(std::shared_ptr<ChainRun> run) override;
    BaseChainStep* TryFindSkippableStep() override;
    bool CanSkip() const override { return _proxyStep ? _proxyStep->CanSkip() : BaseChainStep::CanSkip(); }
    bool DidSkipInputOccur() override;
    bool DidContinueInputOccur() override;

protected:
    void OnCreated() override { SetProxyStep(_proxyStep); }

private:
    template <class... Arguments>
    void Forward(void (BaseChainStep::*operation)(Arguments...), Arguments... arguments) {
        if (_proxyStep) ((*_proxyStep).*operation)(arguments...);
    }

    Ref<BaseChainStep> _proxyStep;
    bool _copySettingsToProxy = true;

public:
    using Serialised = Extends<ProxyChainStep, BaseChainStep, &ProxyChainStep::_proxyStep, &ProxyChainStep::_copySettingsToProxy>;
};
