#pragma once

// What a scope calls on services that it registered with EntryPoint(). Disposing needs no interface: a public Dispose() is
// enough.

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
