#pragma once
#include "Foundation/SceneId.h"
#include "Npc/NpcKey.h"
#include "Records/EnumNames.h"

#include <string>

// Where a quest continues: at a character, or at the marker of a point of interest.
struct QuestDestination {
    ::SceneId SceneId = ::SceneId::None;
    ::NpcKey NpcKey = ::NpcKey::None;
    std::string PoiId;

    static QuestDestination ForNpc(::SceneId sceneId, ::NpcKey npcKey) { return {sceneId, npcKey, {}}; }
    static QuestDestination ForPoi(::SceneId sceneId, std::string poiId) { return {sceneId, ::NpcKey::None, std::move(poiId)}; }

    bool IsNpc() const { return NpcKey != ::NpcKey::None; }
    std::string ToString() const {
        return (IsNpc() ? std::string(EnumName(NpcKey)) : PoiId) + " in " + std::string(EnumName(SceneId));
    }
    bool operator==(const QuestDestination&) const = default;
};
