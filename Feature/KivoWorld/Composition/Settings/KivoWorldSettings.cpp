/*
 * Loads the world's settings by passing the path to the shared record loader.
 */
#include "Composition/Settings/KivoWorldSettings.h"

#include "Assets/RecordAsset.h"

std::shared_ptr<KivoWorldSettings> KivoWorldSettings::Load(Assets& assets, const std::string& path) {
    return LoadRecord<KivoWorldSettings>(assets, path);
}
