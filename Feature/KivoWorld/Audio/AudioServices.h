#pragma once
#include "Tasks/Living.h"

class AudioSource;
class Scope;
struct KivoWorldSettings;

// What the world's sounds come from: sources in the scene that holds its services.
struct WorldAudioSources {
    Ref<AudioSource> Tts, SfxOneShot, MusicA, MusicB, AmbienceA, AmbienceB;
};

void AddAudioServices(Scope& scope, const KivoWorldSettings& settings, const WorldAudioSources& sources);
