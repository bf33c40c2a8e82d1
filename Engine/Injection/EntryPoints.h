#pragma once

// The phases of an entry point. A service that has one of these interfaces must be registered with EntryPoint().
// Disposing needs no interface: the scope calls any public Dispose().

// While the scope is built.
struct IInitializable {
    virtual ~IInitializable() = default;
    virtual void Initialize() = 0;
};

// Once, in the frame after.
struct IStartable {
    virtual ~IStartable() = default;
    virtual void Start() = 0;
};

// In every frame from then on.
struct ITickable {
    virtual ~ITickable() = default;
    virtual void Tick() = 0;
};
