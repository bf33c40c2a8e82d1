// Connects the board with the host: its messages move the pieces, and what the learner does becomes commands.
#pragma once
#include "Board/ChessBoardGrid.h"
#include "Lifecycle/AbstractActivity.h"
#include "Messaging/Subscription.h"
#include "Records/Members.h"

class Button;
class ChessActivityFilter;
class ChessBoardStatic;
class ChessMessageLogger;
class EngioBridge;
struct ActivityIdentifier;

class ChessActivity final : public AbstractActivity {
public:
    // Takes the place of a constructor's argument list: the services come in as references, while
    // the fields below start empty and must not be followed before they are set.
    void Construct(ConstructBase<AbstractActivity>, EngioBridge& bridge, ChessActivityFilter& messageFilter,
                   ChessBoardStatic& board, ChessMessageLogger& messageLogger, const ActivityIdentifier& activityIdentifier);

    // Starts over in place: the host gets a fresh board at once.
    ActivityReentryEvaluationResult EvaluateReentry(const LifecyclePayload& newPayload) override;

    void OnDismissClicked();

protected:
    void OnCreated() override;
    Task<> CreateLifecycle(CancelToken token) override;
    Task<> ConstructScene(CancelToken token) override;
    Task<> EnterTransition(CancelToken token) override;
    Task<> ExitTransition(CancelToken token) override;
    Task<> DeconstructScene(CancelToken token) override;
    Task<> Dispose(CancelToken token) override;

private:
    void SubscribeToHost();
    void SubscribeToBoard();
    // Payload may be one of the structs in ChessCommands.h or nullptr; type is one of the strings
    // in ChessActivityCommandType.
    template <class Payload>
    void SendCommand(const char* type, const Payload& payload);
    // For commands that carry no data: nullptr goes through the same template as any other
    // payload, so both kinds take one path.
    void SendCommand(const char* type) { SendCommand(type, nullptr); }

    // The one field named in Serialised; the others don't come from the stored scene data.
    Ref<Button> _dismissButton;
    // A plain pointer, so this class doesn't own the bridge and doesn't keep it alive.
    EngioBridge* _bridge = nullptr;
    ChessActivityFilter* _messageFilter = nullptr;
    Ref<ChessBoardStatic> _board;
    ChessMessageLogger* _messageLogger = nullptr;
    const ActivityIdentifier* _activityIdentifier = nullptr;
    Subscription _incomingMessages;
    std::vector<Subscription> _boardEvents;
    // Starts false for each new activity object.
    bool _hasAskedToLeave = false;

public:
    using Serialised = Members<ChessActivity, &ChessActivity::_dismissButton>;
};
