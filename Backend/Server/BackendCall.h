#pragma once
#include "Records/Json.h"
#include "Web/WebHeaders.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// One request as a route's handler sees it.
struct BackendCall {
    std::string Verb;
    std::string Path;
    std::vector<std::string> Arguments;  // what stood in the places {0}, {1}, … of the route's path
    std::map<std::string, std::string> Query;
    WebHeaders Headers;
    std::string Body;         // decompressed
    std::int64_t UserId = 0;  // the learner whose token came with the call; 0 where none is asked for
};

// What the handler says to it.
struct BackendAnswer {
    int Status = 200;
    std::string Body;
    WebHeaders Headers;

    BackendAnswer() = default;
    BackendAnswer(int status, std::string body = {}) : Status(status), Body(std::move(body)) {}
    BackendAnswer(const Json& body) : Body(body.Print()) {}
};
