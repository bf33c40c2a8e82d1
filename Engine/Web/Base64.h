#pragma once
#include <string>
#include <string_view>

// Standard base64 with padding.
std::string EncodeBase64(std::string_view bytes);

// Throws std::invalid_argument for a text that is no base64.
std::string DecodeBase64(std::string_view text);
