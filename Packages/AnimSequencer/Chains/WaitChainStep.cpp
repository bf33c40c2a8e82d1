/*
 * Adds up frame time multiplied by the speed until WaitDuration is reached, so a duration of 1 at
 * speed 2 takes 0.5.
 */
#include "AnimSequencer/Chains/WaitChainStep.h"

#include "AnimSequencer/Chains/ChainRun.h"

Task<> WaitChainStep::Play(SkipOverride skipSettings, float speed, ChainRun& run) {
    float timer = 0;
    while (timer < WaitDuration && !skipSettings && !run.IsSkipped) {
        co_await NextFrame(run.Ended());
        timer += GetTimeDelta() * speed;
    }
}
