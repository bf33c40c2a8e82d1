#pragma once
#include <functional>
#include <string_view>

class Json;
class JsonPlace;
class SceneObject;

// The call that a listener in a scene file stands for. It does nothing once its target is destroyed.
// An unknown operation, a target without the component and a constant of the wrong kind are JsonErrors.
std::function<void()> BindAuthoredOperation(std::string_view name, SceneObject& target, const Json& constant,
                                            const JsonPlace& listener);
