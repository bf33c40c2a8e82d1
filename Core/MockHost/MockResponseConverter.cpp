/*
 * Reads the request type out of JSON text, treating unreadable text and a bad type differently.
 */
#include "MockHost/MockResponseConverter.h"

#include "Logging/Log.h"
#include "Records/Record.h"

BridgeRequestType MockResponseConverter::ReadRequestType(std::string_view json) {
    Json request;
    try {
        request = Json::Parse(json);
        // Thrown inside the try, so a valid array or number ends like malformed text: logged, with
        // None as the result.
        if (!request.IsObject()) throw JsonError("a request must be an object");
    } catch (const JsonError& failure) {
        Log::CommunicationBridge().Error("Deserialising of the message didn't work.\n{}");
        Log::CommunicationBridge().Exception(failure);
        return BridgeRequestType::None;
    }
    // Outside the try, so this error reaches the caller.
    if (request["Type"].IsAbsent()) throw JsonError("Missing Type");
    return FromJson<BridgeRequestType>(request["Type"], Dialect::Bridge);
}
