#pragma once
#include "Services/ApiRouteDetails.h"
#include "Web/WebRequest.h"

// Turns a route's parameters into a request, in the way that the route asks for.
struct ParameterEncoder {
    static WebRequest ApplyEncoding(const std::string& fullUrl, HttpMethod method, ParameterEncoding encoding,
                                    const OrderedMap<std::string, Json>& parameters);

    // "a=1&b=x%20y", sorted by key.
    static std::string BuildQueryString(const OrderedMap<std::string, Json>& parameters);
    // Raw DEFLATE, without a header.
    static std::string CompressDeflate(const std::string& bytes);
};
