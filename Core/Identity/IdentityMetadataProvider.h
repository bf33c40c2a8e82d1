#pragma once
#include "Identity/IServiceMetadataProvider.h"

#include <optional>

class IdentityMetadataProvider final : public IServiceMetadataProvider {
public:
    // The host's own user agent; without one, a fixed one is sent.
    void SetUserAgent(std::optional<std::string> agent) { _userAgent = std::move(agent); }

    std::string GetUserAgent() const override;
    std::string GetAcceptLanguage() const override;
    std::string GetDefaultEncoding() const override { return "gzip;q=1.0,compress;q=0.5"; }

    // For an interface culture such as "pt-BR" and its parent; either may be empty.
    static std::string AcceptLanguage(const std::string& culture, const std::string& parent);

private:
    std::optional<std::string> _userAgent;
};
