#pragma once
#include <concepts>
#include <string>

enum class BridgeRequestType { None, Handshake };

// A request that tells its kind.
template <class T>
concept IRequestPayload = std::same_as<decltype(T::Type), BridgeRequestType>;

// A greeting across the bridge, and its reply.
struct BridgeHandshake {
    struct Request {
        BridgeRequestType Type = BridgeRequestType::Handshake;
        std::string Message;
    };
    struct Response {
        std::string Message;
    };
};
static_assert(IRequestPayload<BridgeHandshake::Request>);
