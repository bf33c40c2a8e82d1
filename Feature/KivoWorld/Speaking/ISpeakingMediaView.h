#pragma once
#include "Messaging/Event.h"
#include "Speaking/NpcReply.h"

// The captions of what a character says in a spoken exchange.
class ISpeakingMediaView {
public:
    virtual ~ISpeakingMediaView() = default;
    virtual void Show(bool ccEnabled, const std::string& speakerName) = 0;
    virtual void Hide() = 0;
    // A replay keeps the captions that are there.
    virtual void PrepareCaptions(const std::vector<NpcReplyRef>& replies, bool replay) = 0;
    // Follows the voice until the playback ends.
    virtual Task<> ShowCaptionAsync(NpcReplyRef reply, Task<bool> playback, CancelToken token) = 0;
    virtual void ClearCc() = 0;
    virtual void DisableMediaButtons() = 0;
    virtual void EnableMediaButtons() = 0;
    virtual Event<>& OnReplayClicked() = 0;
    virtual Event<>& OnCancelClicked() = 0;

    // While the microphone can't be used, the learner is told so, and offered to go on without speaking.
    virtual void SetMicrophoneMissing(bool isMissing) = 0;
    virtual Event<>& OnSpeakingDeclined() = 0;
};
