/*
 * Registers the component types for canvases, one call for each, with the ComponentTypes it is
 * given. A further type needs its include and its own call here.
 */
#include "Canvas/CanvasComponents.h"

#include "Canvas/Button.h"
#include "Canvas/Canvas.h"
#include "Canvas/CanvasGroup.h"
#include "Canvas/Image.h"
#include "Canvas/LayoutGroup.h"
#include "Canvas/RawImage.h"
#include "Canvas/RectMask.h"
#include "Canvas/SafeAreaFit.h"
#include "Canvas/ScrollView.h"
#include "Canvas/Slider.h"
#include "Canvas/TextLabel.h"
#include "Canvas/Toggle.h"
#include "Scene/ComponentTypes.h"
#include "Widgets/VectaPanel.h"
#include "Widgets/VectaWidget.h"

void AddCanvasComponents(ComponentTypes& types) {
    // Its base Selectable has no entry of its own; what is registered here is the derived type.
    types.Add<Button>();
    types.Add<Canvas>();
    types.Add<CanvasGroup>();
    types.Add<GridLayout>();
    types.Add<Image>();
    types.Add<RawImage>();
    types.Add<RectMask>();
    types.Add<RectTransform>();
    types.Add<SafeAreaFit>();
    types.Add<ScrollView>();
    types.Add<Slider>();
    types.Add<StackLayout>();
    types.Add<TextLabel>();
    types.Add<Toggle>();
    types.Add<VectaPanel>();
    types.Add<VectaWidget>();
}
