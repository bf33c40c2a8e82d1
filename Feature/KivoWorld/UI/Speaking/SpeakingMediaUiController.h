#pragma once
#include "Speaking/ISpeakingMediaView.h"
#include "UI/Speaking/SpeakingMediaView.h"

#include <map>

class IScreenVectaPanelProvider;
class ITtsService;

// Makes the captions of the view beside it follow the character's voice, and lays the hints over them when those come.
class SpeakingMediaUiController final : public Component, public IUpdate, public ISpeakingMediaView {
public:
    void Construct(IScreenVectaPanelProvider& vectaPanelProvider, ITtsService& ttsService) {
        _vectaPanelProvider = &vectaPanelProvider;
        _ttsService = &ttsService;
    }
    void Update() override;

    void Show(bool ccEnabled, const std::string& speakerName) override { View().Show(ccEnabled, speakerName); }
    void Hide() override;
    void PrepareCaptions(const std::vector<NpcReplyRef>& replies, bool replay) override;
    Task<> ShowCaptionAsync(NpcReplyRef reply, Task<bool> playback, CancelToken token) override;
    void ClearCc() override;
    void DisableMediaButtons() override { View().DisableMediaButtons(); }
    void EnableMediaButtons() override { View().EnableMediaButtons(); }
    Event<>& OnReplayClicked() override { return _onReplayClicked; }
    Event<>& OnCancelClicked() override { return _onCancelClicked; }
    void SetMicrophoneMissing(bool isMissing) override { View().SetMicrophoneMissing(isMissing); }
    Event<>& OnSpeakingDeclined() override { return View().OnSpeakingDeclined; }

protected:
    void OnStarted() override { View(); }
    void OnEnabled() override;
    void OnDisabled() override { ReleaseSpeaker(); }

private:
    // One caption on screen. Places count bytes of its line.
    struct PresentingCc {
        CaptionLine Line;
        SpeakingMediaView::Caption Caption;
        std::size_t NextWordIndex = 0;
        int SpokenLength = 0;  // never shrinks, so a replay hides nothing
        std::optional<CaptionTiming> CurrentWord = {};
    };
    using Entry = std::shared_ptr<PresentingCc>;

    SpeakingMediaView& View();
    Entry AddCaption(const NpcReplyRef& reply, const CancelToken& token);
    Task<> LoadCaptionHintsAsync(Entry entry, NpcReplyRef reply, CancelToken token);
    void RenderProgress(const PresentingCc& entry);
    void HandleSpeakerVisibility(bool isVisible);
    void ReleaseSpeaker();

    IScreenVectaPanelProvider* _vectaPanelProvider = nullptr;
    ITtsService* _ttsService = nullptr;
    Event<> _onReplayClicked, _onCancelClicked;

    Ref<SpeakingMediaView> _view;
    Ref<SpeakerVectaView> _speakerAnimation;
    std::optional<CancelSource> _captionSet;  // ends all that waits for the present captions
    std::map<NpcReplyRef, Entry> _captions;
    Entry _currentCaption;  // whose voice is playing
};
