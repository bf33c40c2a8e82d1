#include "Host/HostBackend.h"

#include "Korvalin/KorvalinApiConfig.h"
#include "Server/LocalBackend.h"

#include <random>

#include <fmt/format.h>

HostBackend::HostBackend(const HostSettings& settings) {
    _learner.Id = settings.LearnerId;
    _learner.Token = settings.LearnerToken;
    if (_learner.Id <= 0 || _learner.Token.empty()) {
        std::random_device random;
        _learner.Id = 1 + random() % 1'000'000;
        _learner.Token = fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
    }
    _learner.User.emplace();
    _learner.User->Id = _learner.Id;
    _learner.User->Username = "Learner";

    if (settings.Backend.empty()) {
        _local = std::make_unique<LocalBackend>();
        _local->GetLearners().Add(_learner.Id, _learner.Token);
    }
    KorvalinApiConfig::BaseUrl = _local ? _local->HttpOrigin() : settings.Backend;
}

HostBackend::~HostBackend() = default;
