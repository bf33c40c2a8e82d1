/*
 * Puts a log record together as text and gives it to a console function. Process() joins the
 * channel's prefix, the message and the stack trace, if there is one. The default function writes
 * to standard error and translates the color tags; a function given by the caller gets the tags as
 * they are, and records of every level.
 */
#include "Logging/ConsoleLogOutput.h"

#include "Logging/LoggerChannel.h"

#include <cstdio>
#include <ranges>

#include <fmt/format.h>
#include <unistd.h>

// Debug and Info have no line type of their own and appear as Log.
static ConsoleLineType TypeOf(LogLevel level) {
    switch (level) {
        case LogLevel::Warning:
            return ConsoleLineType::Warning;
        case LogLevel::Assert:
            return ConsoleLineType::Assert;
        case LogLevel::Error:
            return ConsoleLineType::Error;
        case LogLevel::Exception:
            return ConsoleLineType::Exception;
        default:
            return ConsoleLineType::Log;
    }
}

// "<color=#8fd05a>Chess</color>" as a terminal understands it, or without its tags. Only the prefix has them.
static std::string WithoutTags(std::string line, bool isTerminal) {
    // The prefix opens with "[", so its tag stands at 1. A tag further on belongs to the message
    // and stays.
    const auto mark = line.find("<color=#"), end = line.find("</color>");
    if (mark != 1 || end == line.npos) return line;
    const unsigned color = unsigned(std::stoul(line.substr(mark + 8, 6), nullptr, 16));
    // The closing tag goes first, because replacing the opening one would shift its position. The
    // opening tag is 15 long: 8 for "<color=#", 6 digits and ">". The color 8fd05a becomes
    // 143;208;90.
    line.replace(end, 8, isTerminal ? "\x1b[0m" : "");
    line.replace(mark, 15, isTerminal ? fmt::format("\x1b[38;2;{};{};{}m", color >> 16, color >> 8 & 255, color & 255) : "");
    return line;
}

// Fenced blocks are indented instead. The rest of markdown reads well as it is.
static std::string RenderMarkdown(std::string_view markdown) {
    std::string text;
    bool isFenced = false;
    for (const auto part : markdown | std::views::split('\n')) {
        const std::string_view line(part);
        if (line.starts_with("```"))
            isFenced = !isFenced;
        else
            text.append(isFenced ? "    " : "").append(line).append("\n");
    }
    // Each line was given a line break, and the last one is too many.
    if (!text.empty()) text.pop_back();
    return text;
}

ConsoleLogOutput::ConsoleLogOutput()
    : _console([](ConsoleLineType, const std::string& line) {
          static const bool isTerminal = isatty(STDERR_FILENO);
          const std::string text = WithoutTags(line, isTerminal) + '\n';
          // A single call for the whole text, so that lines of different threads don't mix.
          std::fwrite(text.data(), 1, text.size(), stderr);
      }),
      _isStandardError(true) {}

void ConsoleLogOutput::Process(const LogRecord& record) {
    if (_isStandardError && record.Level < LeastLevel) return;
    std::string line = record.Source ? record.Source->Prefix() : std::string();
    line += record.IsMarkdown ? RenderMarkdown(record.Message) : record.Message;
    if (record.StackTrace.find_first_not_of(" \t\r\n") != std::string::npos) line += '\n' + record.StackTrace;
    _console(TypeOf(record.Level), line);
}
