/*
 * Shows a line at a prop with a single label, which is reused while it is active. Otherwise Show
 * looks up the prefab and fetches a label from the pool; without a registered entry it logs an
 * error and shows nothing.
 */
#include "Props/PropLabelManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Pooling/IPrefabPool.h"
#include "Reactions/ReactionRegistry.h"
#include "Scene/SceneObject.h"
#include "UI/PropLabel/PropLabelUiController.h"

void PropLabelManager::Show(const std::string& lineId, SceneObject& anchor, const Vector3& anchorOffset) {
    // An inactive label has gone back to the pool.
    if (!_label || !_label->Object().IsActive()) {
        const ReactionEntry* entry = _reactionRegistry.TryGetReactionEntry(ReactionKey::PropLabel);
        if (!entry) return KivoWorldLog.Error("No ReactionEntry registered for PropLabel");
        _label = _prefabPool.GetInjected(entry->Prefab, Vector3(0), _scope).Find<PropLabelUiController>();
    }
    _label->Show(lineId, anchor, anchorOffset);
}
