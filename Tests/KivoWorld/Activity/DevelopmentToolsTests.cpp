// What only developers use in the world. No learner's path comes by it.
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/ContentService.h"
#include "Content/DailyContentLoader.h"
#include "Content/IContentManager.h"
#include "Content/RuntimeNarrelProjectLoader.h"
#include "Content/TtsCatalog.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueManager.h"
#include "Flashcards/IVocabularyDeckSource.h"
#include "Inventory/IInventoryArt.h"
#include "Inventory/InventoryBank.h"
#include "Journal/IJournalManager.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Narrel/NarrelProgram.h"
#include "Quest/IQuestManager.h"
#include "Shop/ShopCatalog.h"
#include "Tv/ITvImageCatalog.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

using DevelopmentToolsTest = WorldFixture;

// Builds a project with one node that speaks one line. The program is encoded first because
// CreateProject takes it in that form, and the line's text is found through its id in the
// localization strings.
NarrelProjectRef MakePreviewProject() {
    const NarrelProgram program{
        .Nodes = {std::make_shared<NarrelNode>(NarrelNode{"preview", {}, {NarrelStep::RunLine{"line:preview"}}})}};
    return RuntimeNarrelProjectLoader::CreateProject("preview", Encode(program),
                                                     LocalizationPayload{.Strings = {{"line:preview", "Kivo: ¡Hola!"}}});
}

TEST_F(DevelopmentToolsTest, LocalProjectsArePlayedAndReloadedInPlaceOfTheDay) {
    const auto preview = MakePreviewProject();
    Overrides = [preview](Scope& world) {
        using Loader = DailyContentLoader;
        // The same project is listed twice with a null between, to show that the loader skips both
        // the null and the repeat. The arguments are matched by name, and the local content is
        // forced so that the day's own is not used.
        world
            .Register<Loader>(Named<"localProjects", Loader::Projects>{{preview, nullptr, preview}},
                              Named<"localOnboardingProjects", Loader::Projects>{},
                              Named<"localWelcomeEntryNodeNames", std::vector<std::string>>{},
                              Named<"localKeywords", Loader::Keywords>{}, Named<"forceLocalContent", bool>{true})
            .As<IDailyContentLoader>();
    };
    Launch();
    EXPECT_TRUE(Await(Get<IDailyContentLoader>().ReloadAsync(LanguageCode::ES, LanguageCode::EN, Uncancellable, {})));

    // The name before the colon in "Kivo: ¡Hola!" is not part of the line's text.
    EXPECT_EQ(Get<IDialogueManager>().StartDialogueSequence({"preview"}).Current().Line.Text, "¡Hola!");
    // The registry holds one project that was not created at run time, followed by the preview
    // just once, even after the launch and a reload.
    EXPECT_THAT(NarrelProjectRegistry::ActiveInstance()->Projects(),
                ElementsAre(testing::ResultOf(RuntimeNarrelProjectLoader::IsRuntimeCreated, false), preview));
    EXPECT_THAT(Log.TakeErrors(), testing::IsEmpty());
    // The registry belongs to the visit, so no active instance may outlive it.
    End();
    EXPECT_EQ(NarrelProjectRegistry::ActiveInstance(), nullptr);
}

TEST_F(DevelopmentToolsTest, TheSettingsForceTheHourAndKeepTheDayAway) {
    // Both settings are made before the launch, which reads them. Hour 5 has to count as "early"
    // in the dialogue's own variable.
    Settings().TimeOfDayHourOverride = 5;
    Settings().ForceLocalContent = true;
    Launch();
    EXPECT_TRUE(Get<IJournalManager>().Compare("$context__time_of_day == early"));
    EXPECT_EQ(Get<IQuestManager>().GetQuestCount(), 0);
    // No local projects are given here, so the world still opens, but without quests and with an
    // error in the log.
    EXPECT_THAT(Log.TakeErrors(), Contains(HasSubstr("No Narrel projects were selected for the local preview")));
}

}  // namespace
