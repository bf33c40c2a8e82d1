// The faces that everything is written with: those that the app brings along and no others, so that texts look the same on every
// machine. Pictures and artboards know no engine, so they belong to the process.
#pragma once
#include <memory>
#include <string>
#include <string_view>

typedef struct _PangoFontMap PangoFontMap;
typedef struct _cairo_font_face cairo_font_face_t;

struct AppFonts {
    // Whatever is made from now on uses the fonts in this folder and its rules, fonts.conf.
    static void Load(const std::string& folder);

    // Empty if there is none.
    static std::string FileOf(std::string_view family);
    // For one thread.
    static std::shared_ptr<PangoFontMap> NewMap();
    // The app's own face; null if there is no font at all.
    static std::shared_ptr<cairo_font_face_t> Bold();
};
