#include "Korvalin/KorvalinResponseParser.h"

NetworkClientError KorvalinResponseParser::ErrorOf(int statusCode) {
    using enum NetworkClientError;
    switch (statusCode) {
        case 400:
            return RouteError;
        case 401:
            return PermissionErrorLoggedOut;
        case 403:
            return PermissionErrorLoggedIn;
        case 404:
            return ResourceNotFound;
        case 408:  // like 429 the service's trouble, not the request's
        case 429:
            return ServerError;
        case 410:
            return DeprecatedRoute;
        case 422:
            return JsonSchemaValidationError;
        default:
            break;
    }
    if (statusCode >= 200 && statusCode < 300) return None;
    if (statusCode >= 500 && statusCode < 600) return ServerError;
    return ParseError;  // such as a redirect that leads nowhere, or a status that no route uses
}
