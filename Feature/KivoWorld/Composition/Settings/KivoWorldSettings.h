#pragma once
#include "Audio/AudioAssets.h"
#include "Gems/GemBoxRegistry.h"
#include "Journal/JournalEntryBank.h"
#include "Npc/NpcRegistry.h"
#include "Npc/Wandering/NpcWanderConfig.h"
#include "Onboarding/OnboardingDebugSettings.h"
#include "Onboarding/OnboardingLocatorOverrides.h"
#include "Pooling/PrefabPool.h"
#include "Reactions/ReactionRegistry.h"
#include "Reading/Placement/ReadingRegistry.h"
#include "Scenes/SceneCompositionRegistry.h"
#include "Shop/ShopkeeperLocatorRegistry.h"
#include "Speaking/AIApiConfig.h"
#include "Speaking/Conversation/ParlavoVoiceMap.h"
#include "WorldLevel/WorldLevelDefinitions.h"

// What the world's services are set up with: Assets/World/Settings/World.json, which names a file for each larger part.
struct KivoWorldSettings {
    static std::shared_ptr<KivoWorldSettings> Load(Assets& assets, const std::string& path);

    // Places and what is in them.
    Asset<::SceneCompositionRegistry> SceneCompositionRegistry;
    Asset<::PrefabPoolConfig> PrefabPoolConfig;
    Asset<::GemBoxRegistry> GemBoxRegistry;
    Asset<::ReadingRegistry> ReadingRegistry;
    Asset<Template> ScreenVectaPanelPrefab;
    Asset<Template> UnlockTravelTransitionPrefab;
    Asset<::WorldUnlockIcons> WorldUnlockIcons;

    // Characters.
    Asset<::NpcRegistry> NpcRegistry;
    ::NpcWanderConfig NpcWanderConfig;
    Asset<::ShopkeeperLocatorRegistry> ShopkeeperLocatorRegistry;
    Asset<::ReactionRegistry> ReactionRegistry;

    // The first visit.
    ::OnboardingLocatorOverrides OnboardingLocatorOverrides;

    // Content.
    std::string UiStringsProject;  // the path of its script
    Asset<JournalEntryBankJson> JournalBankJson;

    // Speaking.
    ::AIApiConfig AiApiConfig;
    ::ParlavoVoiceMap ParlavoVoiceMap;
    Asset<SfxAsset> CorrectAnswerSfx;

    // Sound.
    Asset<::AudioConfig> AudioConfig;
    Asset<SfxAsset> ChannelChangeSfx;
    Asset<SfxAsset> PageChangeSfx;  // of the bulletin board

    // For development.
    OnboardingDebugSettings OnboardingDebug;
    bool ForceLocalContent = false;
    int TimeOfDayHourOverride = -1;  // none
};
