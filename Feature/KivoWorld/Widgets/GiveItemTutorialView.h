#pragma once
#include "Widgets/AbstractVectaViewModelController.h"
#include "Widgets/IVectaPanelWidget.h"

// The hand that shows how an item is given: by dragging it upwards.
class GiveItemTutorialView final : public AbstractVectaViewModelController, public IVectaPanelWidget {
public:
    static constexpr const char* TapHideName = "tap_hide_db_trig";
    static constexpr const char* TutorialBoolName = "tutorial_db_bool";

    void Play() override {
        EnableWidget(true);
        SetBool(TutorialBoolName, true);
    }
    void Hide() override {
        if (IsBound()) SetTrigger(TapHideName);  // the panel hides its widgets before they have loaded, too
    }
    void Finish() {
        Hide();
        EnableWidget(false);
    }
};
