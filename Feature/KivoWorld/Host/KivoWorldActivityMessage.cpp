/*
 * Turns the speech enums into their texts on the wire. Each table is indexed by the enumerator's
 * number, so its order must follow the enum's: Unavailable is 1 and gives "unavailable".
 */
#include "Host/KivoWorldActivityMessage.h"

std::string WireName(SpeechRecognitionStartFailureReason reason) {
    constexpr const char* names[] = {"permissionDenied", "unavailable", "cancelledBeforeStart"};
    return names[static_cast<int>(reason)];
}

std::string WireName(SpeechRecognitionTranscriptionError error) {
    constexpr const char* names[] = {"audioRecordingFailure", "recognitionFailure", "timedOut", "recognizerError",
                                     "dictationError"};
    return names[static_cast<int>(error)];
}

std::string WireName(SpeechRecognitionEndReason reason) {
    constexpr const char* names[] = {"finished", "cancelled"};
    return names[static_cast<int>(reason)];
}
