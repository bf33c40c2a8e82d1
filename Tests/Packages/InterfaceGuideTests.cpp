/*
 * Turns the JSON examples of the interface guide into live scene objects and checks that they
 * behave. Each matching block is cut from the page, instantiated, given its services, filled, run
 * briefly and tested by the components it holds. The path is relative, so a page that can't be
 * opened yields no text and fails the final count.
 */
#include "Canvas/TextLabel.h"
#include "FlowImage/FlowImageComponents.h"
#include "Latchery/LatcheryComponents.h"
#include "Latchery/Providers/BasicValueFieldProvider.h"
#include "Packages/AnimSequencer/SequencerFixture.h"

#include <fstream>
#include <sstream>

namespace {

using InterfaceGuideTest = SequencerFixture;

TEST_F(InterfaceGuideTest, TheObjectsInTheGuideWorkAsTheyStand) {
    AddLatcheryComponents(App.Get<ComponentTypes>());
    AddFlowImageComponents(App.Get<ComponentTypes>());
    std::stringstream page;
    page << std::ifstream("docs/interface.md").rdbuf();
    const std::string text = page.str(), begin = "```json\n", object = R"({"name")";
    const OwnedScope services = Scope::New(&App.GetScope());
    int count = 0;
    for (auto at = text.find(begin); at != text.npos; at = text.find(begin, at + 1)) {
        // Searching from at + 1 steps past the opening fence, which would otherwise be taken for
        // the closing one.
        const std::string example = text.substr(at + begin.size(), text.find("```", at + 1) - at - begin.size());
        if (!example.starts_with(object)) continue;
        Template file;
        file.Content = Json::Parse(example);
        // Held back, so that the services are injected before the components become active.
        SceneObject& made = App.Get<Scenes>().Instantiate(file, &Root.Object(), Activation::HeldBack);
        made.Inject(*services);
        made.SetActive(true);
        if (auto* provider = made.Find<BasicValueFieldProvider>()) provider->Fill(250);
        Run(0.2);
        if (const auto* motion = made.Find<FlowMotion>()) EXPECT_TRUE(motion->IsPlaying());
        if (const auto* label = made.Find<TextLabel>()) EXPECT_EQ(label->Text(), "250 points");
        ++count;
    }
    EXPECT_EQ(count, 2);
}

}  // namespace
