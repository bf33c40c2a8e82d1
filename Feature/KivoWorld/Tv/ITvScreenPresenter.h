#pragma once
#include "Messaging/Event.h"
#include "Tasks/Task.h"
#include "Tv/ITvImageCatalog.h"

class Sprite;

enum class TvScreenAction { Exit, Previous, Next };

class ITvScreenView {
public:
    virtual ~ITvScreenView() = default;
    virtual void Show() = 0;
    // Instead of a programme.
    virtual void ShowMessage(const std::string& message) = 0;
    virtual void Hide() = 0;
    virtual void SetShowNavigationEnabled(bool enabled) = 0;
    virtual void SetTitle(const std::string& title) = 0;
    virtual void SetCaption(const std::string& text) = 0;
    virtual void ClearCaption() = 0;
    virtual void SetImage(const Sprite* still) = 0;  // null is a black screen
    virtual Task<TvScreenAction> WaitForActionAsync(CancelToken token) = 0;
};

// Plays the shows of a TV, one at a time, and remembers the last: that resting show stays on while nobody watches.
class ITvScreenPresenter {
public:
    virtual ~ITvScreenPresenter() = default;
    // Until the learner leaves. One run at a time.
    virtual Task<> RunAsync(Ref<ITvScreenView> view, std::string tvKey, CancelToken token) = 0;
    virtual Event<std::string>& RestingShowChanged() = 0;                      // with the TV's key
    virtual TvImageUrls TryGetRestingImageUrls(const std::string& tvKey) = 0;  // null when it has no show, or that no stills
};
