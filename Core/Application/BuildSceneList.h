#pragma once

// The scenes that the module itself loads.
struct BuildSceneList {
    static constexpr const char* Bootstrap = "Bootstrap";  // the first one
    static constexpr const char* Blank = "Blank";
    static constexpr const char* EmbeddedApplicationController = "EmbeddedApplicationController";
};
