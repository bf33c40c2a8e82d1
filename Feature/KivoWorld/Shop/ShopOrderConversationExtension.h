#pragma once
#include "Speaking/ISpeakingExerciseExtension.h"

class IDialogueLineLookup;
class IInventoryManager;
class IShopManager;

// Makes a speaking node with a "shop" header an order: the recogniser expects the words of the menu, and a conclusion grants the
// item that it names. One that doesn't fit today's stock is vetoed.
class ShopOrderConversationExtension final : public ISpeakingExerciseExtension {
public:
    ShopOrderConversationExtension(const IShopManager& shopManager, IInventoryManager& inventoryManager,
                                   IDialogueLineLookup& lineLookup)
        : _shopManager(shopManager), _inventoryManager(inventoryManager), _lineLookup(lineLookup) {}

    void AddRecognitionHints(const NodeMetadata& node, std::set<std::string>& hints) override;
    bool OnConcluded(const NodeMetadata& node, const SpeakingTurnResult& result) override;

private:
    void AddLine(const std::string& lineId, const NodeMetadata& node, std::set<std::string>& hints);

    const IShopManager& _shopManager;
    IInventoryManager& _inventoryManager;
    IDialogueLineLookup& _lineLookup;
};
