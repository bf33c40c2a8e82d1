/*
 * Drives the badge through named values: Play enables the widget and raises it, and AnimateExit
 * lets it leave before the widget is disabled.
 */
#pragma once
#include "Widgets/AbstractVectaViewModelController.h"
#include "Widgets/IVectaPanelWidget.h"

// The badge above the level-up modal.
class WorldLevelUnlockModalWorldVectaView final : public AbstractVectaViewModelController, public IVectaPanelWidget {
public:
    static constexpr const char* WorldLevelName = "world-level_db_num";
    static constexpr const char* LevelUpName = "level-up_db_bool";
    static constexpr const char* ActivateExitName = "activate-exit_db_trig";
    static constexpr const char* ExitName = "exit_db_trig";  // reported when the exit has played

    void SetWorldLevel(int level) { SetNumber(WorldLevelName, float(level)); }
    void Play() override {
        EnableWidget(true);
        SetBool(LevelUpName, true);
    }
    void AnimateExit() {
        // Observed before the exit is triggered, so that its report can't be missed.
        ObserveTrigger(ExitName);
        SetTrigger(ActivateExitName);
    }
    // Takes the badge away at once, without its exit animation.
    void Hide() override { EnableWidget(false); }

protected:
    void OnVectaTrigger(const std::string& path) override {
        if (path == ExitName) Hide();
    }
};
