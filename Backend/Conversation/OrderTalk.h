#pragma once
#include "Conversation/ITalk.h"
#include "Conversation/OrderPhrases.h"

// A shopkeeper who asks until an item of the menu and each of its descriptors are named. The conclusion carries the order as an
// item path, such as "coffee|milk=with,size=large"; a talk without an order fails.
class OrderTalk final : public ITalk {
public:
    // Items of the menu that the phrases don't cover completely can't be ordered.
    OrderTalk(const OrderPhrases& phrases, const std::vector<MenuItem>& menu);

    std::string Goal() const override { return _phrases.Goal; }
    TalkTurn Open() override { return {{_phrases.Opening}}; }
    TalkTurn Hear(const SpokenText& said) override;

private:
    struct Choice {
        std::string Key, Question;
        std::vector<OrderPhrases::Value> Values;
        std::string Chosen;  // the key of a value; empty until one is named
    };
    struct Order {
        OrderPhrases::Item Item;
        std::vector<Choice> Choices;
    };

    std::optional<Order> BlankOrderOf(const MenuItem& item) const;
    bool IsAnotherItem(const OrderPhrases::Item& item, SpokenText::Mention mention, const SpokenText& said) const;
    TalkTurn BeginOrder(const OrderPhrases::Item& item, const SpokenText& said);
    bool TakeNamedValues(const SpokenText& said);
    bool TakeShortAnswer(const SpokenText& said);
    TalkTurn AskOrConclude();
    TalkTurn Help();
    Choice* OpenChoice();
    std::string Offer() const;

    const OrderPhrases& _phrases;
    std::vector<Order> _menu;  // with nothing chosen
    std::optional<Order> _order;
    int _misses = 0;  // in a row
};
