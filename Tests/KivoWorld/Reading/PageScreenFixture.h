// The world with its interface, for the reading screen and the bulletin board.
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Elements/TextElement.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "KivoWorld/Support/ScriptProject.h"

// Launches the world with its interface, keeps a running list of conversations started or
// canceled, and turns elements into plain strings that a test can compare. The destructor expects
// no logged error to be left over, so a test that provokes errors has to take them from the log
// itself.
struct PageScreenFixture : WorldFixture {
    std::vector<std::string> Announced;

    PageScreenFixture() {
        UseInterface();
        Launch();
        Get<ISubscriber<DialogueStartedSignal>>().Subscribe(World(), [this](const auto&) { Announced.emplace_back("started"); });
        Get<ISubscriber<DialogueCanceledSignal>>().Subscribe(World(),
                                                             [this](const auto&) { Announced.emplace_back("canceled"); });
    }
    ~PageScreenFixture() override { EXPECT_THAT(Log.TakeErrors(), testing::IsEmpty()); }

    void AddScript(const std::string& name, std::string_view script) {
        Get<INarrelProjectRegistry>().Add(ScriptProject(name, script));
    }

    // What can be seen of an element, with "/" after each line of a body.
    std::string TextOf(std::string_view name) { return TextOf(*FindElement(name)); }
    // Goes depth first, an element's own text before that of its children. A hidden element
    // silences everything below it, and two body lines "Sopa" and "Flan" come out as "Sopa/Flan/".
    static std::string TextOf(const Element& element) {
        if (!element.IsShown()) return "";
        const auto* label = dynamic_cast<const TextElement*>(&element);
        std::string text = label ? label->Text() : "";
        for (const auto& child : element.InnerChildren()) text += TextOf(*child);
        return element.HasClass("reading-line") || element.HasClass("bulletin-line") ? text + "/" : text;
    }
};
