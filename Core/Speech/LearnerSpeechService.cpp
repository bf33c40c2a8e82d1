#include "Speech/LearnerSpeechService.h"

#include "Speech/LearnerSpeechRoute.h"

std::shared_ptr<IServiceRequest<LearnerSpeechStoreData>> LearnerSpeechService::SendLogs(const SpeechLog& log) {
    return _client.Execute(std::make_shared<LearnerSpeechRoute>(log), *this);
}
