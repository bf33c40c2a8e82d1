/*
 * Plays a TV's shows on a view: captions with speech, or with a pause for reading, while the
 * stills rotate. RunAsync picks the show and moves between shows, WatchAsync pairs one show with
 * the wait for the learner, and PlayShowAsync runs captions and stills side by side. Each level
 * cancels and awaits what it started before it returns, so two shows never write to the view at
 * once. The last show of each TV is remembered, both as the place to start next time and as the
 * source of the resting stills.
 */
#include "Tv/TvScreenPresenter.h"

#include "Audio/ISfxManager.h"
#include "Audio/Voices/ITtsService.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Dialogue/ProjectCategory.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/TaskFailures.h"
#include "Loop/Waits.h"
#include "Narrel/NarrelText.h"
#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"
#include "Tv/TvStills.h"
#include "Tv/TvTags.h"
#include "UI/TextCharacters.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

constexpr long MillisecondsPerCharacter = 60, MinimumLineMilliseconds = 1500, MaximumLineMilliseconds = 8000;

constexpr ProjectCategory TvChannel{
    TvTags::TvChannelHeader, TvTags::ChannelNameLineIdPrefix, "TV", "channel", "TV channel", "Channel"};

}  // namespace

TvScreenPresenter::TvScreenPresenter(IDialogueManager& dialogueManager, IDialogueLineLookup& lineLookup,
                                     INarrelProjectRegistry& narrelProjectRegistry, ITtsService& ttsService,
                                     ITvImageCatalog& imageCatalog, IRemoteSpriteLoader& spriteLoader, ISfxManager& sfxManager,
                                     ChannelChangeSfx channelChangeSfx)
    : _dialogueManager(dialogueManager),
      _lineLookup(lineLookup),
      _narrelProjectRegistry(narrelProjectRegistry),
      _ttsService(ttsService),
      _imageCatalog(imageCatalog),
      _spriteLoader(spriteLoader),
      _sfxManager(sfxManager),
      _channelChangeSfx(std::move(channelChangeSfx.Value)) {}

Task<> TvScreenPresenter::RunAsync(Ref<ITvScreenView> view, std::string tvKey, CancelToken token) {
    // Fetched once for the run, so the order the learner steps through stays fixed even if
    // eligibility changes meanwhile.
    const auto shows = _dialogueManager.GetEligibleTvEntryNodes(tvKey);
    if (shows.empty()) co_return co_await ShowFallbackAsync(view, token);

    view->Show();
    view->SetShowNavigationEnabled(shows.size() >= 2);
    // Runs on every way out, cancellation and exceptions included. Speech is stopped even when the
    // view is already gone.
    const Finally switchOff([&] {
        _ttsService.Stop();
        if (view) view->Hide();
    });
    for (auto index = IndexOfRestingShow(tvKey, shows);;) {
        // Remembered before it plays, so that leaving in the middle of a show still makes it the
        // resting one.
        RememberShow(tvKey, shows[index].NodeName);
        const auto action = co_await WatchAsync(view, shows[index], token);
        if (action == TvScreenAction::Exit || !view) co_return;
        // Wraps at both ends. With three shows, Next from 2 gives (2 + 1) % 3 = 0 and Previous
        // from 0 gives (0 + 2) % 3 = 2. Adding size - 1 keeps the unsigned index from going below
        // zero.
        index = (index + (action == TvScreenAction::Next ? 1 : shows.size() - 1)) % shows.size();
        _sfxManager.Play(_channelChangeSfx);
        view->ClearCaption();
    }
}

TvImageUrls TvScreenPresenter::TryGetRestingImageUrls(const std::string& tvKey) {
    const auto shows = _dialogueManager.GetEligibleTvEntryNodes(tvKey);
    if (shows.empty()) return nullptr;
    return _imageCatalog.TryGetUrls(FindNodeHeader(shows[IndexOfRestingShow(tvKey, shows)].NodeName, TvTags::TvImageHeader));
}

double TvScreenPresenter::EstimateReadDuration(const std::string& text) {
    // Counts UTF-16 units, so a character outside the basic plane counts twice. 10 units give 600
    // ms, raised to 1.5 s, 50 give 3 s, and 200 give 12000 ms, cut to 8 s.
    const long milliseconds = CountUtf16Units(text) * MillisecondsPerCharacter;
    return double(std::clamp(milliseconds, MinimumLineMilliseconds, MaximumLineMilliseconds)) / 1000;
}

Task<> TvScreenPresenter::ShowFallbackAsync(Ref<ITvScreenView> view, CancelToken token) {
    view->ShowMessage(_lineLookup.GetLocalizedLine(TvTags::TvFallbackLineId).Text);
    const Finally hide([&] {
        if (view) view->Hide();
    });
    // The result isn't looked at, so whichever action comes closes the message.
    co_await view->WaitForActionAsync(token);
}

// Plays the show until the learner acts. However that wait ends, the show has cleaned up before this does.
Task<TvScreenAction> TvScreenPresenter::WatchAsync(Ref<ITvScreenView> view, TvEntryNode show, CancelToken token) {
    // Linked to the caller's token, so the show ends with the whole run as well as with the
    // learner's action.
    CancelSource showing({token});
    const auto playing =
        LoggingFailure(PlayShowAsync(view, show, showing), fmt::format("TV node '{}' playback failed", show.NodeName));
    const auto action = view->WaitForActionAsync(token);
    // Settled waits without throwing. A plain co_await would leave here on cancellation, before
    // the show has been stopped and awaited. The action's result or exception is passed on only in
    // the last line.
    co_await Settled(action);
    showing.Cancel();
    co_await playing;
    co_return co_await action;
}

Task<> TvScreenPresenter::PlayShowAsync(Ref<ITvScreenView> view, TvEntryNode show, CancelToken token) {
    view->SetTitle(TvChannel.ResolveName(show.NodeName, _narrelProjectRegistry, _lineLookup));
    const auto session = std::make_shared<DialogueSession>(_dialogueManager.StartTvDialogue(show));
    // Ends only the playback. WatchAsync goes on waiting, so the learner can still change the
    // channel or leave.
    if (session->Current().IsEnd()) co_return KivoWorldLog.Error("TV node '" + show.NodeName + "' produced no content");

    // The stills end with the captions only if those fail, and must have left the screen before the next show begins.
    CancelSource pictures({token});
    const auto imageKey = session->Current().Node.GetHeader(TvTags::TvImageHeader).value_or("");
    const auto captions = PlayLinesAsync(view, session, token);
    const auto stills = CycleImagesAsync(view, imageKey, pictures);
    if (!co_await Settled(captions)) pictures.Cancel();
    co_await Settled(stills);
    // Both tasks are over by now, and awaiting them again only passes on their failures. The
    // captions come first, because when they failed the stills were merely cancelled as a result.
    co_await captions;
    co_await stills;
}

Task<> TvScreenPresenter::PlayLinesAsync(Ref<ITvScreenView> view, std::shared_ptr<DialogueSession> session, CancelToken token) {
    // Stops at the first content that isn't a line, since a TV show has nobody to choose an
    // option.
    while (session->Current().IsLine()) {
        token.ThrowIfCancelled();
        view->SetCaption(session->Current().Line.Text);
        co_await SpeakLineAsync(session->Current().Line, token);
        session->Advance();
    }
    DialogueContentDiagnostics::LogUnsupported(session->Current(), "TV");
}

Task<> TvScreenPresenter::SpeakLineAsync(DialogueLine line, CancelToken token) {
    // When the line wasn't spoken, the caption stays up for its estimated reading time instead.
    if (co_await _ttsService.SpeakAsync(line, NpcKey::None, false, token)) co_return;
    co_await Delay(EstimateReadDuration(line.Text), token, Clock::Real);
}

Task<> TvScreenPresenter::CycleImagesAsync(Ref<ITvScreenView> view, std::string imageKey, CancelToken token) {
    const auto show = [view](const Sprite* still) {
        if (view) view->SetImage(still);
    };
    if (const auto urls = _imageCatalog.TryGetUrls(imageKey)) {
        const auto stills = co_await TvStills::LoadAllAsync(_spriteLoader, urls, token);
        // Declared after the stills and so destroyed before them: the view drops the sprite before
        // its handle is released. It also stands before the cancellation check, so a show
        // cancelled during loading leaves a black screen too.
        const Finally blank([&] { show(nullptr); });
        token.ThrowIfCancelled();
        if (!stills.empty())
            co_return co_await TvStills::CycleAsync(stills, [show](const Sprite& still) { show(&still); }, token);
        KivoWorldLog.Error("Failed to load TV images for key (" + imageKey + ")");
    } else {
        if (!imageKey.empty()) KivoWorldLog.Error("No TV images are mapped to key (" + imageKey + ")");
        show(nullptr);
    }
    // Without stills the screen is black by now, and the task still lasts until it is cancelled.
    // PlayShowAsync therefore doesn't end as soon as the captions have run through.
    co_await UntilCancelled(token);
}

// Falls back to the first show when none is remembered or the remembered one is no longer
// eligible. The list must not be empty, which both callers check beforehand.
std::size_t TvScreenPresenter::IndexOfRestingShow(const std::string& tvKey, const std::vector<TvEntryNode>& shows) const {
    const auto last = _lastShowByTv.find(tvKey);
    if (last == _lastShowByTv.end()) return 0;
    const auto found = std::ranges::find(shows, last->second, &TvEntryNode::NodeName);
    return found == shows.end() ? 0 : std::size_t(found - shows.begin());
}

void TvScreenPresenter::RememberShow(const std::string& tvKey, const std::string& nodeName) {
    // The new name is stored before the event is raised, so a handler that asks for the resting
    // stills gets those of the new show. Choosing the same show again raises nothing.
    if (std::exchange(_lastShowByTv[tvKey], nodeName) != nodeName) _restingShowChanged.Raise(tvKey);
}

std::string TvScreenPresenter::FindNodeHeader(const std::string& nodeName, std::string_view key) const {
    for (const auto& project : _narrelProjectRegistry.Projects()) {
        const auto* node = project->Program ? project->Program->FindNode(nodeName) : nullptr;
        if (!node) continue;
        // The first project that has the node decides, even if its node lacks the header. Later
        // projects are not searched for it then.
        const auto* value = node->FindHeader(key);
        return value ? std::string(Trimmed(*value)) : "";
    }
    return {};
}
