#include "Host/HostOptions.h"

#include <algorithm>
#include <charconv>

namespace {

double ReadSeconds(std::string_view text, const std::string& option) {
    double seconds = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), seconds);
    if (error != std::errc() || end != text.data() + text.size() || !(seconds >= 0))
        throw std::invalid_argument(option + " wants seconds, not \"" + std::string(text) + "\"");
    return seconds;
}

HostOptions::Picture ReadPicture(const std::string& text) {
    const auto colon = text.find(':');
    if (colon == text.npos || colon + 1 == text.size()) throw std::invalid_argument("--picture wants S:FILE.png");
    return {ReadSeconds(std::string_view(text).substr(0, colon), "--picture"), text.substr(colon + 1)};
}

Json ReadPayload(const std::string& text) {
    try {
        return Json::Parse(text);
    } catch (const JsonError& error) { throw std::invalid_argument(std::string("--payload isn't JSON: ") + error.what()); }
}

}  // namespace

HostOptions HostOptions::Parse(const std::vector<std::string>& arguments) {
    HostOptions options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& argument = arguments[i];
        const auto value = [&]() -> const std::string& {
            if (++i == arguments.size()) throw std::invalid_argument(argument + " wants a value");
            return arguments[i];
        };
        if (argument == "--headless")
            options.IsHeadless = true;
        else if (argument == "--seconds")
            options.Seconds = ReadSeconds(value(), argument);
        else if (argument == "--payload")
            options.Payload = ReadPayload(value());
        else if (argument == "--input")
            options.InputFile = value();
        else if (argument == "--picture")
            options.Pictures.push_back(ReadPicture(value()));
        else if (argument.starts_with("--"))
            throw std::invalid_argument("There is no option " + argument);
        else if (argument.starts_with('-') || !options.ModuleArguments.empty())
            options.ModuleArguments.push_back(argument);
        else
            options.Activity = argument;
    }
    std::ranges::stable_sort(options.Pictures, {}, &Picture::At);
    return options;
}
