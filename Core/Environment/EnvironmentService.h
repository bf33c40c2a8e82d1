#pragma once
#include "Environment/EngioEnvironmentConfig.h"
#include "Messaging/BufferedStream.h"

class CommandLine;
struct Folders;

// Knows where prefetched assets are and whether the debug menu may be used: first from the command line, then from the host.
class EnvironmentService {
public:
    EnvironmentService(const Folders& folders, CommandLine* commandLine);
    void Dispose() { OnEnvironmentConfigChanged.Dispose(); }

    const EngioEnvironmentConfig& Config() const { return _config; }
    void SetConfig(EngioEnvironmentConfig config);

    // Only what the host said: the value from the command line isn't published.
    BufferedStream<EngioEnvironmentConfig> OnEnvironmentConfigChanged;

private:
    EngioEnvironmentConfig _config;
};
