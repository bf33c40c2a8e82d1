#include "AnimSequencer/Chains/ChainRun.h"

#include "Tasks/Guarded.h"

ChainRun::ChainRun(const Input& input, std::shared_ptr<int> skippingPress)
    : _input(input), _skippingPress(std::move(skippingPress)), _pressesBefore(input.PressCount()) {}

Task<> ChainRun::PlayStep(Ref<BaseChainStep> step, SkipOverride skipSettings, float speed, bool awaitsInput) {
    ActiveStep = step;
    step->OnStart.Raise();
    Ended().ThrowIfCancelled();  // any listener may stop the chain, and even start it again
    if (step) co_await Quietly(Start(*step).Perform(*step, skipSettings, speed, awaitsInput, false));
    Ended().ThrowIfCancelled();  // otherwise another chain has taken the step, and this one goes on without it
}

Task<> ChainRun::LaunchStep(Ref<BaseChainStep> step, float speed) {
    Start(*step);
    step->OnStart.Raise();
    Ended().ThrowIfCancelled();
    if (step && step->Run()) co_await step->Run()->Perform(*step, ActiveSkipSettings, speed, true, true);
}

ChainRun& ChainRun::Start(BaseChainStep& step) const {
    // A step that was added later hasn't been prepared, and one that is listed twice has already been played.
    if (!step.Run() || step.CurrentStep() == PlaySteps::Finished) step.BeginRun(NewPart());
    ChainRun& run = *step.Run();
    run.CurrentStep = PlaySteps::Playing;
    run.StartTime = step.GetTime();
    run._pressesBefore = _input.PressCount();
    step.SetupSceneObjects();
    return run;
}

// Runs on the part that belongs to the step.
Task<> ChainRun::Perform(BaseChainStep& step, SkipOverride skipSettings, float speed, bool awaitsInput, bool isBesideOthers) {
    Ended().ThrowIfCancelled();  // the objects that the step switches may belong to the chain
    try {
        co_await step.Play(skipSettings, speed, *this);
    } catch (...) { ReportCaught("The step", typeid(step)); }
    Ended().ThrowIfCancelled();
    CurrentStep = PlaySteps::Waiting;
    if (isBesideOthers && IsSkipped) co_return;
    const auto hasGone = [&step] { return step.Ended().IsCancelled(); };
    // Asked from the next frame on.
    if (awaitsInput && step.AwaitInput()) co_await WaitUntil([&] { return hasGone() || step.DidContinueInputOccur(); }, Ended());
    if (hasGone()) co_return;
    step.OnFinish.Raise();
    Ended().ThrowIfCancelled();
    CurrentStep = PlaySteps::Finished;
}
