#pragma once
#include <string>

// The functions that led here, innermost first, one a line.
std::string CaptureStackTrace();
