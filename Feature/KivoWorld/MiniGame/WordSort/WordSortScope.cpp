/*
 * Hands the scene's authored references to the word game, as values that its constructor and the
 * drag controller's ask for. Both are entry points, so they start with the scope.
 */
#include "MiniGame/WordSort/WordSortScope.h"

#include "Camera/ICameraController.h"
#include "MiniGame/WordSort/WordSortGame.h"
#include "MiniGame/WordSort/WordTokenDragController.h"
#include "Physics/Physics.h"
#include "Pooling/IPrefabPool.h"

void WordSortScope::ConfigureGame(Scope& scope) {
    // A copy, so the game reads the scope's value and not the asset itself.
    scope.RegisterValue(WordSortConfig(*_config));
    scope.RegisterValue(WordSortGame::Stage{_spawnPoint, _tokenPrefab, _board});
    scope.RegisterValue(WordTokenDragController::Sounds{_pickUpSfx, _putDownSfx});
    scope.Register<WordTokenDragController>().EntryPoint();
    scope.Register<WordSortGame>().EntryPoint();
}
