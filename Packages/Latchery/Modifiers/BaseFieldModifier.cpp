/*
 * Passes an edit of a modifier on to the viewers beside it.
 */
#include "Latchery/Modifiers/BaseFieldModifier.h"

#include "Latchery/Viewers/FieldViewer.h"

void BaseFieldModifier::OnValidate() {
    // Walks a copy of the list, which stays valid if a viewer changes the components.
    for (const auto& component : std::vector(Object().Components()))
        if (auto* viewer = dynamic_cast<FieldViewer*>(component.get())) viewer->OnValidate();
}
