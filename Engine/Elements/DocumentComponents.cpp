/*
 * Registers the document components under the types a scene can hold.
 */
#include "Elements/DocumentComponents.h"

#include "Elements/ScreenDocument.h"
#include "Elements/WorldDocument.h"
#include "Scene/ComponentTypes.h"

void AddDocumentComponents(ComponentTypes& types) {
    types.Add<ScreenDocument>();
    types.Add<WorldDocument>();
}
