#include "Server/LocalBackend.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <exception>

namespace {

int ShowUsage() {
    std::fprintf(stderr,
                 "The app's backend, played on this machine.\n"
                 "  --port P              listens there (default 8642)\n"
                 "  --learner ID:TOKEN    lets this learner in; repeatable\n");
    return 2;
}

}  // namespace

int main(int count, char** arguments) try {
    int port = 8642;
    std::vector<std::pair<std::int64_t, std::string>> learners;
    for (int i = 1; i < count; i += 2) {
        if (i + 1 == count) return ShowUsage();
        const std::string option = arguments[i], value = arguments[i + 1];
        const auto colon = value.find(':');
        if (option == "--port" && std::atoi(value.c_str()) > 0 && std::atoi(value.c_str()) < 65536)
            port = std::atoi(value.c_str());
        else if (option == "--learner" && colon != value.npos)
            learners.emplace_back(std::atoll(value.c_str()), value.substr(colon + 1));
        else
            return ShowUsage();
    }

    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before the threads of the backend, which inherit it

    LocalBackend backend({.Port = port});
    for (const auto& [id, token] : learners) backend.GetLearners().Add(id, token);
    std::fprintf(stderr, "The backend listens on %s\n", backend.HttpOrigin().c_str());
    int ending = 0;
    sigwait(&ends, &ending);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "The backend ended: %s\n", error.what());
    return 1;
}
