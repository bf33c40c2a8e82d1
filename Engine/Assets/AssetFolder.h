#pragma once
#include <string>

// The nearest folder named Assets above the running program, so that it can be started from anywhere. Failing that, the one in
// the working directory.
std::string FindAssetFolder();
