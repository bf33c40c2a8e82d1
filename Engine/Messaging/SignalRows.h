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
    (scope.Register<BufferedStream<Signals>>().template As<IPublisher<Signals>, ISubscriber<Signals>>(), ...);
}
