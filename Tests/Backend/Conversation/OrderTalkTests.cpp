#include "Conversation/ConversationScripts.h"
#include "Records/Record.h"
#include "World/DayBuilder.h"

#include <set>

#include <fmt/ranges.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

struct OrderTalkTest : testing::Test {
    const ConversationScripts Scripts{"Assets/Backend"};
    const Json Config = DayBuilder::ReadOutline("Assets/Backend", {DayBuilder::SharedFolder})["contentConfig"];
    const std::vector<MenuItem> Bank = FromJson<std::vector<MenuItem>>(Config["inventoryBank"]["items"]);

    TalkTopic Counter(const std::vector<std::string>& itemKeys) const {
        std::vector<MenuItem> menu;
        for (const auto& key : itemKeys) menu.push_back(*std::ranges::find(Bank, key, &MenuItem::Key));
        return {.Language = "es", .Menu = menu};
    }
};

TEST_F(OrderTalkTest, TheShopkeeperAsksUntilTheOrderIsComplete) {
    const std::string offer = "Hoy tengo café, tarta, chocolate caliente y pasta.";
    const std::pair<std::vector<const char*>, std::string> cases[] = {
        {{"Un café grande con leche, por favor"}, "0 coffee|size=large,milk=with"},
        {{"un cafe"}, "¿Grande o pequeño?"},
        {{"Un café solo", "pequeño"}, "0 coffee|size=small,milk=without"},
        {{"Solo un café grande"}, "¿Con leche o sin leche?"},
        {{"Un café grande", "sí"}, "0 coffee|size=large,milk=with"},
        {{"Un café grande", "sin leche"}, "0 coffee|size=large,milk=without"},
        {{"Un café grande", "sí, leche"}, "0 coffee|size=large,milk=with"},  // one letter away from "sin leche"
        {{"Un café grande", "leche, por favor"}, "0 coffee|size=large,milk=with"},
        {{"Un café grande", "no quiero leche"}, "0 coffee|size=large,milk=without"},
        {{"Un café grande", "no, mejor pequeño"}, "¿Con leche o sin leche?"},
        {{"Una tarta de chocolate"}, "0 cake|flavor=chocolate"},
        {{"Una tarta", "de chocolate"}, "0 cake|flavor=chocolate"},
        {{"Una tarta de vainilla"}, "¿De fresa o de chocolate?"},
        {{"Una tarta", "de café"}, "Perdona, no entiendo. ¿De fresa o de chocolate?"},
        {{"Un café", "No, un chocolate grande"}, "0 hot_chocolate|size=large"},
        {{"Pasta y nada más"}, "0 pasta"},
        {{"Una pizza"}, "Lo siento, hoy no tengo pizza. " + offer},
        {{"La carta, por favor"}, offer},
        {{"Hasta luego"}, "-1 "},
        {{"Un café grande", "No quiero nada"}, "-1 "},
        {{"eh"}, "Perdona, no entiendo. " + offer},
        {{"eh", "eh"}, "Puedes decir: «Un café, por favor»."},
        {{"eh", "eh", "eh"}, "-1 "},
        {{"eh", "eh", "café", "eh", "eh"}, "Puedes decir: «Pequeño, por favor»."},
    };
    for (const auto& [said, expected] : cases) {
        const auto talk = Scripts.Begin(Counter({"coffee", "cake", "hot_chocolate", "pasta"}));
        TalkTurn turn;
        for (const char* words : said) turn = talk->Hear(SpokenText(words));
        EXPECT_EQ(turn.Conclusion ? fmt::format("{} {}", *turn.Conclusion, turn.ConclusionPayload)
                                  : fmt::format("{}", fmt::join(turn.Lines, " ")),
                  expected)
            << fmt::format("{}", fmt::join(said, " / "));
    }
}

TEST_F(OrderTalkTest, TheShopkeeperSuggestsAnAnswerThatAgreesWithTheItem) {
    const std::tuple<const char*, const char*, std::string> cases[] = {
        {"apple", "una manzana", "Puedes decir: «Roja, por favor»."},
        {"hat", "un sombrero", "Puedes decir: «Rojo, por favor»."},
        {"pizza", "una pizza", "Puedes decir: «Pequeña, por favor»."},
        {"soup", "una sopa", "Puedes decir: «De tomate, por favor»."},
    };
    for (const auto& [item, order, suggestion] : cases) {
        const auto talk = Scripts.Begin(Counter({item}));
        for (const char* words : {order, "eh"}) talk->Hear(SpokenText(words));
        EXPECT_EQ(talk->Hear(SpokenText("eh")).Lines, std::vector{suggestion});
    }
}

TEST_F(OrderTalkTest, EverythingInTheCataloguesCanBeOrderedByRepeatingWhatIsSuggested) {
    std::vector<std::string> unknown;
    for (const Json& shop : Config["shopCatalog"]["shops"].Items()) {
        for (const Json& item : shop["items"].Items()) {
            const TalkTopic topic = Counter({item.Text()});
            const auto talk = Scripts.Begin(topic);
            TalkTurn turn;
            for (int turns = 0; turns < 12 && !turn.Conclusion; ++turns) {
                const std::string last = turn.Lines.empty() ? "" : turn.Lines.back();
                turn = talk->Hear(SpokenText(last.contains("«") ? last : ""));
                for (const auto& line : turn.Lines) Scripts.FindHints(line, topic, unknown);
            }
            EXPECT_EQ(turn.ConclusionPayload.substr(0, turn.ConclusionPayload.find('|')), item.Text());
        }
    }
    EXPECT_EQ(std::set(unknown.begin(), unknown.end()), std::set<std::string>());
}

}  // namespace
