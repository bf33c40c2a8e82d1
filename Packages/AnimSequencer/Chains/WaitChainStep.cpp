#include "AnimSequencer/Chains/WaitChainStep.h"

Task<> WaitChainStep::Play(SkipOverride skipSettings, float speed, CancelToken token) {
    IsActive = true;
    float timer = 0;
    while (timer < WaitDuration && !skipSettings && !IsSkipped) {
        co_await NextFrame(token);
        timer += GetTimeDelta() * speed;
    }
    IsActive = false;
}
