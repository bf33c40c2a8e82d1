/*
 * Makes log records with this channel as their source and submits them on the calling thread. A
 * record points to its channel, so the channel has to live while outputs process it. Exceptions go
 * through Write() with the stack of their throw, and Color() and Prefix() give the name its look.
 */
#include "Logging/LoggerChannel.h"

#include "Logging/Failure.h"
#include "Logging/LogOutputs.h"
#include "Logging/StackTrace.h"

#include <fmt/format.h>

void LoggerChannel::Debug(std::string message, const Living* context) const {
    LogOutputs::Submit({.Level = LogLevel::Debug, .Source = this, .Message = std::move(message), .Context = context});
}
void LoggerChannel::Log(std::string message, const Living* context) const {
    LogOutputs::Submit({.Level = LogLevel::Log, .Source = this, .Message = std::move(message), .Context = context});
}
void LoggerChannel::Info(std::string message, const Living* context) const {
    LogOutputs::Submit({.Level = LogLevel::Info, .Source = this, .Message = std::move(message), .Context = context});
}
void LoggerChannel::Warning(std::string message, const Living* context) const {
    LogOutputs::Submit({.Level = LogLevel::Warning, .Source = this, .Message = std::move(message), .Context = context});
}
// Error ranks above Assert, so Submit() adds the stack of this call.
void LoggerChannel::Error(std::string message, const Living* context) const {
    LogOutputs::Submit({.Level = LogLevel::Error, .Source = this, .Message = std::move(message), .Context = context});
}

void LoggerChannel::Exception(const std::exception& failure) const {
    Write(LogLevel::Exception, failure.what(), StackTraceOf(failure));
}

void LoggerChannel::Exception(const std::exception_ptr& failure, std::string_view source) const {
    std::string stackTrace;
    try {
        // Rethrown here only for the stack; Failure does the same again for the message.
        if (failure) std::rethrow_exception(failure);
    } catch (const std::exception& known) { stackTrace = StackTraceOf(known); } catch (...) {  // NOLINT(bugprone-empty-catch)
        // It has neither a message nor a stack.
    }
    Write(LogLevel::Exception, Failure(failure, source).Message, std::move(stackTrace));
}

// If the trace is empty, Submit() captures one from Assert upwards.
void LoggerChannel::Write(LogLevel level, std::string message, std::string stackTrace) const {
    LogOutputs::Submit({.Level = level, .Source = this, .Message = std::move(message), .StackTrace = std::move(stackTrace)});
}

void LoggerChannel::WriteMarkdown(LogLevel level, std::string message) const {
    LogOutputs::Submit({.Level = level, .Source = this, .Message = std::move(message), .IsMarkdown = true});
}

std::uint32_t LoggerChannel::Color() const {
    // This is the FNV-1a hash, which gives the same result in each run and on each platform, as
    // std::hash needn't. The bytes are unsigned so that letters beyond ASCII don't depend on the
    // sign of char.
    std::uint32_t hash = 2166136261;
    for (const unsigned char c : _name) hash = (hash ^ c) * 16777619;
    // Each part of the color is cut to at most 0x7f before 0x50 is added, so it lies between 0x50
    // and 0xcf and never carries into its neighbor.
    return 0x505050 + (hash >> 8 & 0x7f7f7f);  // neither too dark nor too bright to read
}

std::string LoggerChannel::Prefix() const {
    // ConsoleLogOutput cuts this tag out by fixed lengths, so the six digits and the spelling must
    // change in both places.
    return _showsName ? fmt::format("[<color=#{:06x}>{}</color>] ", Color(), _name) : std::string();
}
