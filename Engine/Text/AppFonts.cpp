/*
 * Keeps one fontconfig configuration for the whole process, filled from one folder's font files
 * and its fonts.conf, and serves lookups, Pango font maps and a bold Cairo face from it. Load
 * swaps the configuration under the mutex; the other calls take a shared pointer through Loaded,
 * so a swap doesn't pull it away from under them. Whoever asks before the first Load gets a
 * configuration read from an empty path.
 */
#include "Text/AppFonts.h"

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <vector>

#include <cairo/cairo-ft.h>
#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>

namespace {

std::mutex mutex;
std::string loadedFolder;
std::shared_ptr<FcConfig> loaded;

const FcChar8* Text(const char* text) { return reinterpret_cast<const FcChar8*>(text); }

std::shared_ptr<FcConfig> Read(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    // With an error code, a folder that can't be opened gives an empty range instead of an
    // exception.
    std::error_code noFolder;  // a text that misses its face says so
    for (const auto& entry : std::filesystem::directory_iterator(folder, noFolder))
        if (entry.path().extension() == ".ttf" || entry.path().extension() == ".otf") files.push_back(entry.path());
    // A directory lists its entries in no fixed order, so without sorting the choice could differ
    // between machines.
    std::ranges::sort(files);  // of equally good faces the first is taken

    const std::shared_ptr<FcConfig> fonts(FcConfigCreate(), &FcConfigDestroy);
    const auto rules = absolute(folder / "fonts.conf");  // it looks for others among the machine's rules
    // FcFalse: a missing rules file is no reason to complain.
    FcConfigParseAndLoad(fonts.get(), Text(rules.c_str()), FcFalse);
    for (const auto& file : files) FcConfigAppFontAddFile(fonts.get(), Text(file.c_str()));
    return fonts;
}

std::shared_ptr<FcConfig> Loaded() {
    const std::lock_guard lock(mutex);
    if (!loaded) loaded = Read({});
    return loaded;
}

}  // namespace

void AppFonts::Load(const std::string& folder) {
    const std::lock_guard lock(mutex);
    if (loaded && folder == loadedFolder) return;
    loaded = Read(folder);
    loadedFolder = folder;
}

// Compares the exact spelling, upper and lower case included, with the first family name of each
// added file.
std::string AppFonts::FileOf(std::string_view family) {
    const auto fonts = Loaded();
    const FcFontSet* set = FcConfigGetFonts(fonts.get(), FcSetApplication);
    const auto textOf = [](FcPattern* font, const char* property) {
        FcChar8* text = nullptr;
        FcPatternGetString(font, property, 0, &text);
        return std::string(text ? reinterpret_cast<const char*>(text) : "");
    };
    for (int i = 0; set && i < set->nfont; ++i)
        if (textOf(set->fonts[i], FC_FAMILY) == family) return textOf(set->fonts[i], FC_FILE);
    return {};
}

std::shared_ptr<PangoFontMap> AppFonts::NewMap() {
    const std::shared_ptr<PangoFontMap> map(pango_cairo_font_map_new(), &g_object_unref);
    // The shared pointer ends with this statement; the font map takes its own reference to the
    // configuration.
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(map.get()), Loaded().get());
    return map;
}

std::shared_ptr<cairo_font_face_t> AppFonts::Bold() {
    const auto fonts = Loaded();
    const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> wanted(
        FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, "Quicksand", FC_WEIGHT, FcTypeInteger, FC_WEIGHT_BOLD, nullptr),
        &FcPatternDestroy);
    // Matching needs both substitutions first: the rules of the configuration, then the defaults
    // for what is still open. The match is the nearest font, which may be of another family.
    FcConfigSubstitute(fonts.get(), wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result;
    const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> found(FcFontMatch(fonts.get(), wanted.get(), &result),
                                                                        &FcPatternDestroy);
    if (!found) return nullptr;
    return {cairo_ft_font_face_create_for_pattern(found.get()), &cairo_font_face_destroy};
}
