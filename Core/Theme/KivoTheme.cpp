/*
 * Keeps the process-wide mode and tells listeners when it really changes.
 */
#include "Theme/KivoTheme.h"

void KivoTheme::SetMode(KivoThemeMode mode) {
    if (mode == _mode) return;
    _mode = mode;
    Changed().Raise(mode);
}

Event<KivoThemeMode>& KivoTheme::Changed() {
    // Built on the first call, so subscribers do not depend on the order in which statics are set
    // up.
    static Event<KivoThemeMode> changed;
    return changed;
}

void KivoTheme::Reset() {
    _mode = KivoThemeMode::Light;
    Changed().Clear();
}
