#pragma once
#include "Speaking/NpcReply.h"

// What came of one turn of the learner.
struct SpeakingTurnResult {
    std::string Transcription;  // empty when the turn failed, and for a repeat
    std::vector<NpcReplyRef> NpcReplies;
    bool IsConcluded = false;
    bool CaptureFailed = false;
    int ConclusionIndex = -1;  // counts the node's available options without the fallback
    std::string ConclusionPayload;
};
