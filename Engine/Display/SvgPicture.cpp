/*
 * Turns an SVG file into a Picture by letting librsvg draw through Cairo straight into the
 * picture's own pixels. The drawing is read and its size checked before the pixels are allocated.
 * The fonts of the thread are swapped only for the rendering and put back when the function ends.
 */
#include "Display/SvgPicture.h"

#include "Assets/DecodedSize.h"
#include "Text/AppFonts.h"

#include <cmath>
#include <memory>
#include <stdexcept>

#include <cairo.h>
#include <librsvg/rsvg.h>
#include <pango/pangocairo.h>

namespace {

// As long as this lives, librsvg writes on this thread with the app's fonts instead of the host's.
class ThreadFonts {
public:
    ThreadFonts() { pango_cairo_font_map_set_default(PANGO_CAIRO_FONT_MAP(AppFonts::NewMap().get())); }
    ThreadFonts(const ThreadFonts&) = delete;
    ~ThreadFonts() {
        pango_cairo_font_map_set_default(PANGO_CAIRO_FONT_MAP(_before));
        g_object_unref(_before);
    }

private:
    // Initialised before the constructor's body runs, so this is still the map from before the
    // swap. The reference keeps it alive while another takes its place.
    gpointer _before = g_object_ref(pango_cairo_font_map_get_default());
};

}  // namespace

Picture LoadSvg(const std::filesystem::path& file, float scale) {
    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> drawing(rsvg_handle_new_from_file(file.c_str(), &error),
                                                                         &g_object_unref);
    if (!drawing) {
        const std::string reason = error->message;
        g_error_free(error);
        throw std::runtime_error(file.string() + ": " + reason);
    }
    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(drawing.get(), &width, &height))
        throw std::runtime_error(file.string() + ": has no width and height in pixels");
    CheckDecodedSize(file.string(), width * scale, height * scale);

    // Rounded up so that a fraction of a pixel at the edge has room: 10.2 pixels at scale 2 are
    // 20.4, which gives 21.
    Picture picture(int(std::ceil(width * scale)), int(std::ceil(height * scale)));
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.Pixels.data()), CAIRO_FORMAT_ARGB32,
                                            picture.Width, picture.Height, picture.Width * 4),
        &cairo_surface_destroy);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> canvas(cairo_create(surface.get()), &cairo_destroy);
    const RsvgRectangle whole{0, 0, double(picture.Width), double(picture.Height)};
    const ThreadFonts fonts;
    rsvg_handle_render_document(drawing.get(), canvas.get(), &whole, nullptr);
    // Cairo may hold drawing back; the pixels are complete only after this.
    cairo_surface_flush(surface.get());
    return picture;
}
