/*
 * Switches children on and off as pages, wrapping at both ends.
 */
#include "Gallery/GalleryPages.h"

void GalleryPages::Turn(int pages) {
    const auto& all = Object().Children();
    all[_shown]->SetActive(false);
    // From page 0 of 4, -1 gives 3.
    _shown = (_shown + pages + int(all.size())) % int(all.size());
    all[_shown]->SetActive(true);
    _title->SetText(all[_shown]->Name);
}
