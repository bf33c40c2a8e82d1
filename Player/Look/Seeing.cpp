/*
 * Turns marked-up text into plain words and points of the world into screen rectangles, for use by
 * the walks over the different kinds of content.
 */
#include "Look/Seeing.h"

#include "Display/View.h"
#include "Text/RichText.h"

#include <limits>

std::string ReadableText(std::string_view text) {
    std::string plain = RichText::Parse(text, 1).Plain;
    // For a text of blanks alone npos + 1 is 0, so this erases everything and the next line finds
    // nothing left.
    plain.erase(plain.find_last_not_of(" \n") + 1);
    return plain.erase(0, plain.find_first_not_of(" \n"));
}

Rect ScreenAreaOf(const std::vector<Vector3>& points, const View& view) {
    Vector2 min(std::numeric_limits<float>::max()), max = -min;
    for (const Vector3& point : points) {
        const Vector3 seen = view.WorldToScreen(point), way = point - view.Position();
        // The 0.1 keeps the vector from being zero for a point straight behind, which can't be
        // normalized; such a point goes 100 screens down.
        const Vector2 sideways(glm::dot(way, view.Right()), glm::dot(way, view.Up()) - 0.1f);
        const Vector2 place = seen.z < 0 ? view.Pixels() * (0.5f + 100.0f * glm::normalize(sideways)) : Vector2(seen);
        min = glm::min(min, place);
        max = glm::max(max, place);
    }
    // A single point still gets one pixel each way.
    return Rect::Between(min, glm::max(max, min + 1.0f));
}
