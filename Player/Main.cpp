/*
 * Runs either a conversation in the terminal or the host, depending on whether the first word is
 * "talk". Failures become exit codes: 2 for options that can't be parsed, 1 for a run that throws.
 */
#include "Script/HostRun.h"
#include "Talk/TalkCommand.h"

#include <cstdio>
#include <iostream>

// Flushed, since a program that plays by looking waits for each line.
static void PrintLine(const Json& line) { std::cout << line.Print() << std::endl; }

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    // Checked before the host's options are parsed, since the words after "talk" have their own
    // syntax.
    if (!words.empty() && words[0] == "talk") return RunTalkCommand({words.begin() + 1, words.end()});
    HostOptions options;
    try {
        options = HostOptions::Parse(words);
    } catch (const std::invalid_argument& error) {
        // Usage goes to stderr here but to stdout when help was asked for, so that output read by
        // another program holds no complaint.
        std::fprintf(stderr, "%s\n\n%s", error.what(), HostOptions::Usage);
        return 2;
    }
    if (options.WantsHelp) {
        std::fputs(HostOptions::Usage, stdout);
        return 0;
    }
    try {
        return HostRun(options, std::cin, PrintLine).Play();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
