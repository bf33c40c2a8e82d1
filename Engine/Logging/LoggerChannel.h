#pragma once
#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

enum class LogLevel;

// A named source of log records: const LoggerChannel log("Chess"); log.Warning("No move");  Any thread may write.
class LoggerChannel {
public:
    explicit LoggerChannel(std::string name, bool showsName = true) : _name(std::move(name)), _showsName(showsName) {}

    void Debug(std::string message) const;
    void Log(std::string message) const;
    void Info(std::string message) const;
    void Warning(std::string message) const;
    void Error(std::string message) const;
    void Exception(const std::exception& failure) const;
    void Exception(const std::exception_ptr& failure) const;
    void Write(LogLevel level, std::string message, std::string stackTrace = {}) const;

    const std::string& Name() const { return _name; }
    bool ShowsName() const { return _showsName; }
    std::uint32_t Color() const;  // 0xRRGGBB, always the same for one name
    std::string Prefix() const;   // "[<color=#8fd05a>Chess</color>] ", or nothing

private:
    std::string _name;
    bool _showsName;
};
