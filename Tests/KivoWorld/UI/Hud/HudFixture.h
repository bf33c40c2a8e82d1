// The world's interface over an empty yard. The town's HUD leads out of the world, that of the other places back.
#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Elements/Documents.h"
#include "Elements/TextElement.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Quest/QuestSignals.h"

class HudFixture : public WorldFixture {
protected:
    using WorldFixture::Tap;

    void Launch() {
        UseInterface();
        UseScene(SceneId::Overworld, "UI/Hud/YardAsTown");
        WorldFixture::Launch();
        Run(1);
        Log.TakeErrors();
    }

    // By name, or else by class.
    Element& Part(std::string_view name) {
        auto element = FindElement(name);
        if (!element) element = App.Get<Documents>().Screen().Top().FindByClass(name);
        if (!element) throw std::runtime_error("there is no element " + std::string(name));
        return *element;
    }
    bool Shows(std::string_view name) {
        return Part(name).IsShown() && Part(name).Resolved().Visibility == VisibilityStyle::Visible;
    }
    std::string TextOf(std::string_view name) { return dynamic_cast<TextElement&>(Part(name)).Text(); }
    void Tap(std::string_view name) { Tap(Part(name)); }
    void TapExit() { Tap(*Part("top-hud-bar").ChildAt(0)); }
    // The text of a part of each row.
    std::vector<std::string> Column(std::string_view list, std::string_view part) {
        std::vector<std::string> texts;
        for (const auto& row : Part(list).Content().InnerChildren()) texts.push_back(row->Find<TextElement>(part)->Text());
        return texts;
    }

    // Quests that borrow one of the interface's lines as their description.
    static QuestEntry Entry(std::string key, QuestState state, QuestType type = QuestType::Topical) {
        return {.QuestKey = std::move(key),
                .State = state,
                .DescriptionLineId = "continue_button",
                .QuestGiver = NpcKey::Mirra,
                .QuestType = type};
    }
    void SetQuests(std::vector<QuestEntry> quests) { Publish(QuestListChangedSignal{std::move(quests)}); }
};
