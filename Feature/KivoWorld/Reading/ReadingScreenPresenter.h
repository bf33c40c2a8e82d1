#pragma once
#include "Reading/IReadingScreenView.h"

class IDialogueLineLookup;
class IDialogueManager;

struct ReadingTags {
    static constexpr auto ReadingTitleTag = "reading_title";
    static constexpr auto ReadingBlurbTag = "reading_blurb";
    static constexpr auto ReadingSignatureTag = "reading_signature";
    static constexpr auto ReadingFallbackLineId = "reading_fallback";
};

// Shows the text of a note, sign or letter until the learner closes it.
class IReadingScreenPresenter {
public:
    virtual ~IReadingScreenPresenter() = default;

    std::string ReadingTypeOverride;  // unless it is empty, every text is shown on this kind of paper
    virtual Task<> RunAsync(Ref<IReadingScreenView> view, std::string readingKey, CancelToken token) = 0;
};

class ReadingScreenPresenter final : public Living, public IReadingScreenPresenter {
public:
    ReadingScreenPresenter(IDialogueManager& dialogues, IDialogueLineLookup& lines, const IHintManager& hints)
        : _dialogues(dialogues), _lines(lines), _hints(hints) {}

    Task<> RunAsync(Ref<IReadingScreenView> view, std::string readingKey, CancelToken token) override;

private:
    ReadingDocument ReadDocument(DialogueSession& session, std::string readingType) const;
    ReadingDocument BuildFallbackDocument(std::string readingType) const;

    IDialogueManager& _dialogues;
    IDialogueLineLookup& _lines;
    const IHintManager& _hints;
};
