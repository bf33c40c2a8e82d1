#pragma once
#include <string_view>
#include <typeinfo>

// Reports the exception that is being handled to the current loop, unless it is a cancellation. The report says who failed: the
// role, and the type's readable name.
void ReportCaught(std::string_view role = {}, const std::type_info& type = typeid(void)) noexcept;

// Calls what somebody else left to be called, such as a listener or a clean-up, for a caller that has to go on in any case.
template <class Function>
void Guarded(Function&& function, std::string_view role = {}, const std::type_info& type = typeid(void)) {
    try {
        function();
    } catch (...) { ReportCaught(role, type); }
}
