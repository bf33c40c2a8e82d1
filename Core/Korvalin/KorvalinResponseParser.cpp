#include "Korvalin/KorvalinResponseParser.h"

NetworkClientError KorvalinResponseParser::ErrorOf(int statusCode) {
    using enum NetworkClientError;
    switch (statusCode) {
        case 401:
            return PermissionErrorLoggedOut;
        case 403:
            return PermissionErrorLoggedIn;
        case 404:
            return ResourceNotFound;
        case 410:
            return DeprecatedRoute;
        case 422:
            return JsonSchemaValidationError;
        default:
            break;
    }
    if (statusCode >= 200 && statusCode < 300) return None;
    if (statusCode >= 400 && statusCode < 500) return RouteError;
    if (statusCode >= 500 && statusCode < 600) return ServerError;
    return ParseError;  // such as a redirect that leads nowhere
}
