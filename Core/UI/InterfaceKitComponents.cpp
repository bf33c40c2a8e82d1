/*
 * Registers the interface kit's concrete component types in one place, so that one call makes them
 * available. A new component of the kit needs its own line here. Bases such as ThemeApplier stay
 * out, as they are abstract and cannot be created on an object.
 */
#include "UI/InterfaceKitComponents.h"

#include "Canvas/Canvas.h"
#include "Canvas/TextLabel.h"
#include "Display/Camera.h"
#include "Display/SpriteRenderer.h"
#include "Scene/ComponentTypes.h"
#include "Theme/KivoColorGlyphane.h"
#include "Theme/KivoColorGraphic.h"
#include "Theme/KivoColorSpriteRenderer.h"
#include "Theme/KivoSpriteRenderer.h"
#include "UI/GradientImage.h"
#include "UI/LimitedElasticScrollRect.h"
#include "UI/RoundedCubeMeshGenerator.h"
#include "UI/SpeechBubblePlacement.h"

void AddInterfaceKitComponents(ComponentTypes& types) {
    types.Add<GradientImage>();
    types.Add<KivoColorGlyphane>();
    types.Add<KivoColorGraphic>();
    types.Add<KivoColorSpriteRenderer>();
    types.Add<KivoSpriteRenderer>();
    types.Add<LimitedElasticScrollRect>();
    types.Add<RoundedCubeMeshGenerator>();
    types.Add<SdfSpeechBubble>();
    types.Add<SpeechBubblePlacement>();
}
