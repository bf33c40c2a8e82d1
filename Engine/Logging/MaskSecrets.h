#pragma once
#include <string>
#include <string_view>

// A payload for the log: the values of members whose names end with token, jwt, password or authorization read "***". Also works
// on text that isn't valid JSON, and on JSON inside a JSON text.
std::string MaskSecrets(std::string_view json);
