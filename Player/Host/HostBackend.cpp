/*
 * Settles once, at construction, who the learner is and which backend serves them: a learner
 * without a full id and token gets a local identity, and an empty backend setting starts a backend
 * in this process that is told of that learner.
 */
#include "Host/HostBackend.h"

#include "Server/LocalBackend.h"
#include "Web/WebAddress.h"

#include <random>

#include <fmt/format.h>

namespace {

// The same in every run, so that the learner finds their progress again.
constexpr std::int64_t LocalLearnerId = 1001;

// Paths are put right behind it.
std::string OriginOf(std::string backend) {
    // With nothing but slashes find_last_not_of gives npos, and npos + 1 is 0, so the whole text
    // goes.
    backend.erase(backend.find_last_not_of('/') + 1);
    try {
        WebAddress::Parse(backend);
    } catch (const std::invalid_argument& error) {
        throw std::runtime_error(std::string("The host's setting \"backend\": ") + error.what());
    }
    return backend;
}

}  // namespace

HostBackend::HostBackend(const HostSettings& settings, BackendSettings local) {
    _learner.Id = settings.LearnerId;
    _learner.Token = settings.LearnerToken;
    // Id and token count only as a pair: if either is missing, both are replaced.
    if (_learner.Id <= 0 || _learner.Token.empty()) {
        std::random_device random;
        _learner.Id = LocalLearnerId;
        _learner.Token = fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
    }
    _learner.User.emplace();
    _learner.User->Id = _learner.Id;
    _learner.User->Username = "Learner";

    if (settings.Backend.empty()) {
        _local = std::make_unique<LocalBackend>(std::move(local));
        _local->GetLearners().Add(_learner.Id, _learner.Token);
    }
    _origin = _local ? _local->HttpOrigin() : OriginOf(settings.Backend);
}

// Defined here, where LocalBackend is a complete type, as unique_ptr needs for deleting it.
HostBackend::~HostBackend() = default;
