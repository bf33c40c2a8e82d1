#pragma once
#include <cstdint>
#include <span>
#include <string>

// One channel.
std::string EncodeMp3(std::span<const std::int16_t> samples, int sampleRate);
