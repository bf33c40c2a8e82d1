#include "Host/DesktopHost.h"
#include "Host/HostedActivity.h"
#include "Talk/TalkCommand.h"

#include <cstdio>

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (!words.empty() && words[0] == "talk") return RunTalkCommand({words.begin() + 1, words.end()});
    try {
        HostOptions options = HostOptions::Parse(words);
        const auto* activity = HostedActivity::Find(options.Activity);
        if (!activity) throw std::invalid_argument("There is no activity \"" + options.Activity + "\"");
        return DesktopHost(std::move(options), *activity).Run();
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n\n%s", error.what(), HostOptions::Usage);
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
