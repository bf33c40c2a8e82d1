// All that a host app includes. The host gives the module a surface and its endpoints, steps it once a frame, and hands it
// messages and touches:
//
//     EngioModule module(surface, host, {.AssetFolder = "Assets"});
//     module.SendLifecycle(R"({"action": "StartActivity", "activityId": "ChessActivity"})");
//     while (isOpen) module.Step();
//
// docs/embedding.md has a whole host and lists the messages.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// An OpenGL ES 3 context. The module draws into its default framebuffer. All calls come on the thread that steps the module.
struct IEngioSurface {
    struct Size {
        int Width = 0, Height = 0;
    };
    struct Insets {
        int Left = 0, Top = 0, Right = 0, Bottom = 0;
    };

    virtual ~IEngioSurface() = default;
    virtual Size Pixels() const = 0;  // may change between frames; while one of them is 0, nothing is drawn
    virtual void MakeCurrent() = 0;   // called before each use of the context
    virtual void Present() = 0;       // only called when the picture has changed

    // Frames aren't drawn while it isn't, and the module gives back all graphics memory.
    virtual bool IsVisible() const { return true; }
    // Systems may take a context away, mostly from apps in the background. Give another number for each new one, and 0 while
    // there is none: then OpenGL isn't used. The first frame with a new number makes all textures, meshes and shaders anew.
    virtual int ContextNumber() const { return 1; }
    // Whether the last picture must be presented again although it hasn't changed. Asked once a frame.
    virtual bool HasLostPicture() { return false; }
    // How many pixels at each edge the device may cover, as with a camera or a rounded corner. Asked in each frame.
    virtual Insets SafeAreaInsets() const { return {}; }
};

// What the module tells and asks its host. Each call comes from within a step, a pause or the module's destructor, but for
// OnRecordLog.
// Payloads are JSON texts.
struct IEngioHost {
    using Reply = std::function<void(std::string json)>;

    virtual ~IEngioHost() = default;

    virtual void OnInitialize() {}  // the module is up
    virtual void OnWillEnterActivity() {}
    virtual void OnDidLoadActivity(const std::string& /*trackingProperties*/) {}
    virtual void OnDidEnterActivity() {}
    virtual void OnDidRejectActivityStart() {}
    virtual void OnWillExitActivity() {}
    virtual void OnDidExitActivity() {}  // its graphics memory has been given back

    // After each of these three the activity waits for the host to end it.
    virtual void OnSessionCompleted(const std::string& /*gradingModel*/, const std::string& /*trackingData*/) {}
    virtual void OnSessionDismissed(const std::string& /*trackingData*/) {}
    virtual void Dismiss(std::string_view /*screenToShow*/) {}

    // Commands of the activity. The reply may come later and from any thread; only the first counts.
    virtual std::string SendMessageSync(const std::string& /*message*/) { return {}; }
    virtual void SendMessageAsync(const std::string& /*message*/, const Reply& reply) { reply({}); }

    virtual std::string GetExperimentCondition(const std::string& /*experiment*/, const std::string& /*context*/) {
        return "control";
    }
    virtual void OnTrackEvent(const std::string& /*name*/, const std::string& /*properties*/) {}
    // Called on whichever thread logs. Levels go from 0 for debugging over 3 for warnings to 6 for exceptions.
    virtual void OnRecordLog(int /*level*/, const std::string& /*channel*/, const std::string& /*message*/,
                             const std::string& /*stackTrace*/) {}
};

// The device's vibration motor. Called from two threads, but one call at a time.
struct IEngioVibrator {
    virtual ~IEngioVibrator() = default;

    virtual int ApiLevel() const { return 33; }  // Android's, which decides what effects there are
    virtual bool HasAmplitudeControl() const { return true; }
    // Each timing, in milliseconds, has its amplitude from 0 to 255.
    virtual void Vibrate(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) = 0;
    virtual void PlayEffect(int androidEffectId) = 0;
    virtual void Stop() = 0;
};

enum class EngioPlatform { Android, IPhone };

struct EngioSettings {
    std::string AssetFolder;
    std::string DataFolder = {}, CacheFolder = {};  // empty: the user's own
    std::string BackendOrigin = {};                 // such as "https://api.example.com"; empty: the app's own
    EngioPlatform Platform = EngioPlatform::Android;
    IEngioVibrator* Vibrator = nullptr;
    bool IsSilent = false;                    // opens no audio device
    bool IsDebugMenuEnabled = false;          // a swipe opens the debug panel
    bool IsConsoleVerbose = false;            // standard error gets every log record, not only warnings and errors
    std::vector<std::string> Arguments = {};  // options as on a command line: "-kivo.assetCacheDirectory", "/var/bundles"
};

// One running module. It is made, stepped and destroyed on one thread; all else may be called from any thread and at any time,
// also before the module is up. The surface, the host and the vibrator must outlive it.
class EngioModule {
public:
    // Throws std::runtime_error if the asset folder isn't the module's.
    EngioModule(IEngioSurface& surface, IEngioHost& host, const EngioSettings& settings);
    ~EngioModule();
    EngioModule(const EngioModule&) = delete;

    // Runs one frame, of the time that has really passed since the last one or of a given length. A length that isn't finite or
    // is negative counts as 0, and a day is the most.
    void Step();
    void Step(double seconds);

    // While the app is in the background. Steps run no frames then, and messages, touches and keys wait.
    // Sound and time stop at once. The activity cancels a recording, and all graphics memory is given back, before the call
    // returns if it comes on the thread of the steps and not from within one, and otherwise by the end of the present or the next
    // step.
    void SetPaused(bool isPaused);

    // Messages, touches and keys arrive in the order of these calls, at the start of a frame.
    void SendLifecycle(std::string json);
    void SendTraits(std::string json);
    void SendToActivity(std::string json);

    // In pixels from the top left corner of the surface.
    void TouchDown(int finger, float x, float y);
    void TouchMove(int finger, float x, float y);
    void TouchUp(int finger, float x, float y);
    void TouchCancel(int finger);
    // Keys go by their names in lower case. The back button is "escape".
    void PressKey(std::string_view key);

private:
    struct Parts;
    Parts* const _parts;  // not a unique_ptr, which may be empty already when the host answers a call of the destructor
};
