#pragma once
#include "Speaking/Capture/Transcription.h"
#include "Tasks/Task.h"

// One recording at the host, from the wish for it until somebody has ended it. Its result is kept until it is asked for.
class Take {
public:
    enum class Stage {
        Waiting,    // until the host is done with the one before
        Recording,  // the host was told to begin
        Finishing,  // the host was told to stop, and owes the final transcript
        Over,
    };

    bool IsOver() const { return _stage == Stage::Over; }
    // Whether what the host says may be about this one.
    bool IsAtHost() const { return _stage == Stage::Recording || _stage == Stage::Finishing; }
    // Whether the learner may still speak.
    bool IsOpen() const { return _stage < Stage::Finishing; }
    void Advance(Stage stage) { _stage = std::max(_stage, stage); }

    void Complete(const Transcription& result) {
        Advance(Stage::Over);
        _result.Complete(result);
    }
    void Cancel() {
        Advance(Stage::Over);
        _result.Cancel();
    }
    Task<Transcription> Result() const { return _result.Result(); }

    bool IsEndTold = false;  // by the host

private:
    Stage _stage = Stage::Waiting;
    Completion<Transcription> _result;
};
