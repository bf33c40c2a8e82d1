#pragma once
#include "Narrel/NarrelGlossary.h"
#include "Narrel/NarrelProject.h"
#include "Narrel/NarrelVocabulary.h"

// The dialogue of a day: its programs, and one table each for the texts, tags and hints of all their lines.
struct NarrelDay {
    std::vector<NarrelProgram> Programs;
    std::map<std::string, std::string> Texts;
    std::map<std::string, std::vector<std::string>> Tags;
    std::map<std::string, std::vector<NarrelHint>> Hints;
    std::map<std::string, std::string> Places;  // "file:line" of each node and line, by its name or id
    std::vector<std::string> Problems;          // "file:line: what is wrong"
};

// Turns plain scripts into programs. A script looks like this; blocks are told by their indentation:
//
//     // Variables come first. Those with a constant are stored, others are computed whenever they are read.
//     $visits = 0
//     $is_regular = $visits >= 3
//
//     [bramwell_morning]
//     npc: bramwell
//     tags: entry_point
//     conditions: $visits < 1
//
//     Bramwell: ¡Buenos días! Llevas {$visits} cafés. #emote:wave #line:good_morning
//         ~ llevas = you have had
//     <<set $visits += 1>>
//     <<if $is_regular>>
//         Bramwell: ¿Lo de siempre?
//     > Un café, por favor.
//         <<accept_quest coffee>>
//     > Hoy invito yo. <<if has_item("coin")>>
//         <<go bramwell_thanks>>
//
// A line's own hints begin with "~". Lines without "#line:" are named after their node and place.
class NarrelCompiler {
public:
    // Throws NarrelScriptError for a value that it doesn't accept.
    using Check = std::function<void(std::string_view value)>;

    explicit NarrelCompiler(NarrelVocabulary vocabulary);

    // Scripts of the same project become one program. The glossaries are asked in their order and must outlive Compile; without
    // any, the script's lines need no translations.
    void Add(std::string project, std::string file, std::string_view script, std::vector<const NarrelGlossary*> glossaries = {});
    // For a type whose values can't be listed.
    void AddType(std::string type, Check check) { _checks[std::move(type)] = std::move(check); }
    // A value that stands outside the scripts, to be checked as if it stood in one.
    void AddReference(std::string place, std::string type, std::string value);

    // Compiles all scripts together: every name may be used before its script comes, and must be unique among all of them.
    NarrelDay Compile() const;

private:
    struct Source {
        std::string Project, File, Script;
        std::vector<const NarrelGlossary*> Glossaries;
    };
    struct Reference {
        std::string Place, Type, Value;
    };
    NarrelVocabulary _vocabulary;
    std::map<std::string, Check> _checks;
    std::vector<Source> _sources;
    std::vector<Reference> _references;
};
