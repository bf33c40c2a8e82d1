#pragma once
#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

class Living;
enum class LogLevel;

// A named source of log records: const LoggerChannel log("Chess"); log.Warning("No move");  Any thread may write.
class LoggerChannel {
public:
    explicit LoggerChannel(std::string name, bool showsName = true) : _name(std::move(name)), _showsName(showsName) {}

    // The context is the object that the message is about.
    void Debug(std::string message, const Living* context = nullptr) const;
    void Log(std::string message, const Living* context = nullptr) const;
    void Info(std::string message, const Living* context = nullptr) const;
    void Warning(std::string message, const Living* context = nullptr) const;
    void Error(std::string message, const Living* context = nullptr) const;
    // With the stack of the place where it was thrown.
    void Exception(const std::exception& failure) const;
    void Exception(const std::exception_ptr& failure, std::string_view source = {}) const;
    void Write(LogLevel level, std::string message, std::string stackTrace = {}) const;
    void WriteMarkdown(LogLevel level, std::string message) const;

    const std::string& Name() const { return _name; }
    bool ShowsName() const { return _showsName; }
    std::uint32_t Color() const;  // 0xRRGGBB, always the same for one name
    std::string Prefix() const;   // "[<color=#8fd05a>Chess</color>] ", or nothing

private:
    std::string _name;
    bool _showsName;
};
