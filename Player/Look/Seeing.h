// Each function adds to a sight what one kind of content shows.
#pragma once
#include "Look/Sight.h"

class Engine;
class View;

void SeeDocuments(Engine& engine, Sight& sight);
void SeeCanvases(Engine& engine, Sight& sight);
void SeeWorld(Engine& engine, Sight& sight);

// Below this a thing counts as invisible, and from the other on it hides what is behind it.
inline constexpr float FaintestAlpha = 0.1f, OpaqueAlpha = 0.95f;

// Without rich text tags and surrounding white space.
std::string ReadableText(std::string_view text);
// The rectangle on the screen around points of the world. What is behind the camera lies far outside, on its own side.
Rect ScreenAreaOf(const std::vector<Vector3>& points, const View& view);
