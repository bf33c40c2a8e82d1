#pragma once
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

// What the host calls, on any thread, each with one JSON text. Its name in the host app is
// "com.korvalin.feature.engio.IEngioMessageReceiver".
struct IEngioMessageReceiver {
    virtual ~IEngioMessageReceiver() = default;
    virtual void OnLifecycleMessageReceived(std::string json) = 0;
    virtual void OnTraitMessageReceived(std::string json) = 0;
    virtual void OnGenericMessageReceived(std::string json) = 0;
};

// The phone's side of the bridge: static methods of the host app's classes, called by name. Throws what the host throws.
struct IHostApp {
    using Argument = std::variant<std::nullptr_t, std::string, int, std::shared_ptr<IEngioMessageReceiver>>;

    virtual ~IHostApp() = default;
    virtual std::optional<std::string> CallStatic(const std::string& className, const std::string& method,
                                                  const std::vector<Argument>& arguments) = 0;
};
