#pragma once
#include "Checks/Diary.h"
#include "Host/HostOptions.h"
#include "Play/AnswerKey.h"
#include "Support/TemporaryFolder.h"

class Audit;
class DesktopHost;
class Learner;
class Sitting;
struct LearnerProgress;

// One learner's days in the town, with the checks after each. Throws a Finding.
class LearnerRun {
public:
    struct Options {
        bool IsRestless = false, IsSilent = false, IsBackendFaulty = false;
        int Days = 7;          // of the diligent learner
        double Seconds = 300;  // of the restless one, in game time
        std::string Picture;   // of the moment of a finding
        HostOptions Host;
        std::function<void(DesktopHost&)> BeforeDay = [](DesktopHost&) {};
    };

    LearnerRun(Options options, Diary& diary);
    void Play();

private:
    void PlayDay(int day);
    void WorkThroughDay(Sitting& sitting, Learner& learner, Audit& audit);
    void FidgetThroughDay(Sitting& sitting, Learner& learner, Audit& audit);
    void CheckWeek(const LearnerProgress& progress) const;

    const Options _options;
    Diary& _diary;
    const std::vector<AnswerKey> _keys;
    const TemporaryFolder _data;
};
