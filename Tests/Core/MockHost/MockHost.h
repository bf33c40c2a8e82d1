/*
 * Joins an engine, a bridge and a scripted host for tests. Members are built in order: the bridge
 * comes last because it needs those above it.
 */
#pragma once
#include "Bridge/EngioBridge.h"
#include "Bridge/EngioBridgePlatform.h"
#include "MockHost/DefaultMockResponder.h"
#include "MockHost/MockEngioBridgePlatform.h"
#include "Runtime/Engine.h"

// A running bridge whose host is a responder.
template <class TResponder = DefaultMockResponder>
struct MockHost {
    ::Engine Engine;
    std::shared_ptr<TResponder> Responder = MakeAlone<TResponder>();
    MockEngioBridgePlatform* Mock = nullptr;
    // Fills in Mock when called, and holds this, so the host must stay where it was built.
    EngioBridgePlatform Platform{[this](EngioBridge& bridge) {
        auto made = MakeShared<MockEngioBridgePlatform>(bridge, bridge, Responder);
        Mock = made.get();
        return made;
    }};
    std::shared_ptr<EngioBridge> Bridge =
        MakeAlone<EngioBridge>(Platform, Engine.template Get<Scenes>(), Engine.template Get<Loop>());
};
