#pragma once
#include "Records/JsonForm.h"

#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

// A place in the exchange. Only the backend makes them up.
struct Anchor {
    std::int64_t RequestId = 0, ResponseId = 0, SegmentIndex = 0;
    bool operator==(const Anchor&) const = default;
};

// Inputs of an animation; one of a kind that we don't know keeps its name.
struct AnimationInputTrigger {
    static constexpr std::string_view TypeName = "trigger";
    std::string Name;
};
struct AnimationInputNumber {
    static constexpr std::string_view TypeName = "number";
    std::string Name;
    float Value = 0;
};
struct AnimationInputBoolean {
    static constexpr std::string_view TypeName = "boolean";
    std::string Name;
    bool Value = false;
};
struct AnimationInput {
    static constexpr std::string_view TypeName = "";
    std::string Name;
};
using VideoCallChatMessageAnimationInput =
    std::variant<AnimationInput, AnimationInputTrigger, AnimationInputNumber, AnimationInputBoolean>;

template <>
struct JsonForm<VideoCallChatMessageAnimationInput> {
    static void Read(const Json& json, VideoCallChatMessageAnimationInput& value, const JsonPlace& place);
    static Json Write(const VideoCallChatMessageAnimationInput& value, Dialect dialect);
};

struct VideoCallChatMessageAnimationSequence {
    std::string Type;  // the sequence's name
    std::vector<VideoCallChatMessageAnimationInput> Inputs;
};

// One line of the conversation so far.
struct VideoCallChatMessage {
    std::string Role;  // "system", "user" or "assistant"
    std::string Content;
    std::optional<VideoCallChatMessageAnimationSequence> AnimationData = {};

    static constexpr Wire WireNames[] = {{"AnimationData", "", OmitAbsent}};
};
