/*
 * Registers the controller and the view of the prop label together, since the controller looks for
 * the view on its own object.
 */
#include "Camera/ICameraController.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Elements/Documents.h"
#include "Scene/ComponentTypes.h"
#include "UI/Hud/FreeArea.h"
#include "UI/PropLabel/PropLabelUiController.h"
#include "UI/PropLabel/PropLabelView.h"

void AddPropLabelComponents(ComponentTypes& types) {
    types.Add<PropLabelUiController>();
    types.Add<PropLabelView>();
}
