/*
 * Joins replies, voice and captions. PrepareCaptions or ShowCaptionAsync adds a caption to the
 * view, Update moves it on by the voice's clock, and ShowCaptionAsync reveals the rest once
 * playback ends. The captions on screen share one cancel source, which ClearCc ends together with
 * them. It also borrows the speaker's animation while the view has a place for it, and gives it
 * back otherwise.
 */
#include "UI/Speaking/SpeakingMediaUiController.h"

#include "Audio/Voices/ITtsService.h"
#include "Scene/SceneObject.h"
#include "UI/Dialogue/SpeakerVectaView.h"
#include "UI/TextCharacters.h"
#include "Widgets/IScreenVectaPanelProvider.h"

namespace {

// The service counts UTF-16 units.
CaptionLine LineOf(const NpcReply& reply) {
    std::vector<CaptionTiming> timings;
    for (const WordBoundary& word : reply.WordBoundaries)
        timings.push_back({int(ByteAtUtf16Unit(reply.Text, word.StartIndex)), int(ByteAtUtf16Unit(reply.Text, word.EndIndex)),
                           float(word.AudioOffsetMs) / 1000});
    return ToCaptionLine(reply.Text, std::move(timings));
}

}  // namespace

SpeakingMediaView& SpeakingMediaUiController::View() {
    // Finds the view and subscribes to it just once, at whichever call comes first.
    if (_view) return *_view;
    _view = Object().Find<SpeakingMediaView>();
    _view->OnReplayClicked.Subscribe(*this, [this] { _onReplayClicked.Raise(); });
    _view->OnCancelClicked.Subscribe(*this, [this] { _onCancelClicked.Raise(); });
    _view->SpeakerVisibilityChanged.Subscribe(*this, [this](bool isVisible) { HandleSpeakerVisibility(isVisible); });
    return *_view;
}

void SpeakingMediaUiController::OnEnabled() {
    // OnDisabled gave the animation back, and the view may have no change to report that would
    // fetch it again.
    if (_view) HandleSpeakerVisibility(_view->IsSpeakerVisible());
}

void SpeakingMediaUiController::Hide() {
    ClearCc();
    View().Hide();
}

void SpeakingMediaUiController::ClearCc() {
    // Taken out before cancelling, so that code resumed by the cancel doesn't find the old source
    // still in place.
    if (auto captionSet = std::exchange(_captionSet, std::nullopt)) captionSet->Cancel();
    _currentCaption.reset();
    _captions.clear();
    View().ClearCc();
}

void SpeakingMediaUiController::PrepareCaptions(const std::vector<NpcReplyRef>& replies, bool replay) {
    // A replay runs over the captions already on screen, with their hints and revealed words.
    if (replay) return;
    ClearCc();
    // Replies without voice data get their caption later, in ShowCaptionAsync.
    for (const NpcReplyRef& reply : replies)
        if (!reply->TtsData.empty()) AddCaption(reply, Ended());
}

SpeakingMediaUiController::Entry SpeakingMediaUiController::AddCaption(const NpcReplyRef& reply, const CancelToken& token) {
    // Made with the first caption and dropped in ClearCc along with the map, so wherever there is
    // an entry there is a source.
    if (!_captionSet) _captionSet.emplace({token, Ended()});
    auto line = LineOf(*reply);
    if (line.Text.empty()) return nullptr;
    const Entry entry = _captions[reply] = std::make_shared<PresentingCc>(line, View().AddCaption(line.Text, line.Timings));
    RenderProgress(*entry);
    if (reply->Hints) LoadCaptionHintsAsync(entry, reply, *_captionSet).Forget();
    return entry;
}

Task<> SpeakingMediaUiController::LoadCaptionHintsAsync(Entry entry, NpcReplyRef reply, CancelToken token) {
    const auto hints = co_await reply->Hints->Until(token);
    // The captions may have been cleared while the hints were on their way.
    if (hints && !token.IsCancelled())
        SpeakingMediaView::SetCaptionHints(entry->Caption, HintTextLayout::Build(entry->Line.Text, &*hints));
}

Task<> SpeakingMediaUiController::ShowCaptionAsync(NpcReplyRef reply, Task<bool> playback, CancelToken token) {
    const Entry entry = _currentCaption = _captions.contains(reply) ? _captions[reply] : AddCaption(reply, token);
    if (!entry) {
        co_await playback;
        co_return;
    }
    // Counts the closing blank too, so it is one more than the line's size. That blank also means
    // that the caption has at least one piece.
    const int length = entry->Caption.back().End;
    entry->NextWordIndex = 0;
    entry->CurrentWord.reset();
    // Without timings there is nothing to follow, so all words show at once.
    if (entry->Line.Timings.empty()) entry->SpokenLength = length;
    RenderProgress(*entry);

    const CancelSource either({*_captionSet, token});
    co_await playback.Until(either);
    // Leaves before the steps below, which would otherwise change a caption that was cleared or
    // given up.
    either.ThrowIfCancelled();

    View().SetVoicePlaying(false);
    entry->CurrentWord.reset();
    entry->SpokenLength = length;
    // Reset before rendering, so that the last update reveals the words without scrolling to them.
    _currentCaption.reset();
    RenderProgress(*entry);
}

void SpeakingMediaUiController::Update() {
    if (!_currentCaption || !View().IsActive()) return;
    const float time = _ttsService->PlaybackTimeSeconds();
    if (time < 0) return;
    View().SetVoicePlaying(true);

    PresentingCc& entry = *_currentCaption;
    const std::size_t before = entry.NextWordIndex;
    // Catches up on all words begun since the last frame. With words at 0, 0.3 and 0.5 s, index 1
    // and time 0.6, the index goes to 3 and the third word becomes the current one. SpokenLength
    // stops at that word's start, so the word itself isn't counted as spoken yet.
    while (entry.NextWordIndex < entry.Line.Timings.size() && time >= entry.Line.Timings[entry.NextWordIndex].Seconds) {
        entry.CurrentWord = entry.Line.Timings[entry.NextWordIndex++];
        entry.SpokenLength = std::max(entry.SpokenLength, entry.CurrentWord->Start);
    }
    if (entry.NextWordIndex != before) RenderProgress(entry);
}

void SpeakingMediaUiController::RenderProgress(const PresentingCc& entry) {
    // The range from -1 to -1 overlaps no piece, so no word is marked as current.
    const CaptionTiming word = entry.CurrentWord.value_or(CaptionTiming{-1, -1});
    View().UpdateCaptionProgress(entry.Caption, entry.SpokenLength, word.Start, word.End, &entry == _currentCaption.get());
}

void SpeakingMediaUiController::HandleSpeakerVisibility(bool isVisible) {
    if (!isVisible || !IsActive()) return ReleaseSpeaker();
    if (_speakerAnimation) return;
    _speakerAnimation = _vectaPanelProvider->TryAcquireWidget<SpeakerVectaView>();
    if (_speakerAnimation) View().SetSpeakerAnimation(_speakerAnimation);
}

void SpeakingMediaUiController::ReleaseSpeaker() {
    const auto speaker = std::exchange(_speakerAnimation, nullptr).Lock();
    if (!speaker) return;
    // Uses the field, not View(), so that giving the animation back never looks for the view.
    if (_view) _view->SetSpeakerAnimation(nullptr);
    _vectaPanelProvider->ReleaseWidget(speaker.get());
}
