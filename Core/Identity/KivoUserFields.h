#pragma once
#include "Korvalin/FieldList.h"

// The fields of the learner's record that the account routes ask for.
struct KivoUserFields {
    // All fields of KivoUser but the experiments.
    static const FieldList& User();
    // "experiments{first,second}"
    static std::string Experiments(const std::vector<std::string>& experimentNames);
    static std::string UserWithExperiments(const std::vector<std::string>& experimentNames);
};
