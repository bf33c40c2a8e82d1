#pragma once
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

// One button of the debug panel.
struct DebugAction {
    std::string Category;
    std::string Name;
    std::function<void()> Run;
};

// A group of actions that belong together and come and go as one.
class DebugOptionContainer {
public:
    virtual ~DebugOptionContainer() = default;
    virtual std::vector<DebugAction> Actions() = 0;
};

// What developers can try out in the running app. It always exists, but can be opened only after it was initialised.
class DebugPanel {
public:
    void Initialise() { _initialised = true; }
    bool IsInitialised() const { return _initialised; }

    void Show() { _visible = _initialised; }
    void Hide() { _visible = false; }
    bool IsVisible() const { return _visible; }

    // The panel doesn't own the container: remove it before destroying it.
    void Add(DebugOptionContainer& container) {
        Remove(container);
        _containers.push_back(&container);
    }
    void Remove(const DebugOptionContainer& container) { std::erase(_containers, &container); }
    const std::vector<DebugOptionContainer*>& Containers() const { return _containers; }

private:
    std::vector<DebugOptionContainer*> _containers;
    bool _initialised = false, _visible = false;
};
