#pragma once
#include "Content/NarrelPayload.h"
#include "Conversation/VideoCallResponses.h"
#include "Tasks/Task.h"

// One message of a character in a spoken exchange.
struct NpcReply {
    std::string Text;
    std::string TtsData;  // MP3, as base64
    std::vector<WordBoundary> WordBoundaries;
    std::optional<Task<std::optional<HintPayload>>> Hints;  // they come later, if any are expected
};

// Replies are told apart by identity.
using NpcReplyRef = std::shared_ptr<const NpcReply>;
