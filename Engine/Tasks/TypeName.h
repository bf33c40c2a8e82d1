#pragma once
#include <string>
#include <typeinfo>

// The name of a type as the source writes it. Error classes appear in logs under this name.
std::string TypeName(const std::type_info& type);
