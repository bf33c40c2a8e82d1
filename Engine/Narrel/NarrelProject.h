#pragma once
#include "Narrel/NarrelProgram.h"

#include <map>
#include <unordered_map>

// The texts of lines in one language, by line id.
struct NarrelTexts {
    std::string Name;
    std::unordered_map<std::string, std::string> Entries;

    // Nothing for a line that has no text here.
    const std::string* Find(const std::string& lineId) const {
        const auto found = Entries.find(lineId);
        return found == Entries.end() ? nullptr : &found->second;
    }
};

using NarrelLineTags = std::unordered_map<std::string, std::vector<std::string>>;

// A program with the texts and tags of its lines. Projects that are loaded together may share these tables.
struct NarrelProject {
    std::string Name;
    std::shared_ptr<const NarrelProgram> Program;
    std::shared_ptr<const NarrelTexts> BaseLocalization;
    std::map<std::string, std::shared_ptr<const NarrelTexts>> Localizations;  // by locale key
    std::shared_ptr<const NarrelLineTags> LineTags;
};
