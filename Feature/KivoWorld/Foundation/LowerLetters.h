#pragma once
#include <string>
#include <string_view>

// Lowers the letters of every script, whatever the learner's language: "PIÑA" becomes "piña".
std::string LowerLetters(std::string_view text);
