#pragma once
#include "Dialogue/DialogueSession.h"
#include "Tasks/Task.h"

class IGetItemView;
class IGiveItemView;
class INpcDialogueView;
class IShopUIView;
class ISpeakingExerciseView;
class ISpeakingMediaView;

// All that a conversation may show.
struct NpcDialogueViews {
    Ref<INpcDialogueView> Dialogue;
    Ref<ISpeakingExerciseView> Speaking;
    Ref<ISpeakingMediaView> SpeakingMedia;
    Ref<IGetItemView> GetItem;
    Ref<IGiveItemView> GiveItem;
    Ref<IShopUIView> Shop;
};

// Plays one conversation on the screen.
class INpcDialogueRunner {
public:
    virtual ~INpcDialogueRunner() = default;
    // True when it reached its end, false when it was cancelled. Fails with InvalidOperation when no option could be chosen.
    virtual Task<bool> RunAsync(DialogueSession session, NpcDialogueViews views, CancelToken token) = 0;
};
