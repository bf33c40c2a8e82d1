#pragma once
#include <exception>
#include <string>

// The functions that led here, innermost first, one a line.
std::string CaptureStackTrace();

// The same for the place where an exception was thrown. Empty for one that never was, or that a shared library threw.
std::string StackTraceOf(const std::exception& failure);
