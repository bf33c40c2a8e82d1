/*
 * Reads audio settings and haptics from asset paths. The records share LoadRecord and differ in
 * the type they name, while a haptic keeps the bytes of its file unparsed, since the player takes
 * them as text.
 */
#include "Audio/AudioAssets.h"

#include "Assets/RecordAsset.h"

#include <filesystem>

std::shared_ptr<HapticAsset> HapticAsset::Load(Assets& assets, const std::string& path) {
    return std::make_shared<HapticAsset>(assets.ReadBytes(path));
}

std::shared_ptr<SfxAsset> SfxAsset::Load(Assets& assets, const std::string& path) { return LoadRecord<SfxAsset>(assets, path); }

std::shared_ptr<MusicAsset> MusicAsset::Load(Assets& assets, const std::string& path) {
    return LoadRecord<MusicAsset>(assets, path);
}

std::shared_ptr<AmbienceAsset> AmbienceAsset::Load(Assets& assets, const std::string& path) {
    return LoadRecord<AmbienceAsset>(assets, path);
}

std::shared_ptr<AudioConfig> AudioConfig::Load(Assets& assets, const std::string& path) {
    return LoadRecord<AudioConfig>(assets, path);
}

// Drops the folder and the last extension alone: "sfx/door.open.json" gives "door.open".
std::string SoundName(const std::string& path) { return std::filesystem::path(path).stem(); }
