#pragma once
#include <string>
#include <string_view>

// Where the app's backend is. The host sets it once, before anything is sent.
struct KorvalinApiConfig {
    inline static std::string BaseUrl = "https://api.korvalin.example";  // scheme and host, no path
    // The same server for WebSockets.
    static std::string BaseWebsocketUrl() { return "ws" + BaseUrl.substr(4); }
    static constexpr std::string_view ApiVersion = "2023-05-23";
};
