/*
 * Describes the content service, its interface and the routes that it sends. Callers use
 * IContentService and get back a shared request object for a typed response. The service chooses a
 * route, and the route supplies path, method and parameters through Details. The ordinary and the
 * debug content routes share one set of parameters and differ in path and in the forced quests,
 * while advancing the day has a small route of its own.
 */
#pragma once
#include "Content/ContentServerRequest.h"
#include "Content/ContentServerResponse.h"
#include "Korvalin/AbstractKorvalinRoute.h"
#include "Korvalin/AbstractKorvalinService.h"
#include "Language/LanguageCode.h"

class IKivoWorldNetwork;
class IKivoWorldTrackingCoordinator;
class ILanguageManager;
class INpcUnlocks;
class ITextureDecoder;
class IWorldLevelDefinitions;
class IWorldLevelUnlocks;
struct NpcRegistry;

// Asks the backend for the day's content.
class IContentService {
public:
    // Shared ownership lets the caller keep the request alive for as long as it needs it. The
    // response type is fixed by the method called, so no cast is needed.
    template <class T>
    using Request = std::shared_ptr<IServiceRequest<T>>;
    using JournalValues = OrderedMap<std::string, Json>;

    virtual ~IContentService() = default;
    // For debugging: moves the learner on to the next day.
    virtual Request<ContentDayAdvanceResponse> AdvanceDay(const std::string& courseId, std::int64_t expectedActiveDayCount,
                                                          const std::string& sessionId) = 0;
    // For the learner's own languages.
    virtual Request<ContentServerResponse> GetDailyContent(const JournalValues& journal) = 0;
    // Quests can be forced for debugging.
    virtual Request<ContentServerResponse> GetDailyContent(LanguageCode learningLanguage, LanguageCode fromLanguage,
                                                           const JournalValues& journal,
                                                           const std::vector<std::string>& forcedQuestKeys) = 0;
};

// The parameters are worked out once, in the constructor. Changing the ContentServerRequest
// afterwards has no effect on a route already made.
class ContentRoute : public AbstractKorvalinRoute<ContentServerResponse> {
public:
    explicit ContentRoute(const ContentServerRequest& request);
    ApiRouteDetails Details() const override { return Post("/v1/kivoworld/content"); }

protected:
    // Copies the parameters instead of moving them out, so Details can be called more than once
    // and give the same answer.
    ApiRouteDetails Post(std::string path) const {
        return {std::move(path), HttpMethod::POST, ParameterEncoding::Json, _parameters};
    }

    // Protected so that a derived route can add to it in its constructor, after the common entries
    // are in place.
    OrderedMap<std::string, Json> _parameters;
};

// Must override Details: without that, the forced quests would go to the ordinary path.
class ContentDebugRoute final : public ContentRoute {
public:
    ContentDebugRoute(const ContentServerRequest& request, const std::vector<std::string>& forcedQuestKeys);
    ApiRouteDetails Details() const override { return Post("/v1/kivoworld/debug/content"); }
};

class ContentDayAdvanceRoute final : public AbstractKorvalinRoute<ContentDayAdvanceResponse> {
public:
    // Throws std::invalid_argument without a course, a session's GUID or a day.
    ContentDayAdvanceRoute(std::string courseId, std::int64_t expectedActiveDayCount, std::string sessionId);
    ApiRouteDetails Details() const override;

private:
    // These are const, so the values that passed the constructor's checks are the ones that
    // Details sends.
    const std::string _courseId;
    const std::int64_t _expectedActiveDayCount;
    const std::string _sessionId;
};

// Keeps references to its collaborators and owns none of them, so they must outlive the service.
class ContentService final : public AbstractKorvalinService, public IContentService {
public:
    ContentService(KorvalinServiceClient& client, IKivoWorldNetwork& network, ILanguageManager& languageManager,
                   const NpcRegistry& npcs, INpcUnlocks& npcUnlocks, const IWorldLevelDefinitions& levels,
                   const IWorldLevelUnlocks& unlocks, const IKivoWorldTrackingCoordinator& tracking,
                   const ITextureDecoder& textureDecoder);

    Request<ContentDayAdvanceResponse> AdvanceDay(const std::string& courseId, std::int64_t expectedActiveDayCount,
                                                  const std::string& sessionId) override;
    // Takes the languages from the language manager at each call, so a change of course needs no
    // new service.
    Request<ContentServerResponse> GetDailyContent(const JournalValues& journal) override;
    Request<ContentServerResponse> GetDailyContent(LanguageCode learningLanguage, LanguageCode fromLanguage,
                                                   const JournalValues& journal,
                                                   const std::vector<std::string>& forcedQuestKeys) override;

private:
    // Const, as it only reads the collaborators. Both overloads of GetDailyContent end up here, so
    // a new request field is filled in one place.
    ContentServerRequest CreateRequest(LanguageCode learningLanguage, LanguageCode fromLanguage,
                                       const JournalValues& journal) const;
    // Lists what is both unlocked and usable, with characters before buildings. Nothing removes
    // duplicates, so an id listed at two levels would appear twice.
    std::vector<std::string> GetAvailableContentIds() const;

    IKivoWorldNetwork& _network;
    ILanguageManager& _languageManager;
    const NpcRegistry& _npcs;
    INpcUnlocks& _npcUnlocks;
    const IWorldLevelDefinitions& _levels;
    const IWorldLevelUnlocks& _unlocks;
    const IKivoWorldTrackingCoordinator& _tracking;
    const ITextureDecoder& _textureDecoder;
};
