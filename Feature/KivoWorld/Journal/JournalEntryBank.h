#pragma once
#include "Journal/JournalValue.h"

#include <map>
#include <vector>

// What the journal of a new visit begins with.
struct JournalEntryBank {
    std::map<std::string, JournalValue> Entries;
};

// The bank as it is authored: values are texts that tell their type by themselves.
struct JournalEntryJson {
    std::string key;
    std::optional<std::string> value;
};
struct JournalEntryBankJson {
    std::vector<std::optional<JournalEntryJson>> entries;

    JournalEntryBank ToBank() const;
};
