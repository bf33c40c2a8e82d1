#pragma once
#include "Audio/ISfxManager.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/LevelUp/WorldLevelUnlockModalView.h"
#include "UI/LevelUp/WorldLevelUnlockModalWorldVectaView.h"
#include "Widgets/IScreenVectaPanelProvider.h"
#include "WorldLevel/IRewardPresentationDirector.h"
#include "WorldLevel/IWorldLevels.h"

// Darkens the screen when a level is gained, and shows one modal for each.
class WorldLevelIncreaseModalUiController final : public Component {
public:
    void Construct(IWorldLevelDefinitions& levels, IRewardPresentationDirector& director, IDialogueLineLookup& lines,
                   ISfxManager& sfx, IScreenVectaPanelProvider& panelProvider, IKivoWorldTrackingCoordinator& tracking);

    // The reward stages Vignette and LevelUpModal, and their release. The modal ends with a tap on its button.
    Task<> ShowVignetteAsync(RewardContext context, CancelToken token);
    Task<> PresentModalAsync(RewardContext context, CancelToken token);
    void HideVignette();

protected:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    using Self = WorldLevelIncreaseModalUiController;

    void RegisterStages();
    std::vector<UnlockDisplayData> UnlocksToShow(int level) const;
    void ShowModal(int level);
    void HandleUnlockClicked();

    Ref<WorldLevelUnlockModalView> _worldLevelUnlockModalView;
    Asset<SfxAsset> _levelUpSfx;

    IWorldLevelDefinitions* _levels = nullptr;
    IRewardPresentationDirector* _director = nullptr;
    IDialogueLineLookup* _lines = nullptr;
    ISfxManager* _sfx = nullptr;
    IScreenVectaPanelProvider* _panelProvider = nullptr;
    IKivoWorldTrackingCoordinator* _tracking = nullptr;

    Ref<WorldLevelUnlockModalWorldVectaView> _worldBadge;
    std::shared_ptr<Completion<>> _dismissed;  // of the modal on screen
    bool _initialized = false;

public:
    using Serialised = Members<Self, &Self::_worldLevelUnlockModalView, &Self::_levelUpSfx>;
};
