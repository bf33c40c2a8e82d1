#pragma once
#include "Web/WebHeaders.h"

#include <string>

enum class WebOutcome {
    Success,
    HttpError,        // the server answered with a status of 400 or above
    ConnectionError,  // no whole answer came: no connection, time-out, refused address, too many redirects, too large
    DecodingError,    // an answer came, but its body could not be decoded
};

// What became of a request.
struct WebResponse {
    WebOutcome Outcome = WebOutcome::ConnectionError;
    int Status = 0;
    WebHeaders Headers;
    std::string Body;
    std::string Error;           // says what went wrong, unless the outcome is a success
    bool HasLeftServer = false;  // a redirect led to another server than the one that was asked
};
