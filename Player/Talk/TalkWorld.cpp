#include "Talk/TalkWorld.h"

#include "Assets/Assets.h"
#include "Assets/RecordAsset.h"
#include "Composition/ContentRows.h"
#include "Composition/DialogueRows.h"
#include "Content/DailyContentLoader.h"
#include "Dialogue/IDialogueManager.h"
#include "Dialogue/InterfaceStrings.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "PlayerState/PlayerStateService.h"
#include "World/DayBuilder.h"
#include "World/WorldRoutes.h"

#include <chrono>
#include <stdexcept>
#include <thread>

namespace {

void ServeDay(LocalBackend& backend, std::vector<std::string> folders) {
    const std::filesystem::path data = "Assets/Backend";
    if (folders.empty()) folders.push_back(DayBuilder::FindDays(data).at(0));
    folders.insert(folders.begin(), DayBuilder::SharedFolder);
    const auto answer = AnswerWithDay(data, folders, 1);
    if (answer.Status != 200) throw std::runtime_error(answer.Body);
    backend.Routes().Add("POST", "/v1/kivoworld/content", Caller::Learner, [answer](const BackendCall&) { return answer; });
}

}  // namespace

TalkWorld::TalkWorld(const std::vector<std::string>& folders) {
    ServeDay(_backend, folders);
    constexpr std::int64_t learner = 1;
    constexpr const char* token = "talk";
    _backend.GetLearners().Add(learner, token);
    KorvalinApiConfig::BaseUrl = _backend.HttpOrigin();
    _credentials.SaveUser(learner, "learner");
    _credentials.SaveJwt(token);
    Assets assets;
    _journalBank = assets.Load<JournalEntryBankJson>("World/JournalBank.json")->ToBank();

    _scope->RegisterInstance(_loop.Time());
    _scope->RegisterInstance(_web);
    _scope->RegisterInstance(_credentials).As<IUserCredentialsStore>();
    _scope->RegisterInstance(_metadata).As<IServiceMetadataProvider>();
    _scope->RegisterInstance(_serviceMap).As<IServiceMappingRepo>();
    _scope->RegisterInstance(_characters);
    _scope->RegisterInstance(_journalBank);
    AddPlayerStateAndContent(*_scope, {.StartupId = "talk", .ReportFailure = [](const std::string&, const std::string&) {}});
    AddJournalAndDialogue(*_scope);
    _scope->OnBuilt([&assets](Scope& scope) {
        scope.Get<INarrelProjectRegistry>().Add(InterfaceStrings::Load(assets));
        scope.Get<IDialogueManager>();
    });
    _scope->Build();

    const auto state = _scope->Get<IPlayerStateService>().EnsureLoaded();
    RunUntil([&] { return state->State() == ServiceRequestState::Completed; });
    const auto& status = _scope->Get<IPlayerStateService>().Status();
    if (status.Phase != PlayerStatePhase::Loaded)
        throw std::runtime_error("KivoWorld could not load player state: " + status.ErrorMessage);
    const auto content = _scope->Get<IDailyContentLoader>().LoadAsync({});
    RunUntil([&] { return content.IsDone(); });
    if (!_scope->Get<IDailyContentLoader>().LoadedContent()) throw std::runtime_error("There is no day to talk about");
}

template <class Condition>
void TalkWorld::RunUntil(Condition condition) {
    while (!condition()) {
        _loop.StepInRealTime();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
