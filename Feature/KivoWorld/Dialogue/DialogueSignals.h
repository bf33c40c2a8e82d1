// What dialogue scripts ask the rest of the world for.
#pragma once
#include "Foundation/SceneId.h"

#include <string>

struct AcceptQuestDialogueSignal {
    std::string QuestKey;
};
struct CompleteQuestDialogueSignal {
    std::string QuestKey;
    std::string Result;
};
struct RetryQuestDialogueSignal {
    std::string QuestKey;
};
struct CompleteOnboardingStepDialogueSignal {
    std::string Step;
};
struct GrantItemDialogueSignal {
    std::string ItemPath;
};
struct RevokeItemDialogueSignal {
    std::string ItemPath;
};
// Names no item, unlike the signals that grant and revoke one.
struct PutAwayItemDialogueSignal {};
struct PointAtDialogueSignal {
    std::string Element;
};
// Visible starts out false, so a signal that sets only Element asks for hiding.
struct UiVisibilityDialogueSignal {
    std::string Element;
    bool Visible = false;
};
// The leading :: keeps the type apart from the member that has its name.
struct LoadSceneCompositionRequestSignal {
    ::SceneId SceneId = SceneId::None;
};
struct EndSessionDialogueSignal {};
