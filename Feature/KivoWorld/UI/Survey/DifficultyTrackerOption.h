/*
 * Holds the answers of the difficulty survey, the look of their buttons and the line ids of its
 * texts. One enum serves both questions, so a single event and a single tracking method can handle
 * either answer. An option carries a line id, which is looked up before the option reaches the
 * view.
 */
#pragma once
#include <string>

// How hard it was, and then why.
enum class DifficultyOption {
    // The order matters: tracking uses the value as an index into its table of names, and takes
    // everything up to TooHard for an answer to the first question. A new reason belongs after
    // TooHard, with a name at the same place in that table.
    TooEasy,
    JustRight,
    TooHard,
    DidntUnderstand,
    Misheard,
    DidntKnowWhatToSay,
    DidntKnowWhatToDo,
    Other
};
enum class DifficultyTrackerButtonType { Primary, Secondary };

struct DifficultyTrackerOption {
    ::DifficultyOption DifficultyOption = ::DifficultyOption::TooEasy;
    std::string ButtonText;  // a line id
    DifficultyTrackerButtonType ButtonType = DifficultyTrackerButtonType::Primary;
};

// Pairs an option with its text in the learner's language, so that the view needs no lookup of its
// own.
struct DifficultyTrackerOptionDisplayData {
    ::DifficultyTrackerOption DifficultyTrackerOption;
    std::string LocalizedText;
};

struct DifficultyTrackerTags {
    static constexpr const char* TitleLineId = "difficulty_tracker_title";
    static constexpr const char* TooEasyLineId = "difficulty_tracker_too_easy";
    static constexpr const char* JustRightLineId = "difficulty_tracker_just_right";
    static constexpr const char* TooHardLineId = "difficulty_tracker_too_hard";
    static constexpr const char* TypeTitleLineId = "difficulty_tracker_type_title";
    static constexpr const char* DidntUnderstandLineId = "difficulty_tracker_didnt_understand";
    static constexpr const char* MisheardLineId = "difficulty_tracker_misheard";
    static constexpr const char* DidntKnowWhatToSayLineId = "difficulty_tracker_didnt_know_what_to_say";
    static constexpr const char* DidntKnowWhatToDoLineId = "difficulty_tracker_didnt_know_what_to_do";
    static constexpr const char* OtherLineId = "difficulty_tracker_other";
    static constexpr const char* ButtonContinueLineId = "continue_button";
    static constexpr const char* ButtonSubmitLineId = "difficulty_tracker_button_submit";
};
