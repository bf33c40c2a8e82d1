#pragma once
#include "Tasks/Living.h"

// A stretch of its owner's life that can be ended and begun again, such as one use of a pooled object. It serves as the owner
// of subscriptions and tweens, and as the token of waits.
//
//   Lifetime _use{*this};
//   void OnTakenFromPool() { _use.Restart(); _taps.Subscribe(_use, …); Blink(_use).Forget(); }
//   void OnReturnToPool() { _use.End(); }
class Lifetime final : public Living {
public:
    // Begins at once, and ends with the owner at the latest.
    explicit Lifetime(const Living& owner) : _owner(owner) { UseOwnLife(Life::NewPart(owner.GetLife())); }

    bool IsAlive() const { return GetLife()->IsAlive(); }
    bool IsCancelled() const { return Ended().IsCancelled(); }
    operator CancelToken() const { return Ended(); }

    void End() { GetLife()->End(); }
    // Ends the present stretch, if it hasn't ended, and begins a new one.
    void Restart() {
        End();
        UseOwnLife(Life::NewPart(_owner.GetLife()));
    }

private:
    const Living& _owner;
};
