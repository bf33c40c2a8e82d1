/*
 * Defines small messages for publishers and subscribers; the reload signal's arrival is its whole
 * content.
 */
#pragma once
#include "Theme/KivoTheme.h"

struct ApplicationPauseSignal {
    bool IsPaused = false;
};

struct KivoThemeChangedSignal {
    KivoThemeMode Mode = KivoThemeMode::Light;
};

struct ApplicationReloadSignal {};
