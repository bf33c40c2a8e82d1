#pragma once
#include <string>

// The parts of an http, https, ws or wss address.
struct WebAddress {
    std::string Scheme;
    std::string Host;    // without the brackets of an IPv6 address
    std::string Port;    // the scheme's own when the address names none
    std::string Target;  // path and query

    // Throws std::invalid_argument for an address of another kind, and for one without encryption to another machine.
    static WebAddress Parse(const std::string& url);
    bool IsEncrypted() const { return Scheme == "https" || Scheme == "wss"; }
    bool IsSameServer(const WebAddress& other) const;
};
