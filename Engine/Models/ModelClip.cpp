/*
 * Finds a clip by a path such as "Models/Bird.glb#Fly" and plays its tracks: At works out a
 * track's value for a time, and Apply mixes it by weight into the node's present pose. Times and
 * Values run in step, with the times ascending and at least one key.
 */
#include "Models/ModelClip.h"

#include "Assets/Assets.h"
#include "Models/Model.h"
#include "Scene/Transform.h"

#include <algorithm>

std::shared_ptr<ModelClip> ModelClip::Load(Assets& assets, const std::string& path) {
    const auto mark = path.rfind('#');
    const std::string file = path.substr(0, mark), name = mark == path.npos ? "" : path.substr(mark + 1);
    const auto model = assets.Load<Model>(file);
    const auto found = std::ranges::find(model->Clips, name, &ModelClip::Name);
    if (found == model->Clips.end()) throw AssetError(assets.PathOf(file) + ": there is no clip \"" + name + "\"");
    // Points at the clip inside the model but shares ownership of the whole model, which therefore
    // lives as long as the clip is held.
    return {model, &*found};
}

Vector4 ModelClip::Track::At(float time) const {
    // The first key later than `time`. With keys at 0, 1 and 3, a time of 1.5 gives 2, so values 1
    // and 2 are mixed with a part of (1.5 - 1) / (3 - 1) = 0.25. Times outside the keys get the
    // first or last value.
    const auto next = std::size_t(std::ranges::upper_bound(Times, time) - Times.begin());
    if (next == 0) return Values.front();
    const Vector4& from = Values[next - 1];
    if (IsStepped || next == Times.size()) return from;

    const float part = (time - Times[next - 1]) / (Times[next] - Times[next - 1]);
    const Vector4& to = Values[next];
    if (Moves != Channel::Rotation) return Mix(from, to, part);
    const auto turn = Mix(Quaternion(from.w, from.x, from.y, from.z), Quaternion(to.w, to.x, to.y, to.z), part);
    return {turn.x, turn.y, turn.z, turn.w};
}

void ModelClip::Track::Apply(float time, Transform& node, float weight) const {
    // A stepped value can't be mixed: from half the weight on it counts in full, and below that
    // the node is left alone.
    if (IsStepped && weight < 0.5f) return;
    const auto blended = [&](const auto& present, const auto& own) {
        return IsStepped || weight >= 1 ? own : Mix(present, own, weight);
    };
    const Vector4 value = At(time);
    switch (Moves) {
        case Channel::Position:
            return node.SetLocalPosition(blended(node.LocalPosition(), Vector3(value)));
        case Channel::Rotation:
            return node.SetLocalRotation(blended(node.LocalRotation(), Quaternion(value.w, value.x, value.y, value.z)));
        case Channel::Scale:
            return node.SetLocalScale(blended(node.LocalScale(), Vector3(value)));
    }
}
