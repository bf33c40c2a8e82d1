#include "Logging/LoggerChannel.h"

#include "Logging/Failure.h"
#include "Logging/LogOutputs.h"

#include <fmt/format.h>

void LoggerChannel::Debug(std::string message) const { Write(LogLevel::Debug, std::move(message)); }
void LoggerChannel::Log(std::string message) const { Write(LogLevel::Log, std::move(message)); }
void LoggerChannel::Info(std::string message) const { Write(LogLevel::Info, std::move(message)); }
void LoggerChannel::Warning(std::string message) const { Write(LogLevel::Warning, std::move(message)); }
void LoggerChannel::Error(std::string message) const { Write(LogLevel::Error, std::move(message)); }
void LoggerChannel::Exception(const std::exception& failure) const { Write(LogLevel::Exception, failure.what()); }
void LoggerChannel::Exception(const std::exception_ptr& failure) const { Write(LogLevel::Exception, Failure(failure).Message); }

void LoggerChannel::Write(LogLevel level, std::string message, std::string stackTrace) const {
    LogOutputs::Submit({level, this, std::move(message), std::move(stackTrace), {}});
}

std::uint32_t LoggerChannel::Color() const {
    std::uint32_t hash = 2166136261;
    for (const unsigned char c : _name) hash = (hash ^ c) * 16777619;
    return 0x505050 + (hash >> 8 & 0x7f7f7f);  // neither too dark nor too bright to read
}

std::string LoggerChannel::Prefix() const {
    return _showsName ? fmt::format("[<color=#{:06x}>{}</color>] ", Color(), _name) : std::string();
}
