#pragma once

// The tags of a line that choose its language. Neither kind of line has hints.
struct DialogueTags {
    static constexpr const char* FromLanguage = "from_language";  // the learner's own
    static constexpr const char* NoTranslate = "no_translate";    // as it is written
};

struct DialogueConstants {
    // The name of a table of texts whose language the backend has already chosen.
    static constexpr const char* ResolvedBaseLocalizationName = "resolved";
};
