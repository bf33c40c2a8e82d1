#pragma once

// Why a backend call failed. The numbers travel in results.
enum class NetworkClientError {
    None,
    RouteError,                 // 400
    PermissionErrorLoggedOut,   // 401
    PermissionErrorLoggedIn,    // 403
    ResourceNotFound,           // 404
    JsonSchemaValidationError,  // 422
    DeprecatedRoute,            // 410
    ServerError,                // 500 to 599, 408 and 429
    ConnectionError,            // no answer, or one that couldn't be decoded
    ParseError,                 // the answer isn't what the route promises
    Unknown,
};
