/*
 * Turns requests into JSON text and received frames into response variants. ReadKind serves both
 * the animation inputs and the responses: it logs a type that none of the kinds carries, then
 * leaves the filling of the value to ReadVariant.
 */
#include "Conversation/VideoCallRequests.h"
#include "Conversation/VideoCallResponses.h"
#include "Korvalin/KorvalinServiceJsonConvert.h"
#include "Logging/Log.h"

namespace {

// Kinds told apart by "type", the first of them the one that takes the rest. The log hears of types that nobody knows.
template <class... Kinds>
void ReadKind(const Json& json, std::variant<Kinds...>& value, const JsonPlace& place, const char* name) {
    const std::string& type = json["type"].Text();
    // The fold compares the type with each kind's TypeName. "recap" matches a response kind and
    // "unknown" does too, so neither is logged.
    if (!((type == Kinds::TypeName) || ...) && !type.empty())
        Log::Engine().Error("Unknown discriminator '" + type + "' for " + name + "; falling back to default type.");
    ReadVariant(json, value, place);
}

}  // namespace

void JsonForm<VideoCallChatMessageAnimationInput>::Read(const Json& json, VideoCallChatMessageAnimationInput& value,
                                                        const JsonPlace& place) {
    ReadKind(json, value, place, "VideoCallChatMessageAnimationInput");
}

Json JsonForm<VideoCallChatMessageAnimationInput>::Write(const VideoCallChatMessageAnimationInput& value, Dialect dialect) {
    return std::visit(
        [&]<class K>(const K& kind) {
            // The fallback kind has an empty TypeName, so its type is written as the variant's own
            // name; a trigger writes "trigger".
            return WithType(WriteValue(kind, dialect), K::TypeName.empty() ? "VideoCallChatMessageAnimationInput" : K::TypeName);
        },
        value);
}

std::string WriteRequest(const UnifiedRequestMessage& message) { return KorvalinServiceJsonConvert::SerializeObject(message); }

std::optional<UnifiedResponseMessage> ReadResponse(const std::string& frame) {
    const Json json = Json::Parse(frame);
    // Checked before ReadKind, which expects an object with a type.
    if (json.IsNull()) return std::nullopt;
    UnifiedResponseMessage message;
    ReadKind(json, message, JsonPlace(Dialect::Backend), "UnifiedResponseMessage");
    return message;
}
