#pragma once
#include <string>

// Who starts the native side of the crash reporter.
enum class NativeInitialization { Runtime, External };

struct CrashReporterOptions {
    std::string Dsn;
    NativeInitialization AndroidNativeInitialization = NativeInitialization::Runtime;
    NativeInitialization IosNativeInitialization = NativeInitialization::Runtime;
};

// A setting of the build, for a crash reporter to ask when it starts.
struct CrashReporterOptionsConfiguration {
    static constexpr const char* Path = "Settings/CrashReporter.json";

    std::string Dsn;  // where reports go: "https://<public key>@<host>/<project>"

    // The host app starts the native side, since it reports its own crashes as well.
    void Configure(CrashReporterOptions& options) const {
        options.Dsn = Dsn;
        options.AndroidNativeInitialization = options.IosNativeInitialization = NativeInitialization::External;
    }
};
