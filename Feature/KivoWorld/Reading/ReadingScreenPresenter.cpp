/*
 * Runs one showing of a reading: it starts a dialogue session for the key, turns its lines into a
 * document, shows that and waits for the view to close. A session that is already at its end gives
 * a document with one fallback line instead.
 */
#include "Reading/ReadingScreenPresenter.h"

#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/IDialogueManager.h"
#include "Tasks/Finally.h"

Task<> ReadingScreenPresenter::RunAsync(Ref<IReadingScreenView> view, std::string readingKey, CancelToken token) {
    DialogueSession session = _dialogues.StartReadingDialogue(readingKey);
    // The override changes the paper alone; the text still comes from the session of the real key.
    const auto readingType = ReadingTypeOverride.empty() ? readingKey : ReadingTypeOverride;
    const auto document = session.Current().IsEnd() ? BuildFallbackDocument(readingType) : ReadDocument(session, readingType);

    // Set up before Show, so the view is hidden after a close, a cancellation or a failure alike,
    // unless it has gone by then.
    const Finally hide([&] {
        if (view) view->Hide();
    });
    view->Show(document);
    co_await view->WaitForCloseAsync(token);
}

ReadingDocument ReadingScreenPresenter::ReadDocument(DialogueSession& session, std::string readingType) const {
    ReadingDocument document{std::move(readingType)};
    document.BodyLines = DocumentReader::Read(session, _hints, "Reading",
                                              {{ReadingTags::ReadingTitleTag, &document.Title},
                                               {ReadingTags::ReadingSignatureTag, &document.Signature},
                                               {ReadingTags::ReadingBlurbTag}});
    return document;
}

ReadingDocument ReadingScreenPresenter::BuildFallbackDocument(std::string readingType) const {
    const auto text = _lines.GetLocalizedLine(ReadingTags::ReadingFallbackLineId).Text;
    return {.ReadingType = std::move(readingType), .BodyLines = {{text, "", HintTextLayout::Build(text)}}};
}
