/*
 * Turns the authored list into a bank keyed by journal key. Null entries and invalid keys are
 * logged and left out, and of two entries with one key the later wins.
 */
#include "Journal/JournalEntryBank.h"

#include "Foundation/KivoWorldLog.h"
#include "Journal/JournalKeys.h"

JournalEntryBank JournalEntryBankJson::ToBank() const {
    JournalEntryBank bank;
    for (const auto& entry : entries) {
        std::string error;
        if (!entry)
            KivoWorldLog.Error("Skipping null bank entry");
        else if (!JournalKeyValidator::IsValid(entry->key, error))
            KivoWorldLog.Error("Skipping invalid bank entry: " + error);
        else
            bank.Entries.insert_or_assign(entry->key, JournalValueParsing::Parse(entry->value));
    }
    return bank;
}
