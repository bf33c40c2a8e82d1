#pragma once
#include "Widgets/AbstractVectaViewModelController.h"
#include "Widgets/IVectaPanelWidget.h"

// The rays that shine out from behind the level bar when a level is gained. The whole panel goes behind the HUD meanwhile.
class WorldLevelIncreasedProgressBarFlareVectaView final : public AbstractVectaViewModelController, public IVectaPanelWidget {
public:
    static constexpr const char* PlayTrigger = "level-up-db-trig";
    static constexpr const char* BeginExitTrigger = "exit-animation_db_trig";
    static constexpr const char* ExitedTrigger = "exit_db_trig";  // the animation fires it

    void Play() override;
    // It hides itself when the exit has played.
    void AnimateExit() { SetTrigger(BeginExitTrigger); }
    void Hide() override;

protected:
    void OnCreated() override;

private:
    void PlaceBelowTopEdge();
    void SendBehindHud();
    void RestoreSortingOrder();

    std::optional<int> _restoreSortingOrder;
};
