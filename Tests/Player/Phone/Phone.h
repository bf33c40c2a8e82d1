// A host app that does what phones do and the desktop host never does. It knows the module by its public header only:
//
//     Phone phone;
//     phone.Turn({270, 540});
//     phone.Start(R"("activityId": "ChessActivity")");
//     phone.Tap("close");
//
// Its frames have any length, and whoever touches it does so on another thread. To know where to touch, it looks at the screen
// as the players of scripts do.
#pragma once
#include "Display/Texture.h"
#include "EngioModule.h"
#include "Look/Sight.h"
#include "Records/Json.h"
#include "Support/PhoneView.h"
#include "Support/TemporaryFolder.h"

#include <functional>

class Engine;

class Phone final : IEngioSurface, IEngioHost {
public:
    static constexpr Size Upright{270, 540}, Sideways{540, 270};

    explicit Phone(const std::string& backendOrigin = {});

    // The view has no size until it is laid out for the first time.
    void Turn(Size size) { _layout = size; }
    void SetNotch(Insets notch) { _notch = notch; }
    void LoseContext();
    // In the background, where the system takes the context.
    void Sleep(double hours);

    // Returns when the activity is on screen. The members are those of the start message.
    void Start(const std::string& members);
    void Send(const Json& message);  // to the activity, or a start

    // In pixels from the top left corner.
    void Touch(float x, float y);
    void Tap(const std::string& name);
    void Choose(const std::string& answer);  // in a conversation
    void Until(const std::string& name);
    // The next command of this type.
    Json UntilSent(const std::string& type);
    void Run(double seconds);
    bool IsCompleted() const { return _isCompleted; }
    Picture Look();

private:
    Size Pixels() const override { return _layout; }
    Insets SafeAreaInsets() const override { return _notch; }
    int ContextNumber() const override { return _view.ContextNumber(); }
    void MakeCurrent() override { _view.MakeCurrent(); }
    void Present() override {}

    void OnInitialize() override;
    void OnDidEnterActivity() override { _isEntered = true; }
    void OnDidExitActivity() override { _isEntered = false; }
    void OnSessionCompleted(const std::string&, const std::string&) override { _isCompleted = true; }
    std::string SendMessageSync(const std::string& message) override;
    void SendMessageAsync(const std::string& message, const Reply& reply) override;

    void Frame();
    Sight See(const std::string& sought);
    void WaitFor(const std::string& what, const std::function<bool()>& condition);

    static constexpr int ViewEdge = 540;
    PhoneView _view{ViewEdge, ViewEdge};
    Size _layout;
    Insets _notch;
    bool _isEntered = false, _isCompleted = false;
    std::vector<std::string> _sent;  // commands that nobody has waited for
    Engine* _engine = nullptr;       // only for looking
    int _frames = 0;
    const TemporaryFolder _files;
    EngioModule _module;
};
