#pragma once

class WebHeaders;

// Tells the backend which of its services to use, if somebody set that.
class IServiceMappingProvider {
public:
    virtual ~IServiceMappingProvider() = default;
    // To the headers of an HTTP request, or of a socket's opening request.
    virtual void Apply(WebHeaders& headers) const = 0;
};
