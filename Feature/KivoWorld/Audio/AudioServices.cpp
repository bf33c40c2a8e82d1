/*
 * Registers the world's audio services with the scope under their interfaces. The scene's sources
 * are passed in by hand, since the six share one type and the type alone can't tell them apart.
 */
#include "Audio/AudioServices.h"

#include "Assets/AssetLoader.h"
#include "Audio/AudioDuckingManager.h"
#include "Audio/AudioLanes.h"
#include "Audio/AudioSource.h"
#include "Audio/HapticsManager.h"
#include "Audio/SfxManager.h"
#include "Audio/Voices/TtsService.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/TtsCatalog.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Injection/Scope.h"
#include "Loop/ThreadPool.h"
#include "Npc/NpcRegistry.h"
#include "Tremorlux/TremorluxPlayer.h"
#include "Web/WebClient.h"

void AddAudioServices(Scope& scope, const KivoWorldSettings& settings, const WorldAudioSources& sources) {
    scope.Register<TtsService>(sources.Tts).As<ITtsService>().EntryPoint();
    // The config is dereferenced here, so the settings must already hold it. The lanes, the
    // effects and the ducking take their volumes and times from this object.
    scope.RegisterInstance(*settings.AudioConfig);
    scope.Register<AudioClipRegistry>().As<IAudioClipRegistry>();
    // The constructor subscribes to the host's haptics switch, and haptics start switched off.
    // Built at first use instead, the manager could miss a message sent earlier and stay off.
    scope.Register<HapticsManager>().As<IHapticsManager>().Eager();
    scope.Register<SfxManager>(sources.SfxOneShot).As<ISfxManager>().EntryPoint();
    scope.Register<MusicManager>(MusicManager::SourceA{sources.MusicA}, MusicManager::SourceB{sources.MusicB})
        .As<IMusicManager>();
    scope.Register<AmbienceManager>(AmbienceManager::SourceA{sources.AmbienceA}, AmbienceManager::SourceB{sources.AmbienceB})
        .As<IAmbienceManager>();
    scope.Register<AudioDuckingManager>().As<IAudioDuckingManager>();
}
