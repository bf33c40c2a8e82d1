/*
 * Splits a URL with libcurl's parser and lets through http, https, ws and wss, the unencrypted
 * ones only to loopback hosts. Parse also brings the parts into one form, which IsSameServer
 * relies on when it compares them as plain text.
 */
#include "Web/WebAddress.h"

#include <memory>
#include <stdexcept>

#include <curl/curl.h>

namespace {

bool IsLoopback(const std::string& host) {
    if (host == "localhost" || host == "::1") return true;
    // The check for digits and dots keeps out names such as 127.example.com.
    return host.starts_with("127.") && host.find_first_not_of("0123456789.") == std::string::npos;
}

}  // namespace

WebAddress WebAddress::Parse(const std::string& url) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), curl_url_cleanup);
    // The flag lets curl accept schemes it can't transfer itself; the check of the scheme below
    // narrows them down.
    if (const auto error = curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME))
        throw std::invalid_argument("\"" + url + "\" is no web address: " + curl_url_strerror(error));
    const auto part = [&](CURLUPart which) {
        char* text = nullptr;
        curl_url_get(parsed.get(), which, &text, 0);
        const std::unique_ptr<char, decltype(&curl_free)> owned(text, curl_free);
        return std::string(text ? text : "");
    };

    WebAddress address{part(CURLUPART_SCHEME), part(CURLUPART_HOST), part(CURLUPART_PORT), part(CURLUPART_PATH)};
    const bool isPlain = address.Scheme == "http" || address.Scheme == "ws";
    if (!isPlain && !address.IsEncrypted()) throw std::invalid_argument("\"" + url + "\" is no web address");
    // Must come before the loopback check, which expects ::1 and not [::1].
    if (address.Host.starts_with('[')) address.Host = address.Host.substr(1, address.Host.size() - 2);
    if (isPlain && !IsLoopback(address.Host))
        throw std::invalid_argument("an unencrypted connection to " + address.Host + " is refused");
    if (address.Port.empty()) address.Port = isPlain ? "80" : "443";
    if (const auto query = part(CURLUPART_QUERY); !query.empty()) address.Target += "?" + query;
    return address;
}

bool WebAddress::IsSameServer(const WebAddress& other) const {
    return Scheme == other.Scheme && Host == other.Host && Port == other.Port;
}
