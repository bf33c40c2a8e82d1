/*
 * Builds the analytics events of the difficulty survey, with one factory for each step: shown,
 * rated, reason given. Outside code can't call the constructor, so event names and property keys
 * stay together here. The results carry no common context yet; the coordinator's Track adds it.
 */
#pragma once
#include "Tracking/AbstractKivoWorldTrackingEvent.h"

// What the learner does with the survey on how hard the quests were.
class DifficultyTrackerTrackingEvent final : public AbstractKivoWorldTrackingEvent {
public:
    using Quests = std::vector<std::string>;

    // Returns the base by value. The derived class has no fields of its own, so cutting it down to
    // the base loses nothing.
    static AbstractKivoWorldTrackingEvent SurveyShown(const Quests& quests) {
        return DifficultyTrackerTrackingEvent("kivoworld_survey_show").WithProperty("kivoworld_quests", quests);
    }
    static AbstractKivoWorldTrackingEvent SurveySubmitted(const std::optional<std::string>& difficultyRating,
                                                          const Quests& quests) {
        return DifficultyTrackerTrackingEvent("kivoworld_survey_submit")
            .WithProperty("difficulty_rating", difficultyRating)
            .WithProperty("kivoworld_quests", quests);
    }
    static AbstractKivoWorldTrackingEvent SurveyReasonSubmitted(const std::optional<std::string>& difficultyReason,
                                                                const Quests& quests) {
        return DifficultyTrackerTrackingEvent("kivoworld_survey_reason_submit")
            .WithProperty("kivoworld_survey_reason", difficultyReason)
            .WithProperty("kivoworld_quests", quests);
    }

private:
    using AbstractKivoWorldTrackingEvent::AbstractKivoWorldTrackingEvent;
};
