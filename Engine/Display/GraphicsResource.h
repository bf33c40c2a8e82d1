// Base of what the graphics card keeps a copy of. The copy follows the revision, and goes after the resource has gone.
#pragma once
#include <memory>

class GraphicsResource {
public:
    struct Stamp {
        long Revision = 1;
    };

    // Say so after changing the contents: the next draw takes them over.
    void Changed() { ++_stamp->Revision; }
    long Revision() const { return _stamp->Revision; }
    const std::shared_ptr<Stamp>& Identity() const { return _stamp; }

protected:
    GraphicsResource() = default;
    GraphicsResource(const GraphicsResource&) : GraphicsResource() {}
    GraphicsResource(GraphicsResource&& other) : GraphicsResource() { other.Changed(); }
    GraphicsResource& operator=(const GraphicsResource&) {  // NOLINT(bugprone-unhandled-self-assignment)
        Changed();
        return *this;
    }
    ~GraphicsResource() = default;

private:
    std::shared_ptr<Stamp> _stamp = std::make_shared<Stamp>();
};
