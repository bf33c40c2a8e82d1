#pragma once
#include "Common/DynamicJsonObject.h"
#include "Korvalin/AbstractKorvalinService.h"
#include "Speech/SpeechLog.h"

// What the store says to a speech log, whatever that is.
using LearnerSpeechStoreData = DynamicJsonObject;

class ILearnerSpeechService {
public:
    virtual ~ILearnerSpeechService() = default;
    virtual std::shared_ptr<IServiceRequest<LearnerSpeechStoreData>> SendLogs(const SpeechLog& log) = 0;
};

// Uploads recorded answers, compressed.
class LearnerSpeechService final : public AbstractKorvalinService, public ILearnerSpeechService {
public:
    explicit LearnerSpeechService(KorvalinServiceClient& client) : AbstractKorvalinService(client) {}
    std::shared_ptr<IServiceRequest<LearnerSpeechStoreData>> SendLogs(const SpeechLog& log) override;
};
