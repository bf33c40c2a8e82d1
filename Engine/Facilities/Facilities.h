#pragma once
#include "Storage/Folders.h"

#include <memory>

class Engine;
class Surface;
struct WebTrust;

struct FacilitySettings {
    Folders UserFolders;
    bool IsSilent = false;            // no sound is heard, everything else goes on as with it
    const WebTrust* Trust = nullptr;  // the system's, if there is none
};

// Gives an engine everything that the application uses: a picture on the surface, sound, the learner's hands, text, the web.
void AddFacilities(Engine& engine, std::unique_ptr<Surface> surface, const FacilitySettings& settings);
