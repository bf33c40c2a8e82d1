#pragma once
#include <string>

// What each backend request says about the app and the device.
class IServiceMetadataProvider {
public:
    virtual ~IServiceMetadataProvider() = default;
    virtual std::string GetUserAgent() const = 0;
    virtual std::string GetAcceptLanguage() const = 0;
    virtual std::string GetDefaultEncoding() const = 0;
};
