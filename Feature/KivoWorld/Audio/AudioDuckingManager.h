/*
 * Lowers music and ambience together while at least one duck handle is open. Both lanes and the
 * settings are references and must outlive the manager.
 */
#pragma once
#include "Audio/IAudioDuckingManager.h"
#include "Audio/IAudioLaneManager.h"
#include "Tasks/Living.h"

class AudioDuckingManager final : public IAudioDuckingManager, public Living {
public:
    AudioDuckingManager(IMusicManager& music, IAmbienceManager& ambience, const AudioConfig& config)
        : _music(music), _ambience(ambience), _config(config) {}

    DuckHandle Duck() override;

private:
    void Release();
    void SetLanes(float multiplier, float fadeSeconds);

    IMusicManager& _music;
    IAmbienceManager& _ambience;
    const AudioConfig& _config;
    /* Handles given out and not yet released. */
    int _handles = 0;
};
