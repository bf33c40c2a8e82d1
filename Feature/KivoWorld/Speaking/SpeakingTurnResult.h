#pragma once
#include "Speaking/NpcReply.h"

// What the character answers to one turn of the learner.
struct SpeakingTurnResult {
    std::string Transcription;  // what the learner said last
    std::vector<NpcReplyRef> NpcReplies;
    bool IsConcluded = false;
    int ConclusionIndex = -1;  // counts the node's available options without the fallback
    std::string ConclusionPayload;
};
