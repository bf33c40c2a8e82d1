#pragma once
#include "Records/Json.h"
#include "Records/OrderedMap.h"
#include "Services/HttpMethod.h"

#include <string>

// How a route's parameters travel.
enum class ParameterEncoding { Empty, UrlEncodedInUrl, Json, FormBody, CompressedJson };

// Path, verb and parameters of a backend route.
struct ApiRouteDetails {
    std::string ApiEndpoint;  // begins with "/"
    HttpMethod Method = HttpMethod::GET;
    ParameterEncoding Encoding = ParameterEncoding::Empty;
    OrderedMap<std::string, Json> Parameters;
};
