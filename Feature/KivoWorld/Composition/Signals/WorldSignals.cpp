// Each domain lists its own signals, beside its services: Quest/QuestServices.cpp.
#include "Composition/Signals/WorldSignals.h"

// Declared here by hand, so this list needs no header from each domain. A definition whose name or
// parameters differ from its line here shows up only when the program is linked.
void AddDialogueSignals(Scope& scope);
void AddFlashcardSignals(Scope& scope);
void AddFriendshipSignals(Scope& scope);
void AddGemSignals(Scope& scope);
void AddInputSignals(Scope& scope);
void AddInteractionSignals(Scope& scope);
void AddInterfaceSignals(Scope& scope);
void AddInventorySignals(Scope& scope);
void AddMiniGameSignals(Scope& scope);
void AddNpcSignals(Scope& scope);
void AddPlayerStateSignals(Scope& scope);
void AddQuestSignals(Scope& scope);
void AddSceneSignals(Scope& scope);
void AddSessionSignals(Scope& scope);
void AddSpeakingSignals(Scope& scope);
void AddWorldCameraSignals(Scope& scope);
void AddWorldLevelSignals(Scope& scope);

// A new domain needs both its declaration above and a call here. With the call left out the code
// still builds, but the signals of that domain are not added to the scope.
void AddWorldSignals(Scope& scope) {
    AddDialogueSignals(scope);
    AddFlashcardSignals(scope);
    AddFriendshipSignals(scope);
    AddGemSignals(scope);
    AddInputSignals(scope);
    AddInteractionSignals(scope);
    AddInterfaceSignals(scope);
    AddInventorySignals(scope);
    AddMiniGameSignals(scope);
    AddNpcSignals(scope);
    AddPlayerStateSignals(scope);
    AddQuestSignals(scope);
    AddSceneSignals(scope);
    AddSessionSignals(scope);
    AddSpeakingSignals(scope);
    AddWorldCameraSignals(scope);
    AddWorldLevelSignals(scope);
}
