#pragma once
#include "Host/ActivityHost.h"
#include "Host/KivoWorldActivityCommand.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Tasks/Lifetime.h"

struct SpeechRecognitionConfig;

// Speech recognition for a desktop: while the town records, the learner types what they would say.
class TypedSpeech final : public Living {
public:
    enum class Trouble {
        None,
        Refused,  // the permission
        Silence,  // nothing is heard
        NoReply,  // the recogniser never answers
        Late,     // the end of a recording is told late, when the next may have begun, and twice
    };

    explicit TypedSpeech(EngioModule& module) : _module(module) {}

    // The town's commands.
    void Start(const SpeechRecognitionConfig& config);
    void Finish();
    void Cancel();
    static GradeSpeechLexemeResult Grade(const GradeSpeechLexemeCommandPayload& command);

    void OnKeys(const Input& input);
    HostTextLine TextLine() const;

    bool IsRecording() const { return _isRecording; }
    // Says the words one after the other, as a recogniser would report them.
    void Hear(const std::string& words);
    bool IsHearing() const { return _isHearing; }
    void SetTrouble(Trouble trouble) { _trouble = trouble; }

private:
    bool CanHear() const { return _trouble == Trouble::None || _trouble == Trouble::Late; }
    Task<> SpeakAsync(CancelToken token);
    void SendTranscription(const std::string& text, bool isFinal);
    void EndTake();
    void TellEnd(SpeechRecognitionEndReason reason);
    Task<> TellEndLateAsync(SpeechRecognitionEndReason reason);

    EngioModule& _module;
    Lifetime _take{*this};
    std::string _text;
    Trouble _trouble = Trouble::None;
    bool _isRecording = false, _isHearing = false;
    bool _isTalk = false;     // a talk submits only when its microphone is tapped again; a flashcard, by itself
    bool _awaitsTap = false;  // the line was entered, and the town hasn't asked for it
};
