/*
 * Binds the shared lane logic to music and to ambience, which differ in asset type, name and the
 * setting that serves as bus volume. The setting is read anew on each BusVolume call, so a change
 * in the config shows the next time the base asks.
 */
#pragma once
#include "Audio/AbstractAudioLaneManager.h"

class MusicManager final : public AbstractAudioLaneManager<MusicAsset> {
public:
    /* The base is built before _config is bound, so the base constructor mustn't ask for
       BusVolume. */
    MusicManager(SourceA sourceA, SourceB sourceB, const AudioConfig& config, IAudioClipRegistry& clips, const Clocks& clocks)
        : AbstractAudioLaneManager("MusicManager", std::move(sourceA), std::move(sourceB), clips, clocks), _config(config) {}

private:
    float BusVolume() const override { return _config.MusicVolume; }
    const AudioConfig& _config;
};

class AmbienceManager final : public AbstractAudioLaneManager<AmbienceAsset> {
public:
    AmbienceManager(SourceA sourceA, SourceB sourceB, const AudioConfig& config, IAudioClipRegistry& clips, const Clocks& clocks)
        : AbstractAudioLaneManager("AmbienceManager", std::move(sourceA), std::move(sourceB), clips, clocks), _config(config) {}

private:
    float BusVolume() const override { return _config.AmbienceVolume; }
    const AudioConfig& _config;
};
