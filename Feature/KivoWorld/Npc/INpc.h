#pragma once
#include "Npc/NpcKey.h"

// Makes an object the body of a character. Its controller is one.
class INpc {
public:
    virtual ~INpc() = default;
    virtual NpcKey GetNpcKey() const = 0;
};
