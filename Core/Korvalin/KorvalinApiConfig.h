#pragma once
#include <string>
#include <string_view>

// Where the app's backend is: scheme and host, no path. The host may set another before anything is sent.
struct KorvalinApiConfig {
    static constexpr const char* UsualBaseUrl = "https://api.korvalin.example";
    inline static std::string BaseUrl = UsualBaseUrl;
    // The same server for WebSockets.
    static std::string BaseWebsocketUrl() { return "ws" + BaseUrl.substr(4); }
    static constexpr std::string_view ApiVersion = "2023-05-23";
};
