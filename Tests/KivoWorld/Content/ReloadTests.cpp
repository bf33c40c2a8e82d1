/*
 * Drives daily content through a running world: advancing the day, reloading with an answer the
 * test has spoiled, and a swap that breaks off halfway. The fixture hooks the content route before
 * Launch, so the hook sees the answers to later reloads as well. In the failing cases the list of
 * projects taken beforehand is the measure: it must be the same afterwards, down to the project
 * instances.
 */
#include "Content/DailyContentLoader.h"
#include "Dialogue/IDialogueManager.h"
#include "Inventory/InventoryBank.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Language/LanguageManager.h"

namespace {

using testing::HasSubstr;
using testing::IsEmpty;

struct ReloadTest : WorldFixture {
    // Alters the content answer before it is sent; left empty, the answer passes unchanged. If it
    // throws, the reload fails without any content, which the third case below uses.
    std::function<void(Json& content)> Spoil;

    ReloadTest() {
        Backend.Routes().Amend("POST", "/v1/kivoworld/content", [this](Json content, const BackendCall&) {
            if (Spoil) Spoil(content);
            return content;
        });
        Launch();
    }

    IDailyContentLoader& Loader() { return Get<IDailyContentLoader>(); }
    std::vector<NarrelProjectRef> Projects() { return Get<INarrelProjectRegistry>().Projects(); }
    bool Reload() {
        auto& languages = Get<ILanguageManager>();
        return Await(Loader().ReloadAsync(languages.LearningLanguageCode(), languages.FromLanguageCode(), Uncancellable, {}));
    }
};

TEST_F(ReloadTest, AdvancingTheDayReplacesItsProjects) {
    const auto before = Projects();
    const auto day = Loader().LoadedContent()->ContentProgress->ActiveDayCount;
    int loads = 0;
    Loader().ContentLoaded().Subscribe(World(), [&] { ++loads; });

    EXPECT_TRUE(Await(Loader().AdvanceDayAsync("es-en", Uncancellable)));
    EXPECT_EQ(Loader().LoadedContent()->ContentProgress->ActiveDayCount, day + 1);
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(std::ranges::count_if(Projects(), [&](const auto& project) { return std::ranges::count(before, project) > 0; }), 1)
        << "only the interface's own texts stay";
    EXPECT_TRUE(Get<IDialogueManager>().StartNpcDialogue(NpcKey::Mirra).Current().IsLine());
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

TEST_F(ReloadTest, ContentThatCannotBeUsedLeavesThePresentOne) {
    const auto before = Projects();
    const std::pair<std::function<void(Json&)>, std::string> cases[] = {
        {[](Json& content) { content.Set("narrelProject", Json(content["narrelProject"]).Set("platformProjectBase64", "AAAA")); },
         "incomplete or unusable"},
        {[](Json& content) { content.Set("contentConfig", Json()); }, "Rejected server content config"},
        {[](Json&) { throw std::runtime_error("down"); }, "Failed to reload daily content"},
    };
    for (const auto& [spoil, error] : cases) {
        Spoil = spoil;
        EXPECT_FALSE(Reload());
        EXPECT_THAT(Log.TakeErrors(), testing::Contains(HasSubstr(error)));
        EXPECT_EQ(Projects(), before);
    }
}

TEST_F(ReloadTest, ASwapThatFailsIsRolledBack) {
    const auto before = Projects();
    InventoryBank::ItemMap items = Get<InventoryBank>().Items();
    // With "bread" taken out by hand the bank differs from what the day's content would fill in,
    // so its absence at the end shows the bank as it was before the swap.
    items.erase("bread");
    Get<InventoryBank>().Replace(items);
    bool hasFailed = false;
    Get<ISubscriber<NarrelProjectAddedSignal>>().Subscribe(World(), [&](const auto&) {
        // Throws for the first added project and not again: the rollback has to put the old
        // projects back, and a second throw would disturb that too.
        if (!std::exchange(hasFailed, true)) throw std::runtime_error("refused");
    });

    EXPECT_FALSE(Reload());
    EXPECT_THAT(Log.TakeErrors(), testing::Contains("Failed to swap daily content: refused"));
    EXPECT_EQ(Projects(), before);
    EXPECT_FALSE(Get<InventoryBank>().Items().contains("bread"));
}

}  // namespace
