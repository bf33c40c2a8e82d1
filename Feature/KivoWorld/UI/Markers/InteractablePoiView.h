/*
 * Names the card to look for; Card() binds it on demand, so a direction can be set before
 * initialization.
 */
#pragma once
#include "UI/Markers/AbstractPoiView.h"

class InteractablePoiView final : public AbstractPoiView {
public:
    InteractablePoiView() : AbstractPoiView("pointing-card") {}
    void SetPoiDirection(PointingCardDirection direction) { Card().SetCardDirection(direction); }
};
