/*
 * Records one clip at a time from the first microphone found, encodes it in memory as WAV, posts
 * that to the backend as a multipart form, and turns the reply into a Transcription. The clip
 * taken by StartRecording is what counts as the take: CancelRecording drops it, and
 * GetTranscriptionAsync uses it up, so asking twice gives an empty text the second time. No
 * device, no audio, no sign-in or a failed request comes back as a result without words.
 */
#include "Speaking/Capture/DirectAiSpeakingTranscriptProvider.h"

#include "Audio/Microphone.h"
#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/Uuid.h"
#include "Identity/IUserCredentialsStore.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Language/LanguageManager.h"
#include "Records/Record.h"
#include "Records/TextCase.h"
#include "ServiceMap/IServiceMappingProvider.h"
#include "Web/WebClient.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Only the rate that is asked for. The WAV header takes its rate from the clip, so the two may
// differ.
constexpr int RecordingSampleRate = 44100;

struct WhisperResponse {
    std::string Text, Language;
};

// Writes the low bytes first, as WAV wants them: 44100 is 0xAC44 and becomes 44 AC. The cast to
// unsigned makes negative samples shift as bit patterns, so -1 in two bytes is FF FF.
void AppendLittleEndian(std::string& bytes, int value, int size) {
    for (int i = 0; i < size; ++i) bytes += char(unsigned(value) >> (8 * i));
}

// The first samples of a clip as a file of 16-bit PCM.
std::string EncodeWav(const MicrophoneClip& clip, int sampleCount) {
    constexpr int formatLength = 16, pcm = 1, bitsPerSample = 16;
    // A sample counts once for all channels here, so one second of mono at 44100 Hz has 44100
    // samples and 88200 bytes of data.
    const int blockAlignment = clip.Channels * 2, dataLength = sampleCount * blockAlignment;
    std::string wav = "RIFF";
    // This length leaves out the first 8 of the 44 header bytes, hence 36 more than the data:
    // 88236 for 88200 bytes.
    AppendLittleEndian(wav, dataLength + 36, 4);
    wav += "WAVEfmt ";
    AppendLittleEndian(wav, formatLength, 4);
    AppendLittleEndian(wav, pcm, 2);
    AppendLittleEndian(wav, clip.Channels, 2);
    AppendLittleEndian(wav, clip.Frequency, 4);
    AppendLittleEndian(wav, clip.Frequency * blockAlignment, 4);
    AppendLittleEndian(wav, blockAlignment, 2);
    AppendLittleEndian(wav, bitsPerSample, 2);
    wav += "data";
    AppendLittleEndian(wav, dataLength, 4);
    // Clamping comes before scaling because 1.5 would become 49150, which wraps to a negative
    // value in 16 bits and is heard as a crack.
    for (int i = 0; i < sampleCount * clip.Channels; ++i)
        AppendLittleEndian(wav, int(std::clamp(clip.Samples[std::size_t(i)], -1.0f, 1.0f) * 32767), 2);
    return wav;
}

}  // namespace

// The language and the expected phrases are ignored, as the backend is sent the audio alone.
void DirectAiSpeakingTranscriptProvider::StartRecording(float maxRecordingDuration, std::optional<std::string>,
                                                        std::vector<std::string>) {
    ChooseMicrophone();
    if (IsRecording()) return;
    // Cleared only for a new attempt, after the check for a running one, and set again by
    // FailCapture if this attempt fails.
    _captureFailed = false;
    if (!_micDevice) return FailCapture("no microphone available");

    // The microphone is given whole seconds, so 7.5 makes a clip of 8, while StopAndEncode
    // compares with the exact 7.5.
    const int seconds = int(std::ceil(maxRecordingDuration));
    _recordingMaxDuration = maxRecordingDuration;
    _recordingClip = _microphone.Start(*_micDevice, seconds, RecordingSampleRate);
    if (!_recordingClip) return FailCapture("Microphone.Start returned null");

    _recordingStartedAt = _clocks.Real();
    KivoWorldLog.Info(fmt::format("DirectAiSpeakingTranscriptProvider: recording from \"{}\" (max {}s)", *_micDevice, seconds));
    _onRecordingStarted.Raise();
}

// A device once chosen is kept for later takes. While none has been found, each StartRecording
// looks again.
void DirectAiSpeakingTranscriptProvider::ChooseMicrophone() {
    if (_micDevice) return;
    if (const auto devices = _microphone.Devices(); !devices.empty()) _micDevice = devices.front();
}

// The flag is set before the event, so a listener that asks for the transcription at once already
// gets CaptureFailed.
void DirectAiSpeakingTranscriptProvider::FailCapture(const std::string& reason) {
    KivoWorldLog.Error("SpeakingVoiceService: " + reason);
    _captureFailed = true;
    _onCaptureFailed.Raise();
}

void DirectAiSpeakingTranscriptProvider::CancelRecording() {
    _captureFailed = false;
    // The exchange lets a repeated cancel, or Dispose after a cancel, leave the microphone alone.
    if (std::exchange(_recordingClip, nullptr)) _microphone.End();
}

Task<Transcription> DirectAiSpeakingTranscriptProvider::GetTranscriptionAsync(CancelToken token) {
    if (!IsRecording()) {
        KivoWorldLog.Error("SpeakingVoiceService: StopAndEvaluateAsync called when not recording");
        co_return Transcription{.Text = "", .CaptureFailed = _captureFailed};
    }
    // Stops the microphone before the sign-in is checked, so the take is over on every path from
    // here.
    auto wav = StopAndEncode();
    if (!wav) {
        KivoWorldLog.Warning("DirectAiSpeakingTranscriptProvider: no audio captured — is the microphone permitted?");
        co_return Transcription{.Text = ""};
    }
    if (!_credentialsStore.HasCredentials()) {
        KivoWorldLog.Error("SpeakingVoiceService: KivoWorld sign-in is required to use the AI proxy");
        co_return Transcription{.Text = ""};
    }
    co_return co_await UploadAsync(std::move(*wav), token);
}

std::optional<std::string> DirectAiSpeakingTranscriptProvider::StopAndEncode() {
    // Position and state have to be read before End, which finishes the recording they describe.
    const int position = _microphone.Position();
    // Tells a full clip from a silent device, as both give position 0. With a limit of 10 seconds,
    // a microphone that has stopped after 10.2 counts as full, and one that stopped after 1 gives
    // nothing.
    const bool isFull = !_microphone.IsRecording() && _clocks.Real() - _recordingStartedAt >= _recordingMaxDuration;
    _microphone.End();
    const auto clip = std::exchange(_recordingClip, nullptr);

    // A microphone that has filled its clip is back at position 0.
    const int sampleCount = position > 0 ? std::min(position, clip->SampleCount()) : isFull ? clip->SampleCount() : 0;
    if (sampleCount == 0) return {};
    return EncodeWav(*clip, sampleCount);
}

WebRequest DirectAiSpeakingTranscriptProvider::BuildUpload(const std::string& wav) const {
    KivoWorldLog.Log("SpeakingVoiceService: using KivoWorld AI proxy");
    // A fresh random boundary can hardly occur within the audio, where it would cut the file
    // short.
    const std::string boundary = NewUuid();
    WebRequest request{
        .Verb = "POST",
        .Url = fmt::format("{}/v1/kivoworld/users/{}/ai/transcriptions", KorvalinApiConfig::BaseUrl, _credentialsStore.UserId()),
        .Body = fmt::format("--{0}\r\nContent-Disposition: form-data; name=\"file\"; filename=\"audio.wav\"\r\n"
                            "Content-Type: audio/wav\r\n\r\n{1}\r\n--{0}--\r\n",
                            boundary, wav)};
    // The header names the boundary bare, while the body puts two dashes before it and two more
    // after the last one.
    request.Headers.Add("Content-Type", "multipart/form-data; boundary=" + boundary);
    _serviceMappingProvider.Apply(request.Headers);
    request.Headers.Add("Authorization", "Bearer " + std::string(Trimmed(_credentialsStore.JsonWebToken())));
    return request;
}

Task<Transcription> DirectAiSpeakingTranscriptProvider::UploadAsync(std::string wav, CancelToken token) {
    const WebResponse response = co_await _web.Send(BuildUpload(wav), token);
    if (response.Outcome != WebOutcome::Success) {
        KivoWorldLog.Error(
            fmt::format("SpeakingVoiceService: Whisper transcription failed: {} {}", response.Status, response.Error));
        // Text stays absent here, unlike in the earlier exits with an empty text.
        // ParlavoSpeakingConversation takes an absent text for a failed capture.
        co_return Transcription{};
    }
    const auto [text, language] = ReadRecord<WhisperResponse>(response.Body, Dialect::Backend);
    KivoWorldLog.Debug(fmt::format("DirectAiSpeakingTranscriptProvider: Whisper heard \"{}\" (language: {})", text, language));
    const auto result = Transcription::FromText(text, IsLearningLanguage(language));
    _onTranscription.Raise(result);
    co_return result;
}

// Doubt counts in the learner's favour: a blank detected language, or a learning language without
// an English name, passes. Otherwise either the English name or the enum name must match, whatever
// the case, so "german" matches "German".
bool DirectAiSpeakingTranscriptProvider::IsLearningLanguage(std::string_view detected) const {
    const LanguageCode learning = _languageManager.LearningLanguageCode();
    std::string englishName;
    if (IsBlank(detected) || !LanguageCodeExtensions::TryGetEnglishName(learning, englishName)) return true;
    return EqualAnyCase(Trimmed(detected), englishName) || EqualAnyCase(Trimmed(detected), EnumName(learning));
}
