#pragma once
#include "Maths/Vector.h"
#include "Records/Members.h"
#include "Scene/Component.h"

enum class MemberRole { Prop, Hero };
enum class RevealMotion { None, Drop, RiseAndLand, ScaleOnly };

// How one prop takes part in a StaggeredPropDrop. A prop without this component has these defaults.
struct UnlockRevealMember final : Component {
    MemberRole Role = MemberRole::Prop;
    RevealMotion Motion = RevealMotion::Drop;
    float DelayOffset = 0;              // seconds, added to its place in the wave
    float TravelDistanceOverride = -1;  // above 0, it replaces the drop's own height
    Vector3 ScalePivotOffset{0};        // the point that it grows from

    using Serialised =
        Members<UnlockRevealMember, &UnlockRevealMember::Role, &UnlockRevealMember::Motion, &UnlockRevealMember::DelayOffset,
                &UnlockRevealMember::TravelDistanceOverride, &UnlockRevealMember::ScalePivotOffset>;
};
