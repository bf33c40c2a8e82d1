// Finds what lies under a point: the last child first, through transforms and clipping.
#pragma once
#include "Maths/Vector.h"

#include <memory>

class Element;

std::shared_ptr<Element> PickElement(Element& top, Vector2 point);
