#pragma once
#include <string_view>

struct ServiceMappingConstants {
    static constexpr std::string_view HeaderField = "x-korvalin-service-map";
    static constexpr std::string_view BlackHoleTarget = "black-hole-response-505";

    // Ids of backend services that can be sent elsewhere.
    struct ServiceID {
        static constexpr std::string_view KivoworldBackend = "kivoworld-backend";
    };
};
