/*
 * Shows a question with its answers and raises the chosen one once it is sent. SubmitOptions fills
 * the sheet and Show displays it, in that order if no old content is to be seen.
 */
#pragma once
#include "Messaging/Event.h"
#include "Tasks/Task.h"
#include "UI/AbstractDocumentView.h"
#include "UI/Survey/DifficultyTrackerOption.h"

class ButtonElement;
class LabelElement;
class ScrollViewElement;

// One question of the survey: pick an answer, then send it.
class DifficultyTrackerView final : public AbstractDocumentView {
public:
    Event<DifficultyTrackerOption> OnOptionSubmitted;

    void SubmitOptions(const std::string& titleText, const std::string& continueButtonText, const std::string& submitButtonText,
                       const std::vector<DifficultyTrackerOptionDisplayData>& options);
    void Show();
    void Hide() { Root().SetDisplayed(false); }

protected:
    void Bind(Element& root) override;

private:
    Task<> FadeIn();
    ButtonElement& AddOption(const DifficultyTrackerOptionDisplayData& option);
    void Select(const DifficultyTrackerOption& option, const Element& button);

    std::shared_ptr<LabelElement> _question;
    std::shared_ptr<ScrollViewElement> _options;
    std::shared_ptr<ButtonElement> _continueButton;
    // Counts only while the continue button is enabled; before the first choice it holds the
    // default option.
    DifficultyTrackerOption _selectedOption;
    // Kept from SubmitOptions, since each selection chooses between them anew.
    std::string _continueText, _submitText;
};
