#pragma once
#include <string>

// A random one in its usual form: 36 characters, lower case, with hyphens.
std::string NewUuid();
