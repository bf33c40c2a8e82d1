// Each domain lists its own services, in a file of its folder that is named like Shop/ShopServices.cpp.
#include "Composition/KivoWorldActivityLifecycleScope.h"

#include "Audio/AudioServices.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Composition/Signals/WorldSignals.h"
#include "Injection/Scope.h"

// These functions are declared here and defined in their domains' own files, with no header
// between them. If a definition's parameters change and the line here doesn't, both still compile
// and the mismatch shows up only when the program is linked. The audio function is absent because
// it comes from its header.
void AddBulletinServices(Scope& scope, const KivoWorldSettings& settings);
void AddContentServices(Scope& scope, const KivoWorldSettings& settings);
void AddDialogueServices(Scope& scope, const KivoWorldSettings& settings);
void AddFlashcardServices(Scope& scope, const KivoWorldSettings& settings);
void AddFoundationServices(Scope& scope);
void AddFriendshipServices(Scope& scope);
void AddGemServices(Scope& scope, const KivoWorldSettings& settings);
void AddHostServices(Scope& scope);
void AddInputServices(Scope& scope);
void AddInterfaceServices(Scope& scope);
void AddInventoryServices(Scope& scope);
void AddJournalServices(Scope& scope, const KivoWorldSettings& settings);
void AddLanguageServices(Scope& scope);
void AddMiniGameServices(Scope& scope);
void AddNetworkServices(Scope& scope);
void AddNpcServices(Scope& scope, const KivoWorldSettings& settings);
void AddOnboardingServices(Scope& scope, const KivoWorldSettings& settings);
void AddPlayerStateServices(Scope& scope);
// The one function in this list that also takes a scene object. Configure passes the object that
// this component sits on.
void AddPoolingServices(Scope& scope, const KivoWorldSettings& settings, SceneObject& parent);
void AddPropServices(Scope& scope);
void AddQuestServices(Scope& scope, const KivoWorldSettings& settings);
void AddReactionServices(Scope& scope, const KivoWorldSettings& settings);
void AddReadingServices(Scope& scope, const KivoWorldSettings& settings);
void AddSceneServices(Scope& scope, const KivoWorldSettings& settings);
void AddSessionServices(Scope& scope, const KivoWorldSettings& settings);
void AddShopServices(Scope& scope, const KivoWorldSettings& settings);
void AddSpeakingServices(Scope& scope, const KivoWorldSettings& settings);
void AddTrackingServices(Scope& scope);
void AddTvServices(Scope& scope, const KivoWorldSettings& settings);
void AddUnlockServices(Scope& scope, const KivoWorldSettings& settings);
void AddWidgetServices(Scope& scope, const KivoWorldSettings& settings);
// Takes no settings. The definition registers the camera controller and the occluder fader.
void AddWorldCameraServices(Scope& scope);
void AddWorldLevelServices(Scope& scope, const KivoWorldSettings& settings);

// Fills the scope in a fixed sequence: the base class's rows, the settings and signals, the
// services of each domain, and last the overrides if there are some.
void KivoWorldActivityLifecycleScope::Configure(Scope& scope) {
    ActivityLifecycleScope::Configure(scope);
    // The settings are dereferenced without a test, so they must be assigned before the scope is
    // configured. The reference stays valid as long as something holds _settings.
    const KivoWorldSettings& settings = *_settings;
    scope.RegisterValue(_settings);  // services refer to them, and their tasks may outlast this component
    AddWorldSignals(scope);

    // A new domain needs both a declaration above and a call in this list. With the declaration
    // alone everything still builds, but its services are missing from the scope.
    AddHostServices(scope);
    AddTrackingServices(scope);
    AddNetworkServices(scope);
    AddPlayerStateServices(scope);
    AddJournalServices(scope, settings);
    AddInventoryServices(scope);
    AddShopServices(scope, settings);
    AddTvServices(scope, settings);
    AddReadingServices(scope, settings);
    AddBulletinServices(scope, settings);
    AddQuestServices(scope, settings);
    AddFriendshipServices(scope);
    AddReactionServices(scope, settings);
    AddGemServices(scope, settings);
    AddPropServices(scope);
    AddSessionServices(scope, settings);
    // Has to stay ahead of the onboarding services, for the reason given at their call.
    AddWorldLevelServices(scope, settings);
    AddUnlockServices(scope, settings);
    // Passes this component's own object as the parent.
    AddPoolingServices(scope, settings, Object());
    AddWidgetServices(scope, settings);
    AddFlashcardServices(scope, settings);
    AddFoundationServices(scope);
    AddWorldCameraServices(scope);
    AddLanguageServices(scope);
    AddDialogueServices(scope, settings);
    AddSpeakingServices(scope, settings);
    // The sources are given by field name, because six arguments in a row would be easy to mix up.
    // In C++ such names have to follow the order in which the struct declares its fields, so a
    // reordering there has to be repeated here.
    AddAudioServices(scope, settings,
                     {.Tts = _ttsAudioSource,
                      .SfxOneShot = _sfxOneShotSource,
                      .MusicA = _musicSourceA,
                      .MusicB = _musicSourceB,
                      .AmbienceA = _ambienceSourceA,
                      .AmbienceB = _ambienceSourceB});
    AddInputServices(scope);
    // Like the onboarding services below, these come after the player state, the inventory and the
    // shop.
    AddContentServices(scope, settings);
    // After the levels: a forced tutorial simulates their score as soon as the learner's state has come.
    AddOnboardingServices(scope, settings);
    AddInterfaceServices(scope);
    AddNpcServices(scope, settings);
    AddSceneServices(scope, settings);
    AddMiniGameServices(scope);

    // Comes last, so that the overrides find the rows of all the domains already in place. Find
    // gives null when none were supplied, and the scope then stays as it was built above. A domain
    // added below this line would be out of their reach at the time they are installed.
    if (const auto* overrides = scope.Find<KivoWorldOverrides>()) overrides->Install(scope);
}
