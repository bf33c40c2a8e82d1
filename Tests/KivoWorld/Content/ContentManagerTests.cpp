/*
 * Checks what the headers of script nodes add to the world's content. The first test reads them
 * straight into quests, item requirements, speaking info and shopkeepers; the second adds a
 * project to a launched world's registry and takes it out again. Both build their nodes by hand
 * through one helper, without a compiler. Launch has to come before the first reading, which is
 * the baseline for what follows.
 */
#include "Content/ContentServerResponse.h"
#include "Content/DailyContentLoader.h"
#include "Content/ProjectContent.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "KivoWorld/Quest/QuestFixture.h"
#include "Quest/IDialogueNodeSpeakingInfoIndex.h"
#include "Shop/IShopkeeperDirectory.h"

namespace {

NarrelProjectRef ProjectOfNodes(std::vector<NarrelNode> nodes) {
    NarrelProgram program;
    for (auto& node : nodes) program.Nodes.push_back(std::make_shared<NarrelNode>(std::move(node)));
    return std::make_shared<NarrelProject>(NarrelProject{.Name = "extra", .Program = std::make_shared<NarrelProgram>(program)});
}

TEST(ProjectContent, HeadersDescribeQuestsAndShopsWhereTheBackendDoesnt) {
    KeptLog log;
    const auto project = ProjectOfNodes({
        {"Shop_Cafe", {{"shop", "cafe"}, {"npc", "cafeshopkeeper"}}, {}},
        {"hat",
         {{"quest_key", "hat"}, {"npc", "mirra"}, {"quest_type", "errand"}, {"items", "Hat|color=red,size=big, |, scarf"}},
         {}},
        {"dollar", {{"quest_key", "$hat"}, {"npc", "mirra"}}, {}},
        {"nobody", {{"quest_key", "nobody"}, {"shop", "mart"}}, {}},
    });
    const auto content = ProjectContent::Read(*project, nullptr, nullptr);
    // Three nodes carry a quest_key and one quest remains: "$hat" is an invalid key and "nobody"
    // names no NPC. The unknown quest_type "errand" is logged too, yet doesn't cost "hat" its
    // place.
    ASSERT_EQ(content.Quests.size(), 1u);
    EXPECT_THAT(content.Quests[0].ItemKeys, testing::ElementsAre("hat", "scarf"));
    // A comma parts items and descriptors alike: "size=big" has no name of its own and counts to
    // the hat before it, " |" yields nothing, and "Hat" becomes "hat". The descriptors' keys are
    // kept, their values not.
    EXPECT_EQ(content.Requirements, (std::vector<QuestItemRequirement>{{"hat", {"color", "size"}}, {"scarf", {}}}));
    EXPECT_EQ(content.SpeakingInfo, (DialogueNodeSpeakingInfo{"extra", "shop", "cafeshopkeeper", "", "", ""}));
    EXPECT_EQ(content.Shopkeepers.size(), 1u);
    EXPECT_THAT(log.TakeErrors(), testing::ElementsAre("Encountered quest with unknown quest_type 'errand' (hat)",
                                                       testing::StartsWith("Encountered quest with invalid quest_key ('$hat')"),
                                                       "Encountered quest with no NPC (nobody)",
                                                       "Node 'nobody' declares shop 'mart' but names no NPC to serve it"));
}

using ContentManagerTest = QuestFixture;

TEST_F(ContentManagerTest, WhatAProjectBringsGoesWithIt) {
    Launch();
    const auto today = Shown();
    const auto& index = Get<IDialogueNodeSpeakingInfoIndex>();
    EXPECT_EQ(index.TryGetForNode("mirra_bread"), (DialogueNodeSpeakingInfo{"quest-bread-for-mirra", "Topical", "bramwell", "A1",
                                                                            "bread_for_mirra", "day-1-bread_for_mirra"}));

    const auto project =
        ProjectOfNodes({{"hat", {{"quest_key", "hat"}, {"npc", "kivo"}, {"quest_type", "read"}, {"shop", "clothing_shop"}}, {}}});
    Get<INarrelProjectRegistry>().Add(project);
    EXPECT_EQ(Shown(), today + ", hat Acquired");
    EXPECT_EQ(Get<IShopkeeperDirectory>().TryGetShopkeeper("clothing_shop"), NpcKey::Kivo);
    Get<INarrelProjectRegistry>().Remove(project);
    EXPECT_FALSE(index.TryGetForNode("hat") || Get<IShopkeeperDirectory>().TryGetShopkeeper("clothing_shop"));

    // The reload brings the day back without the removed project, so its quest must not reappear.
    EXPECT_TRUE(Await(Get<IDailyContentLoader>().ReloadAsync(LanguageCode::ES, LanguageCode::EN, Uncancellable, {})));
    EXPECT_EQ(Shown(), today);
    EXPECT_THAT(Log.TakeErrors(), testing::IsEmpty());
}

}  // namespace
