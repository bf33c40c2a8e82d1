// The kinds of action that scene files can name.
#include "AnimSequencer/Actions/CustomAction.h"
#include "AnimSequencer/Actions/ParticleAction.h"
#include "AnimSequencer/Actions/PropertyActions.h"
#include "Scene/ComponentTypes.h"

void JsonForm<std::shared_ptr<UIAnimAction>>::Read(const Json& json, std::shared_ptr<UIAnimAction>& action,
                                                   const JsonPlace& place) {
    // Cleared first, so that a null in the file leaves no action even if the pointer held one
    // before.
    action = nullptr;
    if (json.IsNull()) return;
    // Holds whichever kind was read by value. A new kind of action must be listed here before a
    // scene file can name it.
    std::variant<PropertyAction<PositionProperty>, PropertyAction<RotationProperty>, PropertyAction<ScaleProperty>,
                 PropertyAction<SizeProperty>, PropertyAction<ActiveProperty>, PropertyAction<AlphaProperty>,
                 PropertyAction<ColorProperty>, PropertyAction<FillAmountProperty>, ParticleAction, CustomAction>
        kind;
    ReadValue(json, kind, place);
    // Moves the value into a shared object of its concrete type, which the caller then knows only
    // as a UIAnimAction.
    std::visit([&]<class Action>(Action& read) { action = std::make_shared<Action>(std::move(read)); }, kind);
}
