/*
 * Remembers how a decoration was authored, so that a reused one can be put back to that look, and
 * plays its animation.
 */
#include "Items/BoardDecoration.h"

#include "Common/Errors.h"
#include "Display/SpriteRenderer.h"
#include "Scene/SceneObject.h"
#include "Theme/KivoColorSpriteRenderer.h"

void BoardDecoration::OnCreated() {
    _hasThemeColor = Object().Find<KivoColorSpriteRenderer>() != nullptr;
    if (const auto* renderer = Renderer()) _authoredColor = renderer->GetColor();
    _authoredScale = GetTransform().LocalScale();
    _authoredRotation = GetTransform().LocalRotation();
}

void BoardDecoration::ResetForSpawn() {
    GetTransform().SetLocalScale(_authoredScale);
    GetTransform().SetLocalRotation(_authoredRotation);
    // A sprite with a theme color is left alone, or the reset would overwrite the theme's choice
    // with the old color.
    if (auto* renderer = Renderer(); renderer && !_hasThemeColor) renderer->SetColor(_authoredColor);
}

BoardAnimationHandle BoardDecoration::PlayAnimation(const BoardAnimationContext& context) {
    const auto animation = _animation.Lock();
    if (!animation) throw InvalidOperation(Object().Name + " has no animation to play");
    const auto handle = AbstractBoardItem::PlayAnimation(*animation, context);
    // A OneShot returns itself to the pool on completion, so callers shouldn't hold on to it after
    // that.
    if (_lifecycle == DecorationLifecycle::OneShot) handle.OnComplete(*this, [this] { Despawn(); });
    return handle;
}
