#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "Npc/NpcKey.h"
#include "Tasks/Task.h"

// Gives the characters their voices, one at a time: a new one cuts the one before. While a voice plays, its character is
// announced as talking. Cancellation and failures end a call with false.
class ITtsService {
public:
    virtual ~ITtsService() = default;

    // How far the voice has got; -1 while none plays.
    virtual float PlaybackTimeSeconds() const = 0;
    // True when speech played to its end, and never for a character who only makes sounds. A replay repeats the last sound.
    virtual Task<bool> SpeakAsync(DialogueLine line, NpcKey npcKey, bool replay, CancelToken token) = 0;
    virtual Task<bool> SpeakAsync(NpcKey npcKey, std::string base64Mp3Data, CancelToken token) = 0;
    virtual bool CanSpeak(const DialogueLine& line) const = 0;
    virtual void Stop() = 0;
};
