#pragma once
#include "Inventory/OwnedItemVariant.h"
#include "Tasks/Lifetime.h"
#include "Tasks/Task.h"

#include <functional>
#include <optional>

class CharacterAnimationDriver;
class HeldItemDisplay;

// The character's side of handing items over, one after the other: each begins when the hands are free, and ends with them free.
class CharacterHands final : public Living {
public:
    using HoldCloseUp = std::function<void(float seconds)>;

    CharacterHands(Ref<CharacterAnimationDriver> driver, Ref<HeldItemDisplay> display, HoldCloseUp holdCloseUp);

    // Takes an item, holds it for a moment and puts it away.
    void Receive(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors);
    // Holds an item out until it is taken.
    void Give(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors);
    // Puts away what was received without a further pause, or lowers the arm that holds something out.
    void Finish();

private:
    Task<> ReceiveAsync(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors, std::optional<Task<>> before,
                        CancelToken hurry);
    Task<> GiveAsync(std::string itemKey, OwnedItemVariant::DescriptorMap descriptors, std::optional<Task<>> before,
                     CancelToken hurry);
    Task<> WaitForTurn(std::optional<Task<>> before);
    Task<> WaitForFreeHands();

    const Ref<CharacterAnimationDriver> _driver;
    const Ref<HeldItemDisplay> _display;  // may be missing
    const HoldCloseUp _holdCloseUp;

    Lifetime _use{*this};  // ends when something else takes the body over
    std::optional<Task<>> _latest;
    CancelSource _hurry;  // of the latest
};
