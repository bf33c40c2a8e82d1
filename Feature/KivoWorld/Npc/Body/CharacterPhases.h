#pragma once

// What a character is doing with an item in its hand.
enum class HeldItemPhase { None, Receiving, Holding, PuttingAway, Giving, GivingHeld };

// A newcomer takes shape in the air, drops and lands.
enum class CharacterUnlockPhase { BuildIn, Drop, Land };
