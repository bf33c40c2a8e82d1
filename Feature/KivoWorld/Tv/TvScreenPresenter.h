/*
 * Declares the presenter that runs visits to a TV as a set of coroutines, with RunAsync as the way
 * in and the private tasks as its parts. Nearly all of them take the view and a cancel token, so
 * one token can end the whole chain. What outlasts a single call is the map of last shows and the
 * event. The services are held as references, so they must outlive the presenter.
 */
#pragma once
#include "Audio/AudioAssets.h"
#include "Dialogue/IDialogueManager.h"
#include "Injection/Scope.h"
#include "Tv/ITvScreenPresenter.h"

class IDialogueLineLookup;
class INarrelProjectRegistry;
class IRemoteSpriteLoader;
class ISfxManager;
class ITtsService;

class TvScreenPresenter final : public Living, public ITvScreenPresenter {
public:
    using ChannelChangeSfx = Named<"channelChangeSfx", Asset<SfxAsset>>;

    TvScreenPresenter(IDialogueManager& dialogueManager, IDialogueLineLookup& lineLookup,
                      INarrelProjectRegistry& narrelProjectRegistry, ITtsService& ttsService, ITvImageCatalog& imageCatalog,
                      IRemoteSpriteLoader& spriteLoader, ISfxManager& sfxManager, ChannelChangeSfx channelChangeSfx);

    // View, key and token are taken by value: a coroutine keeps its parameters in its own frame,
    // whereas a reference to the caller's string could dangle after the first wait.
    Task<> RunAsync(Ref<ITvScreenView> view, std::string tvKey, CancelToken token) override;
    // Hands out the member itself, so listeners subscribe to this presenter's one event and not to
    // a copy.
    Event<std::string>& RestingShowChanged() override { return _restingShowChanged; }
    TvImageUrls TryGetRestingImageUrls(const std::string& tvKey) override;

    // How long a caption without a voice stays, in seconds.
    static double EstimateReadDuration(const std::string& text);

private:
    Task<> ShowFallbackAsync(Ref<ITvScreenView> view, CancelToken token);
    Task<TvScreenAction> WatchAsync(Ref<ITvScreenView> view, TvEntryNode show, CancelToken token);
    Task<> PlayShowAsync(Ref<ITvScreenView> view, TvEntryNode show, CancelToken token);
    Task<> PlayLinesAsync(Ref<ITvScreenView> view, std::shared_ptr<DialogueSession> session, CancelToken token);
    Task<> SpeakLineAsync(DialogueLine line, CancelToken token);
    Task<> CycleImagesAsync(Ref<ITvScreenView> view, std::string imageKey, CancelToken token);

    std::size_t IndexOfRestingShow(const std::string& tvKey, const std::vector<TvEntryNode>& shows) const;
    void RememberShow(const std::string& tvKey, const std::string& nodeName);
    std::string FindNodeHeader(const std::string& nodeName, std::string_view key) const;

    IDialogueManager& _dialogueManager;
    IDialogueLineLookup& _lineLookup;
    INarrelProjectRegistry& _narrelProjectRegistry;
    ITtsService& _ttsService;
    ITvImageCatalog& _imageCatalog;
    IRemoteSpriteLoader& _spriteLoader;
    ISfxManager& _sfxManager;
    const Asset<SfxAsset> _channelChangeSfx;
    // Keyed by tvKey, so each TV has at most one entry.
    std::map<std::string, std::string> _lastShowByTv;
    Event<std::string> _restingShowChanged;
};
