#pragma once
#include "Experiments/ExperimentRecord.h"
#include "Identity/KivoCourse.h"
#include "Records/Members.h"
#include "Records/OrderedMap.h"

#include <vector>

// The learner as the backend describes them. The module reads the id, the username and the timezone and carries the rest.
struct KivoUser {
    std::int64_t Id = 0;
    std::string Username;
    std::string Name;
    std::string Email;
    std::string Bio;
    std::string Picture;
    std::string Location;
    std::string ProfileCountry;
    std::string Timezone;
    std::string PhoneNumber;
    std::string FromLanguage;
    std::string Motivation;
    std::string BetaStatus;
    std::string CoachOutfit;
    std::string SubscriberLevel;
    std::string CurrentCourseId;
    std::string FacebookId;
    std::string GoogleId;
    std::string InviteUrl;
    double CreationDate = 0;
    double LastResurrectionTimestamp = 0;
    std::int64_t TotalXp = 0;
    int Gems = 0;
    int Ferrints = 0;
    int Streak = 0;
    int UniversalPracticeNotifyTime = 0;
    std::optional<int> AdRequestAgeGroup;
    bool HasFacebookId = false;
    bool HasGoogleId = false;
    bool HasRecentActivity15 = false;
    bool ClassroomLeaderboardsEnabled = false;
    bool EnableMicrophone = false;
    bool EnableSoundEffects = false;
    bool EnableSpeaker = false;
    bool RequiresParentalConsent = false;
    bool StateNeedsTos = false;
    bool UseUniversalSmartReminderTime = false;
    bool ShouldPreventMonetizationForSchoolsUser = false;
    bool SmsAll = false;
    bool LssEnabled = false;
    bool DeanonymizedSpeechShareEnabled = false;
    bool ZhTw = false;
    bool EmailAnnouncement = false;
    bool EmailPromotion = false;
    bool EmailResearch = false;
    bool EmailFollow = false;
    bool EmailPass = false;
    bool EmailStreakFreezeUsed = false;
    bool EmailUniversalPractice = false;
    bool EmailWeeklyProgressReport = false;
    bool PushAnnouncement = false;
    bool PushFollow = false;
    bool PushLeaderboards = false;
    bool PushFriendStreakNudge = false;
    bool PushFriendsQuestNudge = false;
    bool PushFamilyPlanNudge = false;
    bool PushPassed = false;
    bool PushPromotion = false;
    bool PushResurrectRewards = false;
    bool PushSchoolsAssignment = false;
    bool PushStreakSaver = false;
    bool PushStreakFreezeUsed = false;
    bool PushUniversalPractice = false;
    std::vector<KivoCourse> Courses;
    std::vector<std::string> Roles;
    std::vector<std::string> JoinedClassroomIds;
    std::vector<std::string> ObservedClassroomIds;
    std::vector<std::string> PersistentNotifications;
    std::vector<std::string> PrivacySettings;
    OrderedMap<std::string, Json> TrackingProperties;
    OrderedMap<std::string, Json> FeedbackProperties;
    OrderedMap<std::string, ExperimentRecord> Experiments;

    static constexpr Wire WireNames[] = {{"InviteUrl", "inviteURL"}, {"StateNeedsTos", "stateNeedsTOS"}};
};
