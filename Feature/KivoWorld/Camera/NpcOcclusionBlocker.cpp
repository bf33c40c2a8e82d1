/*
 * Tells whether the renderers of an object stand in a camera's way, and shows a fade on them.
 * OnCreated gathers the parts, and the three placement tests all go through IsTrueOfAnyPart, which
 * asks about their world bounds. SetFade picks a way of fading for each part when the fade leaves
 * zero and shows the new strength on every later call. ClearFade undoes it and relies on the kind
 * and shadow setting that were stored at that start.
 */
#include "Camera/NpcOcclusionBlocker.h"

#include "Display/MeshRenderer.h"
#include "Display/ParticleSystem.h"
#include "Foundation/KivoWorldLog.h"
#include "Maths/Numbers.h"
#include "Maths/Ray.h"
#include "Scene/SceneObject.h"

#include <array>

#include <fmt/format.h>

namespace {

constexpr PropertyName OcclusionFade = "_OcclusionFade", BaseColor = "_BaseColor";
constexpr float SwitchOffPoint = 0.5f;
constexpr float LoomingPart = 0.72f;  // of the way to the subject
constexpr float WidestSlope = 0.6f;   // from the middle of a picture to its side
constexpr float FlatHeight = 0.01f;   // a part that is no taller lies on the ground and hides nothing

bool SegmentHits(const Vector3& from, const Vector3& to, const Bounds& bounds) {
    const Vector3 direction = Normalized(to - from);
    // Two equal points give no direction to cast along, so nothing can stand between them.
    if (direction == Vector3(0)) return false;
    const auto distance = Ray{from, direction}.DistanceTo(bounds);
    return distance && *distance < Distance(from, to);
}

}  // namespace

void NpcOcclusionBlocker::OnCreated() {
    for (Renderer* renderer : Object().FindAllBelow<Renderer>()) {
        const bool counts =
            dynamic_cast<MeshRenderer*>(renderer) || (_includeParticles && dynamic_cast<ParticleSystem*>(renderer));
        // A renderer belongs to the nearest blocker above it. Without this test, nested blockers
        // would both write fades to the same renderer.
        if (counts && renderer->Object().FindAbove<NpcOcclusionBlocker>() == this) _parts.push_back({.Target = renderer});
    }
}

bool NpcOcclusionBlocker::Hides(const Vector3& cameraPosition, const Bounds& subjectBounds) const {
    Bounds between = subjectBounds;
    // The box around camera and subject is a cheap first test, which drops far-off parts before up
    // to five lines are cast at each.
    between.Enclose(cameraPosition);
    const Vector3 centre = subjectBounds.Centre(), up = Axis::Up * subjectBounds.Extents().y;
    const Vector3 side = Normalized(Cross(Axis::Up, centre - cameraPosition)) * subjectBounds.Extents().x;
    // The cheeks sit at three quarters of the height: for a subject that stands on the ground and
    // is 2 tall, the centre is at 1 and they are at 1.5.
    const std::array points{centre - up, centre, centre + up, centre + up * 0.5f - side, centre + up * 0.5f + side};

    return IsTrueOfAnyPart([&](const Bounds& bounds) {
        return bounds.Overlaps(between) &&
               std::ranges::any_of(points, [&](const Vector3& point) { return SegmentHits(cameraPosition, point, bounds); });
    });
}

bool NpcOcclusionBlocker::StandsIn(const Bounds& space) const {
    return IsTrueOfAnyPart([&](const Bounds& bounds) { return bounds.Overlaps(space); });
}

// The middle of a part counts, since a house that reaches into the foreground belongs to the background.
bool NpcOcclusionBlocker::LoomsBefore(const Vector3& cameraPosition, const Vector3& subject) const {
    // Heights are dropped, so that nearness is measured over the ground and a camera high above
    // the scene is judged like a low one.
    const Vector3 way = (subject - cameraPosition) * Vector3(1, 0, 1), ahead = Normalized(way);
    return IsTrueOfAnyPart([&](const Bounds& bounds) {
        const Vector3 middle = (bounds.Centre() - cameraPosition) * Vector3(1, 0, 1);
        const float depth = Dot(middle, ahead), aside = Distance(middle, ahead * depth);
        // For a subject 10 away, a part counts up to a depth of 7.2. At a depth of 5 and with an x
        // extent of 1, its middle may be up to 0.6 * 5 + 1 = 4 to the side.
        return depth > 0 && depth < LoomingPart * Length(way) && aside < WidestSlope * depth + bounds.Extents().x;
    });
}

bool NpcOcclusionBlocker::IsTrueOfAnyPart(const std::function<bool(const Bounds&)>& test) const {
    return std::ranges::any_of(_parts, [&](const Part& part) {
        const auto renderer = part.Target.Lock();
        // A part that this fade has switched off still has to count. Otherwise the tests would
        // find the way clear because of the fade itself.
        const bool isSwitchedByFade = _fade > 0 && part.Kind == PartFade::SwitchesOff;
        return renderer && (renderer->IsActive() || isSwitchedByFade) && test(renderer->WorldBounds());
    });
}

void NpcOcclusionBlocker::SetFade(float fade, const ToFadeMaterial& toFadeMaterial) {
    fade = Clamp01(fade);
    if (fade == 0) return ClearFade();
    // The exchange stores the new strength and returns the old one, so parts are classified just
    // once per fade. Doing it again midway would take a switched-off part for one that was hidden
    // from the start, and ClearFade would never bring it back.
    if (std::exchange(_fade, fade) == 0) BeginFade();
    for (Part& part : _parts)
        if (const auto renderer = part.Target.Lock()) ShowFade(part, *renderer, toFadeMaterial);
}

void NpcOcclusionBlocker::ClearFade() {
    // Clearing twice does nothing, so disabling the component at rest leaves its renderers alone.
    if (std::exchange(_fade, 0) == 0) return;
    for (Part& part : _parts) {
        part.Faded.clear();
        const auto renderer = part.Target.Lock();
        if (!renderer || part.Kind == PartFade::Stays) continue;
        if (part.Kind == PartFade::SwitchesOff) {
            // This can't reveal something that was hidden before the fade, since such a part was
            // classified as Stays.
            renderer->SetEnabled(true);
            continue;
        }
        renderer->SetCastsShadow(part.CastsShadow);
        for (int slot = 0; slot < renderer->MaterialCount(); ++slot) {
            renderer->SetStandIn(slot, nullptr);
            PropertyBlock block = renderer->GetBlock(slot);
            // Removes just the property that this fade wrote, so other values in the block
            // survive.
            block.Remove(part.Kind == PartFade::Dissolves ? OcclusionFade : BaseColor);
            renderer->SetBlock(slot, block);
        }
    }
}

NpcOcclusionBlocker::PartFade NpcOcclusionBlocker::Classify(const Renderer& renderer) {
    if (!renderer.IsActive() || renderer.WorldBounds().Size().y <= FlatHeight) return PartFade::Stays;
    auto materials = renderer.Materials();
    // Empty slots would break the tests below. If no material is left, all_of holds and the part
    // counts as dissolving, though ShowFade then changes only its shadow.
    std::erase(materials, nullptr);
    const auto dissolves = [](const auto& material) { return material->GetShader().Knows(FadeKeyword); };
    const auto fadesColor = [](const auto& material) {
        return material->State.Blending != Blend::None && material->Has(BaseColor);
    };
    // One unsuitable material decides for the whole part. If one knows the keyword and the other
    // merely blends, neither test holds for both and the part switches off.
    if (std::ranges::all_of(materials, dissolves)) return PartFade::Dissolves;
    return std::ranges::all_of(materials, fadesColor) ? PartFade::FadesColor : PartFade::SwitchesOff;
}

void NpcOcclusionBlocker::BeginFade() {
    for (Part& part : _parts) {
        const auto renderer = part.Target.Lock();
        part.Kind = renderer ? Classify(*renderer) : PartFade::Stays;
        // Has to be read before ShowFade changes it, as ClearFade restores this value.
        if (renderer) part.CastsShadow = renderer->CastsShadow();
    }
    if (const auto switching = std::ranges::count(_parts, PartFade::SwitchesOff, &Part::Kind))
        KivoWorldLog.Warning(
            fmt::format("{} part(s) of '{}' can't dissolve, so they switch off halfway through the occluder fade instead. "
                        "Move them to a shader that includes OcclusionFade (see the NPC README)",
                        switching, Object().Name));
}

void NpcOcclusionBlocker::ShowFade(Part& part, Renderer& renderer, const ToFadeMaterial& toFadeMaterial) const {
    if (part.Kind == PartFade::Stays) return;
    if (part.Kind == PartFade::SwitchesOff) return renderer.SetEnabled(_fade < SwitchOffPoint);
    renderer.SetCastsShadow(part.CastsShadow && _fade < SwitchOffPoint);  // a shadow can't dissolve

    part.Faded.resize(std::size_t(renderer.MaterialCount()));
    for (int slot = 0; slot < renderer.MaterialCount(); ++slot) {
        const auto material = renderer.GetMaterial(slot);  // a lamp may have been switched since the last frame
        if (!material) continue;
        PropertyBlock block = renderer.GetBlock(slot);
        if (part.Kind == PartFade::Dissolves) {
            // The dissolving copy is asked for only when the slot's material has changed, not at
            // each step of the fade.
            if (std::exchange(part.Faded[std::size_t(slot)], material) != material)
                renderer.SetStandIn(slot, toFadeMaterial(material));
            block.SetFloat(OcclusionFade, _fade);
        } else {
            // The colour comes from the material and not from the block, so each step starts from
            // the full alpha: 0.8 at a fade of 0.25 gives 0.6. Starting from the block would
            // multiply the steps together.
            Color color = material->GetColor(BaseColor);
            color.A *= 1 - _fade;
            block.SetColor(BaseColor, color);
        }
        renderer.SetBlock(slot, block);
    }
}
