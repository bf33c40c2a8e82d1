#pragma once
#include "Scene/SceneObject.h"

#include <map>
#include <set>
#include <vector>

using SceneObjects = std::vector<Ref<SceneObject>>;

// Keeps an object active for as long as anybody wants it so.
class ActiveCounter {
public:
    // The change is 1 for one more who wants it, −1 for one fewer, or 0 to only apply the count.
    void Change(SceneObject& object, int change);
    void Clear() { _counts.clear(); }
    void Forget(const SceneObjects& objects);

private:
    std::map<int, int> _counts;  // by the object's id
};

// One list of objects that a toggle wants active or not. However often it says so, it counts once.
class SwitchedObjects {
public:
    void Want(const SceneObjects& objects, bool isWanted, ActiveCounter& counter);
    // Wants nothing any more, without switching anything.
    void Clear() { _wanted.clear(); }

    // Shows the objects during a transition, whatever their counts.
    static void Show(const SceneObjects& objects);

private:
    std::set<int> _wanted;
};
