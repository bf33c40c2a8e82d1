#include "Unlocks/UnlockPresentationQueue.h"

#include "Dialogue/IPostDialogueGate.h"
#include "Foundation/KivoWorldLog.h"
#include "Loop/Waits.h"
#include "MiniGame/IMiniGameSessionManager.h"
#include "Session/ISessionProgress.h"
#include "Tasks/Finally.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

#include <algorithm>

UnlockPresentationQueue::UnlockPresentationQueue(
    ISubscriber<ContentUnlockedSignal>& unlocked, const IPostDialogueGate& dialogueGate,
    ISceneCompositionManager& sceneCompositions, const IMiniGameSessionManager& miniGameSessions,
    IWorldLevelIncreasedPresentationQueue& worldLevelIncreasedPresentationQueue, IRewardPresentationDirector& rewardDirector,
    IUnlockPresentationHold& hold, const ISessionProgress& sessionProgress,
    IPublisher<UnlockPresentationStateSignal>& statePublisher, Asset<Template> travelTransition, const CancelSource& activity,
    IWorldLevelUnlocks& unlocks)
    : _dialogueGate(dialogueGate),
      _sceneCompositions(sceneCompositions),
      _miniGameSessions(miniGameSessions),
      _worldLevelIncreasedPresentationQueue(worldLevelIncreasedPresentationQueue),
      _rewardDirector(rewardDirector),
      _hold(hold),
      _sessionProgress(sessionProgress),
      _statePublisher(statePublisher),
      _travelTransition(std::move(travelTransition)),
      _lifetime({activity.Token(), Ended()}) {
    unlocked.Subscribe(*this, [this](const ContentUnlockedSignal& unlock) { _pending.push_back(unlock); });
    unlocks.Withdrawn().Subscribe(*this, [this] {
        _pending.clear();
        _releasedLevel = -1;
    });
    _hold.Changed().Subscribe(*this, [this] { OnHoldChanged(); });
}

void UnlockPresentationQueue::Start() { _rewardDirector.RegisterStage(RewardStage::UnlockReveal, StageHandler()); }
void UnlockPresentationQueue::Dispose() { _rewardDirector.UnregisterStage(RewardStage::UnlockReveal, StageHandler()); }

RewardStageHandler UnlockPresentationQueue::StageHandler() {
    return RewardStageHandler::Of<&UnlockPresentationQueue::PresentUnlocksAsync>(*this);
}

void UnlockPresentationQueue::Register(IUnlockPresenter& presenter) {
    if (!std::ranges::count(_presenters, Ref(presenter))) _presenters.emplace_back(presenter);
}

void UnlockPresentationQueue::Unregister(const IUnlockPresenter& presenter) {
    // One that leaves because it has ended is already an empty reference.
    std::erase_if(_presenters, [&](const auto& one) { return !one || one.Lock().get() == &presenter; });
}

bool UnlockPresentationQueue::IsPending(const std::string& unlockId) const {
    return std::ranges::count(_pending, unlockId, &ContentUnlockedSignal::UnlockId) > 0;
}

Task<> UnlockPresentationQueue::PresentUnlocksAsync(RewardContext context, CancelToken token) {
    token.ThrowIfCancelled();
    _releasedLevel = std::max(_releasedLevel, context.Level);
    co_await DrainAsync(token);
}

void UnlockPresentationQueue::OnHoldChanged() {
    if (!_isDraining && HasPresentableUnlock()) DrainAsync(_lifetime).Forget();
}

std::optional<std::size_t> UnlockPresentationQueue::TryTakeNextIndex() const {
    std::optional<std::size_t> first;
    for (std::size_t index = 0; index < _pending.size(); ++index) {
        const auto& unlock = _pending[index];
        if (unlock.Level > _releasedLevel || _hold.IsHeld(unlock.UnlockId)) continue;
        if (unlock.UnlockType == UnlockType::Building) return index;
        if (!first) first = index;
    }
    return first;
}

std::shared_ptr<IUnlockPresenter> UnlockPresentationQueue::FindPresenter(const ContentUnlockedSignal& unlock) const {
    for (const auto& presenter : _presenters)
        if (presenter && presenter->CanPresent(unlock)) return presenter.Lock();
    return nullptr;
}

bool UnlockPresentationQueue::IsSafeToPresent() const {
    return !_dialogueGate.IsDialogueGateActive() && !_miniGameSessions.IsSessionActive() && !_sceneCompositions.IsTransitioning();
}

Task<> UnlockPresentationQueue::WaitForSafeMomentAsync(CancelToken token) {
    while (!IsSafeToPresent()) co_await NextFrame(token);
    token.ThrowIfCancelled();
}

bool UnlockPresentationQueue::IsAwayFromOverworld() const {
    return _sceneCompositions.CurrentSceneId().value_or(SceneId::Overworld) != SceneId::Overworld;
}

Task<> UnlockPresentationQueue::DrainAsync(CancelToken callerToken) {
    const CancelSource token({callerToken, _worldLevelIncreasedPresentationQueue.PresentationToken(), _lifetime.Token()});
    while (_isDraining) co_await NextFrame(token);
    token.ThrowIfCancelled();

    _isDraining = true;
    const Finally done([this] {
        _isDraining = false;
        SetPresenting(false);
    });
    try {
        co_await NextFrame(token);
        while (HasPresentableUnlock()) co_await VisitOverworldAsync(token);
    } catch (const std::exception& error) {
        if (!token.IsCancelled() || !dynamic_cast<const Cancelled*>(&error))
            KivoWorldLog.Error(std::string("Unlock presentation queue failed: ") + error.what());
    }
}

Task<> UnlockPresentationQueue::VisitOverworldAsync(CancelToken token) {
    _returnScene.reset();
    _isStranded = false;
    co_await RunWithAttentionAsync(&UnlockPresentationQueue::TravelToOverworldAsync, token);
    while (!_isStranded && HasPresentableUnlock())
        co_await RunWithAttentionAsync(&UnlockPresentationQueue::PresentNextAsync, token);
    co_await RunWithAttentionAsync(&UnlockPresentationQueue::TravelBackAsync, token);
}

Task<> UnlockPresentationQueue::RunWithAttentionAsync(Step step, CancelToken token) {
    co_await WaitForSafeMomentAsync(token);
    const auto run = [this, step, token](const CancelToken&) { return (this->*step)(token); };
    co_await _worldLevelIncreasedPresentationQueue.PresentAttentionAsync(run, token);
}

Task<> UnlockPresentationQueue::TravelToOverworldAsync(CancelToken token) {
    SetPresenting(true);
    co_await WaitForSafeMomentAsync(token);
    if (IsAwayFromOverworld()) {
        _returnScene = _sceneCompositions.CurrentSceneId();
        // A load that has begun isn't abandoned with the presentation.
        co_await _sceneCompositions.LoadAsync(SceneId::Overworld, _travelTransition, false, _lifetime);
        co_await NextFrame(token);
    }
    SetPresenting(false);
}

Task<> UnlockPresentationQueue::PresentNextAsync(CancelToken token) {
    co_await WaitForSafeMomentAsync(token);
    _isStranded = IsAwayFromOverworld();
    const auto index = TryTakeNextIndex();
    if (_isStranded || !index) co_return;

    const ContentUnlockedSignal unlock = _pending[*index];
    _pending.erase(_pending.begin() + std::ptrdiff_t(*index));
    SetPresenting(true);
    // A presenter may give up by itself; only the queue's own cancellation ends the drain.
    if (const auto presenter = FindPresenter(unlock); presenter && !co_await Quietly(presenter->PresentAsync(unlock, token)))
        token.ThrowIfCancelled();
    SetPresenting(false);
}

Task<> UnlockPresentationQueue::TravelBackAsync(CancelToken token) {
    co_await WaitForSafeMomentAsync(token);
    if (!_returnScene || _sceneCompositions.CurrentSceneId() != SceneId::Overworld) co_return;
    if (_sessionProgress.IsCompletionPending()) co_return;
    co_await _sceneCompositions.LoadAsync(*_returnScene, _travelTransition, false, _lifetime);
}

void UnlockPresentationQueue::SetPresenting(bool isPresenting) {
    if (std::exchange(_isPresenting, isPresenting) != isPresenting) _statePublisher.Publish({isPresenting});
}
