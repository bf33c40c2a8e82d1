/*
 * Wires the speaking feature into a dependency scope. One function adds its signals, the other
 * binds the concrete classes to the interfaces their users ask for: the voice service takes the
 * transcript provider and the conversation, and the presenter takes the voice service. The world's
 * settings supply the API config, the voice map and the sound for a correct answer.
 */
#include "Audio/ISfxManager.h"
#include "Audio/Voices/ITtsService.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/ContentDebugSettings.h"
#include "Conversation/ParlavoService.h"
#include "Conversation/ParlavoSocket.h"
#include "Identity/IUserCredentialsStore.h"
#include "Messaging/SignalRows.h"
#include "Npc/NpcDisplayNames.h"
#include "Quest/IDialogueNodeSpeakingInfoIndex.h"
#include "Shop/IShopManager.h"
#include "Speaking/Capture/BridgeSpeakingTranscriptProvider.h"
#include "Speaking/Conversation/ParlavoSpeakingConversation.h"
#include "Speaking/Conversation/ParlavoVoiceMap.h"
#include "Speaking/ISpeakingExerciseExtension.h"
#include "Speaking/SpeakingCaptionSettings.h"
#include "Speaking/SpeakingExercisePresenter.h"
#include "Speaking/SpeakingVoiceService.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "Web/WebSockets.h"

void AddSpeakingSignals(Scope& scope) {
    AddSignals<SpeakingExerciseStartedSignal, SpeakingExerciseCompletedSignal, WordsSpokenSignal, ShowErrorSignal>(scope);
}

void AddSpeakingServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<ParlavoSocket>().As<IParlavoSocket>().Eager();
    scope.Register<ParlavoService>().As<IParlavoService>().EntryPoint();
    scope.RegisterValue(settings.AiApiConfig);
    scope.RegisterValue(settings.ParlavoVoiceMap);
    scope.Register<SpeakingCaptionSettings>().As<ISpeakingCaptionSettings>();
    scope.Register<BridgeSpeakingTranscriptProvider>().As<ISpeakingTranscriptProvider>();
    scope.Register<ParlavoSpeakingConversation>().As<ISpeakingConversation>();
    scope.Register<SpeakingVoiceService>().As<ISpeakingVoiceService>();
    // The sound goes in by name, as its type alone wouldn't say which asset is meant. The name
    // must match the one in the presenter's constructor, or the parameter has nothing to bind to.
    scope.Register<SpeakingExercisePresenter>(Named<"correctAnswerSfx", Asset<SfxAsset>>{settings.CorrectAnswerSfx})
        .As<ISpeakingExercisePresenter>();
}
