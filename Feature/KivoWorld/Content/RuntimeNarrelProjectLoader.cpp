/*
 * Decodes the Base64 programs of a content response into projects that share one table of texts
 * and one of line tags. Loading builds both tables first, then its Add wraps a decoded program and
 * appends it to Projects.All, so the order of the blocks in LoadFromResponse decides the order of
 * registration. There each program is decoded inside Try, which logs an exception and lets the
 * next program go on. CreateProject uses the same Add without Try, so the exception reaches its
 * caller.
 */
#include "Content/RuntimeNarrelProjectLoader.h"

#include "Content/DistractorNarrelProjectRules.h"
#include "Dialogue/DialogueConstants.h"
#include "Foundation/KivoWorldLog.h"
#include "Web/Base64.h"

#include <fmt/format.h>

namespace {

class Loading {
public:
    explicit Loading(const std::optional<LocalizationPayload>& localization) {
        // IsRuntimeCreated and DialogueLineLookup compare this name, so the table is made and
        // named even when there is no localization.
        auto texts = std::make_shared<NarrelTexts>(NarrelTexts{DialogueConstants::ResolvedBaseLocalizationName, {}});
        auto tags = std::make_shared<NarrelLineTags>();
        if (localization) {
            // Empty texts are left out, so a lookup finds no entry for such a line instead of an
            // empty one.
            for (const auto& [lineId, text] : localization->Strings)
                if (!text.empty()) texts->Entries.insert_or_assign(lineId, text);
            for (const auto& [lineId, lineTags] : localization->LineTags)
                if (!lineTags.empty()) tags->insert_or_assign(lineId, lineTags);
        }
        _texts = std::move(texts);
        _tags = std::move(tags);
    }

    RuntimeNarrelProjects Projects;

    // The reference points into Projects.All and may dangle after the next Add, when the vector
    // grows. Callers copy the pointer at once.
    const NarrelProjectRef& Add(const std::string& name, NarrelProgram program) {
        auto project = std::make_shared<NarrelProject>();
        project->Name = name;
        project->Program = std::make_shared<NarrelProgram>(std::move(program));
        project->BaseLocalization = _texts;
        project->LineTags = _tags;
        return Projects.All.emplace_back(std::move(project));
    }

    // Each program of the map on its own: one that can't be read or added doesn't hold up the others.
    void AddMap(const OrderedMap<std::string, std::string>& programs, const std::string& kind,
                const std::function<void(const std::string& name, NarrelProgram program)>& add) {
        // A program "intro" of kind "quest" that fails is logged as "Failed to decode Narrel
        // project for quest (intro): ...".
        for (const auto& entry : programs)
            Try(kind + " (" + entry.first + ")", "Narrel project for ",
                [&] { add(entry.first, Decode(DecodeBase64(entry.second))); });
    }

    template <class Action>
    static void Try(const std::string& what, const char* before, Action action) {
        try {
            action();
        } catch (const std::exception& error) {
            KivoWorldLog.Error(fmt::format("Failed to decode {}{}: {}", before, what, error.what()));
        }
    }

private:
    // Projects hold these pointers too, so the tables outlive this object while a project still
    // uses them.
    std::shared_ptr<const NarrelTexts> _texts;
    std::shared_ptr<const NarrelLineTags> _tags;
};

}  // namespace

RuntimeNarrelProjects RuntimeNarrelProjectLoader::LoadFromResponse(const ContentServerResponse& response,
                                                                   const AcceptOnboardingProject& accept) {
    if (!response.NarrelProject) return {};
    const auto& payload = *response.NarrelProject;
    Loading loading(payload.Localization);
    auto& projects = loading.Projects;
    const auto add = [&](const std::string& name, NarrelProgram program) { loading.Add(name, std::move(program)); };

    if (!payload.PlatformProjectBase64.empty())
        Loading::Try("platform Narrel project", "",
                     [&] { add("platform", Decode(DecodeBase64(payload.PlatformProjectBase64))); });
    if (!payload.FlashcardsProjectBase64.empty())
        Loading::Try("flashcards Narrel project", "", [&] {
            // The names can only be checked once the program is decoded. Unknown ones are logged
            // and dropped, and if decoding throws, the list stays empty.
            projects.Flashcards = loading.Add("flashcards", Decode(DecodeBase64(payload.FlashcardsProjectBase64)));
            for (const auto& name : payload.WelcomeEntryNodeNames) {
                if (projects.Flashcards->Program->FindNode(name))
                    projects.WelcomeEntryNodeNames.push_back(name);
                else
                    KivoWorldLog.Error("Unknown flashcards welcome entry '" + name + "'");
            }
        });
    // The program is shown to accept before it is moved away. A refused one gets into neither All
    // nor Onboarding, and without an accept function all are taken.
    loading.AddMap(payload.OnboardingProjectsBase64, "onboarding", [&](const std::string& name, NarrelProgram program) {
        if (!accept || accept(name, program)) projects.Onboarding.push_back(loading.Add(name, std::move(program)));
    });
    loading.AddMap(payload.QuestProjectsBase64, "quest", add);
    loading.AddMap(payload.ShopProjectsBase64, "shop", add);
    loading.AddMap(payload.TvDistractorProjectsBase64, "TV distractor",
                   [&](const std::string& key, const NarrelProgram& program) {
                       // The rules build the program that is registered, still inside Try, so an
                       // exception from them also costs one project only.
                       add(key, DistractorNarrelProjectRules::CreateTvProgram(key, program));
                   });
    loading.AddMap(payload.BulletinDistractorProjectsBase64, "bulletin distractor",
                   [&](const std::string& key, const NarrelProgram& program) {
                       add(key, DistractorNarrelProjectRules::CreateBulletinProgram(key, program));
                   });
    // projects is a reference into loading, so without the move the whole result would be copied.
    return std::move(projects);
}

NarrelProjectRef RuntimeNarrelProjectLoader::CreateProject(const std::string& name, std::string_view compiledProgram,
                                                           const std::optional<LocalizationPayload>& localization) {
    // The result is copied out of the temporary Loading before that is destroyed, which keeps the
    // project alive.
    return Loading(localization).Add(name, Decode(compiledProgram));
}

bool RuntimeNarrelProjectLoader::IsRuntimeCreated(const NarrelProjectRef& project) {
    return project && project->BaseLocalization &&
           project->BaseLocalization->Name == DialogueConstants::ResolvedBaseLocalizationName;
}
