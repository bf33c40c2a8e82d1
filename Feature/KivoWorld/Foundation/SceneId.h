#pragma once

// The places of the world.
enum class SceneId { None, Overworld, Cafe, WordSort, KivoMart, Restaurant, DesignGuidelines, ClothingShop };
