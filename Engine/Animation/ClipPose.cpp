/*
 * Binds the tracks of a clip to setters once, so that posing needs no lookup by name. The
 * constructor tries the transform's properties first and then the components of the target. Blend
 * evaluates the tracks at a time and mixes them with the pose below, whose values come from its
 * _lastValues, as setters can't be read. Poses must therefore be applied from the oldest layer to
 * the newest.
 */
#include "Animation/ClipPose.h"

#include "Animation/IAnimatable.h"
#include "Logging/Log.h"
#include "Maths/Numbers.h"
#include "Models/ModelNodes.h"
#include "Scene/SceneObject.h"

namespace {

using Setter = std::function<void(float)>;

// The letter after the first dot must be the last one: "position.y" gives 1. Letters other than x,
// y and z give numbers outside 0 to 2, which the caller has to turn down.
int AxisOf(std::string_view property) {
    const auto dot = property.find('.');
    return dot + 2 == property.size() ? property[dot + 1] - 'x' : -1;
}

// The object's place, rotation or size. Objects below the animated one can go, so they are kept as references.
Setter PlaceSetter(SceneObject& object, std::string_view property) {
    const Ref<SceneObject> target(object);
    const auto with = [target](auto change) -> Setter {
        return [target, change](float value) {
            if (const auto held = target.Lock()) change(held->GetTransform(), value);
        };
    };
    if (property == "scale") return with([](Transform& place, float value) { place.SetLocalScale(Vector3(value)); });

    const int axis = AxisOf(property);
    if (axis < 0 || axis > 2) return {};
    if (property.starts_with("position."))
        return with([axis](Transform& place, float value) {
            // The other two axes are read back and kept, so separate tracks for x and y don't undo
            // each other.
            Vector3 position = place.LocalPosition();
            position[axis] = value;
            place.SetLocalPosition(position);
        });
    if (property.starts_with("scale."))
        return with([axis](Transform& place, float value) {
            Vector3 scale = place.LocalScale();
            scale[axis] = value;
            place.SetLocalScale(scale);
        });
    if (property.starts_with("rotation."))
        return with([axis](Transform& place, float value) {
            // One axis can't be set in the rotation itself, so it is taken apart into three angles
            // and put together again.
            Vector3 degrees = ToEuler(place.LocalRotation());
            degrees[axis] = value;
            place.SetLocalRotation(Euler(degrees));
        });
    return {};
}

// The first component that returns a setter for the name wins, in the order in which the object
// holds them.
Setter ComponentSetter(SceneObject& object, std::string_view property) {
    for (const auto& component : object.Components())
        if (auto* animatable = dynamic_cast<IAnimatable*>(component.get()))
            if (auto set = animatable->SetterOf(property))
                return [owner = Ref<Component>(*component), set = std::move(set)](float value) {
                    // The setter may reach into its component, so it isn't called once that is
                    // gone.
                    if (owner.Lock()) set(value);
                };
    return {};
}

}  // namespace

ClipPose::ClipPose(std::shared_ptr<const AnimationClip> clip, SceneObject& object) : _clip(std::move(clip)) {
    for (const auto& track : _clip->Tracks) {
        SceneObject* target = track.Path.empty() ? &object : object.Child(track.Path);
        Setter setter;
        if (target) setter = PlaceSetter(*target, track.Property);
        if (target && !setter) setter = ComponentSetter(*target, track.Property);
        if (!setter) Log::Engine().Warning("Nothing to animate: " + object.Name + "/" + track.Path + " has no " + track.Property);
        // An empty setter is stored too, so that an index means the same track here, in
        // _lastValues and in the clip.
        _setters.push_back(std::move(setter));
    }
    _lastValues.resize(_setters.size());
    if (!_clip->Motion) return;
    for (const auto& track : _clip->Motion->Tracks) _nodes.emplace_back(FindNode(object, track.Node));
}

void ClipPose::Blend(float time, float weight, const ClipPose& applied) {
    // The track gets only the node's transform and the weight, so the pose to blend from must be
    // in that transform already.
    for (std::size_t i = 0; i < _nodes.size(); ++i)
        if (const auto node = _nodes[i].Lock()) _clip->Motion->Tracks[i].Apply(time, node->GetTransform(), weight);

    for (std::size_t i = 0; i < _setters.size(); ++i) {
        const auto& track = _clip->Tracks[i];
        const float value = track.Values.At(time);
        // With 2 in the pose below, 6 in this one and a weight of 0.25, the setter gets 3. A track
        // that the pose below lacks takes its own value at once. The mixed result is stored, so a
        // third layer blends from what is really shown.
        _lastValues[i] = weight < 1 ? Mix(applied.LastValueOf(track).value_or(value), value, weight) : value;
        if (_setters[i]) _setters[i](_lastValues[i]);
    }
}

// Compares path and property, because another clip may have the same track at another index.
std::optional<float> ClipPose::LastValueOf(const AnimationClip::Track& track) const {
    for (std::size_t i = 0; i < _lastValues.size(); ++i)
        if (_clip->Tracks[i].Path == track.Path && _clip->Tracks[i].Property == track.Property) return _lastValues[i];
    return std::nullopt;
}
