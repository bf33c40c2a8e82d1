#include "Identity/DebugLogoutButtonHandler.h"

#include "Canvas/Button.h"
#include "Scene/SceneObject.h"

void DebugLogoutButtonHandler::OnStarted() {
    if (auto* button = Object().Find<Button>()) button->Clicked.Subscribe(*this, [] {});
    Object().SetActive(false);
}

void DebugLogoutButtonHandler::OnDestroyed() {
    if (auto* button = Object().Find<Button>()) button->Clicked.Clear();
}
