#pragma once
#include <functional>
#include <map>
#include <string_view>
#include <vector>

struct ISequence;
class SceneObject;

// Callbacks that pose the targets of a sequencer: as they originally were, or as the animation finds them.
class ObjectActionMap {
public:
    ObjectActionMap() = default;
    ObjectActionMap(const ObjectActionMap&) = delete;

    void Add(std::function<void()> action) { _actions.push_back(std::move(action)); }
    // Of all actions for one property of one object only the earliest counts. The tag must be a constant.
    void Claim(const SceneObject& target, std::string_view tag, float time, std::function<void()> action);
    void Clear();

    void InvokeActions() const;
    // Has the sequence run the actions whenever it passes its start in its first loop.
    void PrependActions(ISequence& sequence) const;
    void InvokePrepend(const ISequence& sequence) const;

private:
    struct TagSettings {
        float Time;
        std::size_t Action;  // its place in the list
    };

    std::map<std::pair<int, std::string_view>, TagSettings> _tags;  // by the object's id and the tag
    std::vector<std::function<void()>> _actions;
};
