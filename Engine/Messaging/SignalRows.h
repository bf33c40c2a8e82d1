#pragma once
#include "Injection/Scope.h"
#include "Messaging/BufferedStream.h"

// A bus for each type of signal.
template <class... Signals>
void AddSignals(Scope& scope) {
    (scope.Register<MessageChannel<Signals>>().template As<IPublisher<Signals>, ISubscriber<Signals>>(), ...);
}

// The same, and late subscribers get the latest signal first.
template <class... Signals>
void AddBufferedSignals(Scope& scope) {
    // A factory, or the scope would choose the constructor that takes a first value.
    (scope.RegisterFactory([](Scope& owner) -> auto& { return owner.GetLife()->Make<BufferedStream<Signals>>(); })
         .template As<IPublisher<Signals>, ISubscriber<Signals>>(),
     ...);
}
