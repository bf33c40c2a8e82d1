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

#include <chrono>
#include <stdexcept>
#include <thread>

TalkWorld::TalkWorld() {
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
