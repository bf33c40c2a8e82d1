/*
 * Advances the joined widgets in the loop's Animation phase and refreshes the joined panels in its
 * Interface phase. Artboards come from the makers registered for an asset; where two share a name,
 * the one added first is taken.
 */
#include "Widgets/VectaPlayer.h"

#include "Loop/Loop.h"
#include "Tasks/Guarded.h"
#include "Widgets/VectaPanel.h"
#include "Widgets/VectaWidget.h"

#include <algorithm>

VectaPlayer::VectaPlayer(Loop& loop) {
    loop.On(Phase::Animation, *this, [this, &loop] { Advance(loop.Time().Delta()); });
    loop.On(Phase::Interface, *this, [this] { Draw(); }, -1);  // before the canvases build their meshes
}

std::shared_ptr<VectaArtboard> VectaPlayer::Make(const std::string& asset, const std::string& artboard,
                                                 const Living& owner) const {
    const auto found = _artboards.find(asset);
    if (found == _artboards.end()) return nullptr;
    for (const auto& [name, make] : found->second)
        if (artboard.empty() || name == artboard) return make(owner);
    return nullptr;
}

void VectaPlayer::Leave(VectaWidget& widget) { std::erase(_widgets, &widget); }

// Widgets may come and go while others tell of their events.
void VectaPlayer::Advance(float seconds) {
    _advancing = _widgets;
    // The copy keeps this loop valid when an event makes a widget join or leave. The search in
    // _widgets skips one that has left meanwhile; one that has just joined waits for the next
    // call.
    for (VectaWidget* widget : _advancing)
        if (std::ranges::find(_widgets, widget) != _widgets.end())
            Guarded([&] { widget->Advance(seconds); }, "The widget", typeid(*widget));
}

void VectaPlayer::Draw() {
    for (VectaPanel* panel : _panels) Guarded([&] { panel->Refresh(); }, "The panel", typeid(*panel));
}
