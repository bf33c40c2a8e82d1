#include "Talk/TalkCommand.h"

#include <string_view>

int main(int count, char** arguments) {
    if (count > 1 && std::string_view(arguments[1]) == "talk") return RunTalkCommand({arguments + 2, arguments + count});
    return 0;
}
