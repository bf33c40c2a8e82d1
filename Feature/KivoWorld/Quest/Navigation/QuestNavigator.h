#pragma once
#include "Camera/CameraSignals.h"
#include "Interaction/InteractionSignals.h"
#include "Messaging/MessageChannel.h"
#include "Quest/Navigation/IQuestNavigator.h"
#include "Tasks/Lifetime.h"
#include "UI/Markers/PoiSignals.h"

class Clocks;
class ICameraController;
class INpcManager;
class IPoiManager;
class ISceneCompositionManager;

// A trip does what the learner would: it returns to the town, pans to the door, taps it, and finds the target inside. It ends
// as soon as the learner turns to something else, such as another character or the list of quests.
class QuestNavigator final : public IQuestNavigator, public Living {
public:
    QuestNavigator(ISceneCompositionManager& scenes, const ICameraController& camera, const IPoiManager& pois,
                   const INpcManager& npcs, const Clocks& clocks, IPublisher<PanToPositionSignal>& panRequested,
                   IPublisher<PoiTappedSignal>& poiTapped, IPublisher<ExternalInteractionRequestedSignal>& interactionRequested,
                   ISubscriber<CameraPanEndedSignal>& panEnded, ISubscriber<MenuOpenedSignal>& menuOpened);

    QuestNavigationLevel Level() const override { return _level; }
    void SetLevel(QuestNavigationLevel level) override { _level = level; }
    Task<> NavigateAsync(QuestDestination destination, QuestNavigationLevel level, Asset<Template> transition) override;

private:
    struct Trip {
        QuestDestination Destination;
        QuestNavigationLevel Level;
        Asset<Template> Transition;
        CancelToken Token;
    };

    Task<> RunTripAsync(Trip trip);
    // These tell whether the trip goes on.
    Task<bool> ReachSceneAsync(Trip trip);
    Task<bool> WalkInAsync(Trip trip, std::optional<std::string> door);
    Task<bool> PanAsync(Vector3 position, CancelToken token);

    // Does what moves the view as part of the trip, which goes on.
    void MoveView(const std::function<void()>& move);
    void EndWhenTheViewIsTaken();
    Task<> WaitForOverviewAsync(CancelToken token);
    Task<bool> WaitUntilAsync(std::function<bool()> condition, double seconds, CancelToken token);
    bool IsOverviewShown() const;
    std::optional<Vector3> TryGetTargetPosition(const QuestDestination& destination) const;
    void Open(const QuestDestination& destination);

    ISceneCompositionManager& _scenes;
    const ICameraController& _camera;
    const IPoiManager& _pois;
    const INpcManager& _npcs;
    const Clocks& _clocks;
    IPublisher<PanToPositionSignal>& _panRequested;
    IPublisher<PoiTappedSignal>& _poiTapped;
    IPublisher<ExternalInteractionRequestedSignal>& _interactionRequested;

    QuestNavigationLevel _level = QuestNavigationLevel::WalkIn;
    Lifetime _trip{*this};
    CancelCallback _onViewTaken;
    std::weak_ptr<Completion<bool>> _panEnded;  // of the pan under way
};
