/*
 * Holds what the word game needs from its scene: config, spawn point, token prefab, board and two
 * sounds. They are filled in through Serialised, and ConfigureGame passes them on, so a new field
 * has to be added in both places.
 */
#pragma once
#include "Audio/AudioAssets.h"
#include "MiniGame/AbstractMiniGameScope.h"
#include "MiniGame/WordSort/WordSortConfig.h"
#include "Physics/Collider.h"
#include "Scene/Template.h"

class WordSortScope final : public AbstractMiniGameScope {
public:
    const Ref<Collider>& Board() const { return _board; }

protected:
    void ConfigureGame(Scope& scope) override;

private:
    Asset<WordSortConfig> _config;
    Ref<SceneObject> _spawnPoint;
    Asset<Template> _tokenPrefab;
    Ref<Collider> _board;
    Asset<SfxAsset> _pickUpSfx, _putDownSfx;

    using Self = WordSortScope;

public:
    using Serialised = Extends<Self, AbstractMiniGameScope, &Self::_config, &Self::_spawnPoint, &Self::_tokenPrefab,
                               &Self::_board, &Self::_pickUpSfx, &Self::_putDownSfx>;
};
