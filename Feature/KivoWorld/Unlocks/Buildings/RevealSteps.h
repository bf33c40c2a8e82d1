// The two steps that the choreographies of a reveal are made of.
#pragma once
#include "Scene/Component.h"
#include "Tasks/Task.h"
#include "Tweens/Ease.h"

#include <functional>

// No time ends at once, where a Delay would take a frame.
Task<> PauseAsync(float seconds, CancelToken token);
// Writes values from 0 to 1. Nothing is written once the token is cancelled, so whoever cancels may pose things at once.
Task<> AnimateAsync(const Component& owner, float seconds, Ease ease, std::function<void(float)> write, CancelToken token);
