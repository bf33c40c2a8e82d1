#pragma once
#include <span>

class Walker;

// Moves all walkers by one frame, and parts those who have come to overlap.
// Detour's own crowd knows no priorities: it lets a passer-by shove someone who stands in a conversation.
void MoveCrowd(std::span<Walker* const> crowd, float seconds);
