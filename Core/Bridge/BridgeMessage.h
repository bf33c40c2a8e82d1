#pragma once
#include "Identity/KivoIdentity.h"

#include <variant>

enum class TraitsLayout { Light, Dark };
enum class LifecycleAction { StartActivity, EndActivity };

// What the host tells the module.
struct BridgeMessage {
    struct Traits {
        std::optional<TraitsLayout> Layout;
    };
    struct Lifecycle {
        std::optional<LifecycleAction> Action;
        std::string ActivityId;
        Json Payload;
        std::optional<KivoIdentity> Identity;
    };
    // For the activity on screen. The type is an enum and one of its values: "ChessActivityMessage.GameState".
    struct Generic {
        std::string Type;
        Json Payload;
    };
    using Any = std::variant<Traits, Lifecycle, Generic>;
};
