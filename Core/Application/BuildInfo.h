/*
 * Holds the identity of the build as compile-time constants, so changing one means compiling
 * again.
 */
#pragma once

// What this build is.
struct BuildInfo {
    static constexpr const char* ProductName = "Engio";
    static constexpr const char* CompanyName = "Korvalin";
    static constexpr const char* BundleId = "com.korvalin.feature.engio";
    static constexpr const char* BundleVersion = "0.29.0.1";
    // Handed on as EngioVersion, while BundleVersion becomes Version. They are equal here, but
    // each has its own reader, so a change to one doesn't reach the other.
    static constexpr const char* Version = "0.29.0.1";
    static constexpr const char* BuildLabel = "ERROR:BuildParameters.buildLabel";
    static constexpr const char* AssetBundleVersion = "0.29.0.1";
    static constexpr const char* AssetBundleProfile = "Remote Staging";
    static constexpr const char* AssetBundleCdn = "https://assets.staging.example/dev/master";
};
