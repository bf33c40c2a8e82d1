#pragma once
#include "Narrel/NarrelProgram.h"

// Cuts a quest down to the one node that a TV or a bulletin board shows as filler: always eligible, and without a trace in the
// journal. Throws NarrelFormatError for a quest that doesn't have exactly one.
struct DistractorNarrelProjectRules {
    static NarrelProgram CreateTvProgram(const std::string& questKey, const NarrelProgram& program);
    static NarrelProgram CreateBulletinProgram(const std::string& questKey, const NarrelProgram& program);
};
