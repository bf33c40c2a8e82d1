#pragma once
#include "Elements/Document.h"
#include "Scene/SceneObject.h"
#include "UI/Hud/FreeArea.h"
#include "UI/VisualElementExtensions.h"

// Says which elements of its document lie over the town, so that markers keep clear of them.
class HudPart final : public Component {
public:
    void Construct(FreeArea& freeArea) { _freeArea = &freeArea; }

protected:
    void OnCreated() override {
        for (const auto& name : _elements) _freeArea->KeepClearOf(MandatoryQ(Object().Find<Document>()->Root(), name));
    }

private:
    std::vector<std::string> _elements;
    FreeArea* _freeArea = nullptr;

public:
    using Serialised = Members<HudPart, &HudPart::_elements>;
};
