/*
 * Builds the option buttons of a question, keeps one of them selected and reports it when the
 * continue button is pressed. SubmitOptions replaces the whole question and can be called again
 * while the view is displayed, which is how a second question follows the first. The continue
 * button is the gate: it is disabled for each new question, enabled by a selection and disabled
 * again by the press.
 */
#include "UI/Survey/DifficultyTrackerView.h"

#include "Elements/ButtonElement.h"
#include "Elements/LabelElement.h"
#include "Elements/ScrollViewElement.h"
#include "Loop/Waits.h"

namespace {

const char* ClassOf(DifficultyTrackerButtonType type) {
    switch (type) {
        case DifficultyTrackerButtonType::Primary:
            return "difficulty-tracker-option-button";
        case DifficultyTrackerButtonType::Secondary:
            return "difficulty-tracker-option-secondary-button";
    }
    // Reached only by a value outside the enum, as each enumerator returns above.
    throw std::out_of_range("Unknown button type " + std::to_string(int(type)));
}

}  // namespace

void DifficultyTrackerView::Bind(Element& root) {
    _question = MandatoryQ<LabelElement>(root, "difficulty-tracker-text");
    _options = MandatoryQ<ScrollViewElement>(root, "difficulty-tracker-options");
    _continueButton = MandatoryQ<ButtonElement>(root, "difficulty-tracker-continue-button");
    _continueButton->OnClick(*this, [this] {
        _continueButton->SetEnabled(false);  // an answer counts once
        // Raises a copy, so that listeners aren't handed the field itself.
        OnOptionSubmitted.Raise(auto(_selectedOption));
    });
}

void DifficultyTrackerView::Show() {
    Root().SetDisplayed(true);
    FadeIn().Forget();
}

// Shown for one frame in its first pose, so that the sheet's transition can begin.
Task<> DifficultyTrackerView::FadeIn() {
    Root().AddClass("survey--entering");
    co_await NextFrame(Ended());
    Root().RemoveClass("survey--entering");
}

void DifficultyTrackerView::SubmitOptions(const std::string& titleText, const std::string& continueButtonText,
                                          const std::string& submitButtonText,
                                          const std::vector<DifficultyTrackerOptionDisplayData>& options) {
    // The texts may be set before the view is first shown, so the elements are bound here if need
    // be.
    EnsureBound();
    _continueText = continueButtonText;
    _submitText = submitButtonText;
    _question->SetText(titleText);
    _continueButton->SetText(_submitText);
    // Keeps the answer to an earlier question, still in _selectedOption, from being sent for this
    // one.
    _continueButton->SetEnabled(false);

    _options->Clear();
    // A new question starts at the top, even if the last one was scrolled.
    _options->SetOffset(0);
    for (const auto& option : options) {
        auto& button = AddOption(option);
        // Compares addresses, so the loop must go by reference. A sole option gets both classes.
        button.EnableClass("first-option", &option == &options.front());
        button.EnableClass("last-option", &option == &options.back());
    }
}

ButtonElement& DifficultyTrackerView::AddOption(const DifficultyTrackerOptionDisplayData& option) {
    // Looked up before the button is added, so an unknown type throws without leaving a button
    // that has no style.
    const char* look = ClassOf(option.DifficultyTrackerOption.ButtonType);
    auto& button = *_options->AddNew<ButtonElement>(option.LocalizedText);
    button.AddClass(look);
    button.AddClass("button-outline");
    // The handler keeps its own copy of the option, because the caller's list may be gone by the
    // time of the click.
    button.On<ClickEvent>(*this,
                          [this, chosen = option.DifficultyTrackerOption](auto& click) { Select(chosen, *click.Current); });
    return button;
}

void DifficultyTrackerView::Select(const DifficultyTrackerOption& option, const Element& button) {
    // Goes through all the buttons, so that marking one also unmarks the one chosen before.
    for (const auto& other : _options->Content().InnerChildren()) other->EnableClass("active-option", other.get() == &button);
    _selectedOption = option;
    // "Too hard" leads on to a second question.
    _continueButton->SetText(option.DifficultyOption == DifficultyOption::TooHard ? _continueText : _submitText);
    _continueButton->SetEnabled(true);
}
