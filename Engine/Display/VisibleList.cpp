/*
 * Keeps drawables in the order of their arrival. Leaving only blanks a slot; the next showing or
 * preloading first closes the gaps and renumbers the slots.
 */
#include "Display/VisibleList.h"

#include <algorithm>
#include <utility>

void VisibleList::Add(IVisible& visible) {
    if (visible._list) visible._list->Remove(visible);
    visible._list = this;
    visible._slot = _slots.size();
    _slots.push_back(&visible);
}

void VisibleList::Remove(IVisible& visible) {
    if (visible._list != this) return;
    visible._list = nullptr;
    _slots[visible._slot] = nullptr;
    _hasGaps = true;
}

void VisibleList::Show(DrawList& list, const View& view) {
    CloseGaps();
    for (IVisible* visible : _slots) visible->Show(list, view);
}

void VisibleList::PreloadNewcomers(GraphicsDevice& device) {
    CloseGaps();
    while (_preloaded < _slots.size()) _slots[_preloaded++]->Preload(device);
}

void VisibleList::CloseGaps() {
    if (!std::exchange(_hasGaps, false)) return;
    // Has to be counted before the blanks are erased: of 5 preloaded slots with 2 blank, 3 remain.
    _preloaded -= std::size_t(std::count(_slots.begin(), _slots.begin() + std::ptrdiff_t(_preloaded), nullptr));
    std::erase(_slots, nullptr);
    for (std::size_t slot = 0; slot < _slots.size(); ++slot) _slots[slot]->_slot = slot;
}
