#pragma once

// The backend has confirmed a completion that can't be celebrated any more: it is from an earlier visit, or its answer came after
// the player state had been read anew.
struct LateQuestCompletionSignal {};
