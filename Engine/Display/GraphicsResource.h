// Base of the resources that are uploaded to the GPU. Each revision is uploaded once; the GPU's copy goes with the resource.
#pragma once
#include <atomic>
#include <memory>

class GraphicsResource {
public:
    struct Stamp {
        Stamp() = default;
        Stamp(const Stamp&) = delete;
        ~Stamp() { ++Ended; }

        long Revision = 1;
        // Of all resources, so that a frame looks for copies to free only when there may be some.
        inline static std::atomic<long> Ended = 0;
    };

    // Call after changing the contents: the next draw uploads them.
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
