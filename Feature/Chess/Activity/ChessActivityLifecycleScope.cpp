/*
 * Fills the scope of one chess scene with the activity and board found in it, the message filter,
 * and the logging and debugging services, then lets the base class add its own.
 */
#include "Activity/ChessActivityLifecycleScope.h"

#include "Activity/ChessActivity.h"
#include "Activity/ChessActivityFilter.h"
#include "Board/ChessBoardStatic.h"
#include "Debugging/ChessDebuggingInitializer.h"
#include "Debugging/ChessMessageLogger.h"
#include "Input/Clipboard.h"
#include "Lifecycle/ActivityIdentifier.h"
#include "Scene/Scene.h"
#include "Scene/SceneObject.h"

void ChessActivityLifecycleScope::Configure(Scope& scope) {
    for (SceneObject* root : Object().GetScene().Roots()) {
        // A root without the component gives null and is passed over.
        if (auto* activity = root->FindBelow<ChessActivity>()) scope.RegisterInstance(*activity);
        if (auto* board = root->FindBelow<ChessBoardStatic>()) scope.RegisterInstance(*board);
    }
    scope.Register<ChessActivityFilter>();
    scope.Register<ChessMessageLogger>().EntryPoint();
    scope.Register<ChessDebuggingInitializer>().EntryPoint();
    ActivityLifecycleScope::Configure(scope);
}
