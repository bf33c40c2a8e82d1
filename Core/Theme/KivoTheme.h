#pragma once
#include "Messaging/Event.h"

enum class KivoThemeMode { Light, Dark };

// The host app's layout, light or dark, for the whole process.
class KivoTheme {
public:
    static KivoThemeMode Mode() { return _mode; }
    static bool IsLight() { return _mode == KivoThemeMode::Light; }
    static bool IsDark() { return _mode == KivoThemeMode::Dark; }

    // Listeners already see the new mode. Nobody is told of the present one again.
    static void SetMode(KivoThemeMode mode);
    static Event<KivoThemeMode>& Changed();

    // Light, with no listeners: as before the first scene.
    static void Reset();

private:
    inline static KivoThemeMode _mode = KivoThemeMode::Light;
};
