// The world's sounds as they are authored: a small settings file each, which names a clip that is loaded when it is needed.
#pragma once
#include "Assets/Asset.h"
#include "Assets/AssetReference.h"

class AudioClip;
using AssetReferenceAudioClip = AssetReference<AudioClip>;

// A haptic clip, as the text that the haptics player reads.
struct HapticAsset {
    static std::shared_ptr<HapticAsset> Load(Assets& assets, const std::string& path);

    std::string Text;
};

struct SfxAsset {
    static std::shared_ptr<SfxAsset> Load(Assets& assets, const std::string& path);

    AssetReferenceAudioClip Clip;
    float Gain = 1;
    Asset<HapticAsset> Haptic;
    float HapticStrength = 1;  // 0 switches the haptic off
};

struct MusicAsset {
    static std::shared_ptr<MusicAsset> Load(Assets& assets, const std::string& path);

    AssetReferenceAudioClip Clip;
    float Gain = 1;
    bool Loop = true;
};

struct AmbienceAsset {
    static std::shared_ptr<AmbienceAsset> Load(Assets& assets, const std::string& path);
    static constexpr bool Loop = true;

    AssetReferenceAudioClip Clip;
    float Gain = 1;
};

// What an audio lane can play.
template <class T>
concept IAudioLaneAsset = requires(const T& asset) {
    { asset.Clip } -> std::convertible_to<const AssetReferenceAudioClip&>;
    { asset.Gain } -> std::convertible_to<float>;
    { asset.Loop } -> std::convertible_to<bool>;
};

struct AudioConfig {
    static std::shared_ptr<AudioConfig> Load(Assets& assets, const std::string& path);

    float SfxVolume = 1;
    float MusicVolume = 1;
    float AmbienceVolume = 1;
    float DuckMultiplier = 0.5f;  // of music and ambience while they are ducked
    float DuckInSeconds = 0.3f;
    float DuckOutSeconds = 0.6f;
    std::vector<Asset<SfxAsset>> PreloadSfx;
};

// For the log: the name of its file, without folder and extension.
std::string SoundName(const std::string& path);
