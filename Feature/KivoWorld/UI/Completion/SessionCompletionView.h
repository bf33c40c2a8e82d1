#pragma once
#include "Messaging/Event.h"
#include "UI/AbstractDocumentView.h"

class AnimatedTitle;

// A title flies in over the town and pops; then a curtain fades over everything, and stays.
class SessionCompletionView final : public AbstractDocumentView {
public:
    Event<> FadeStarted, FadeEnded;

    // One at a time.
    Task<> PlayAsync(std::string title, CancelToken token);
    void Hide();

protected:
    void Bind(Element& root) override;
    void OnDisabled() override;

private:
    Task<> CelebrateAsync(CancelToken token);
    Task<> FadeOutAsync(CancelToken token);

    float _popDelaySeconds = 3.8f, _titleDelaySeconds = 0.75f;  // both from the start

    std::shared_ptr<Element> _overlay, _curtain;
    std::shared_ptr<AnimatedTitle> _title;
    Completion<> _popCompletion, _fadeCompletion;
    bool _isPlaying = false;

public:
    using Serialised =
        Members<SessionCompletionView, &SessionCompletionView::_popDelaySeconds, &SessionCompletionView::_titleDelaySeconds>;
};
