/*
 * Holds the fixed words that tie items to dialogue nodes, text lines and the journal.
 */
#pragma once
#include "Journal/JournalKeys.h"

struct InventoryConstants {
    static constexpr const char* ItemsHeader = "items";  // of a dialogue node: the item paths that it deals with
    static constexpr const char* ItemJournalNamespace = "$inventory";
    static constexpr const char* ItemNameLineIdPrefix = "item_name_";
    static constexpr const char* ItemDescriptionLineIdPrefix = "item_desc_";
    static constexpr const char* ItemDescriptorLineIdPrefix = "item_descriptor_";
};

struct InventoryJournalKeys {
    // The manager's store and GetJournalKey both use this template, so what is written under a key
    // is found again.
    inline static const JournalKeyTemplate Item = JournalKeyTemplate::Prefixed(InventoryConstants::ItemJournalNamespace);
};
