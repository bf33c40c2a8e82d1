#include "Conversation/OrderTalk.h"

#include <algorithm>
#include <utility>

#include <fmt/format.h>

namespace {

using Mention = SpokenText::Mention;

constexpr int MissesForgiven = 2;

std::optional<Mention> FindAny(const SpokenText& said, const std::vector<std::string>& phrases) {
    std::optional<Mention> best;
    for (const auto& phrase : phrases)
        if (const auto mention = said.Find(phrase); mention && (!best || mention < best)) best = mention;
    return best;
}

template <class Thing>
struct Heard {
    const Thing& What;
    Mention Where;
};

// Of two that are named the earlier wins, so "tarta de chocolate" is a cake and not a hot chocolate.
template <class Thing>
std::optional<Heard<Thing>> FindBest(const SpokenText& said, const std::vector<Thing>& things,
                                     std::vector<std::string> Thing::* phrases = &Thing::Hears) {
    std::optional<Heard<Thing>> best;
    for (const Thing& thing : things)
        if (const auto mention = FindAny(said, thing.*phrases); mention && (!best || *mention < best->Where))
            best.emplace(thing, *mention);
    return best;
}

// In the form that the question has it: an apple is "roja", a hat "rojo".
std::string FormIn(const std::string& question, const std::vector<std::string>& forms) {
    const SpokenText asked(question);
    const auto isAsked = [&](const std::string& form) { return asked.Find(form).value_or(Mention{1}).WrongLetters == 0; };
    const auto found = std::ranges::find_if(forms, isAsked);
    return found == forms.end() ? forms.front() : *found;
}

std::string Filled(const std::string& pattern, const std::string& words) { return fmt::format(fmt::runtime(pattern), words); }

}  // namespace

OrderTalk::OrderTalk(const OrderPhrases& phrases, const std::vector<MenuItem>& menu) : _phrases(phrases) {
    for (const MenuItem& item : menu)
        if (auto order = BlankOrderOf(item)) _menu.push_back(std::move(*order));
}

std::optional<OrderTalk::Order> OrderTalk::BlankOrderOf(const MenuItem& item) const {
    const auto known = std::ranges::find(_phrases.Items, item.Key, &OrderPhrases::Item::Key);
    if (known == _phrases.Items.end() || known->Hears.empty()) return {};
    Order order{*known, {}};
    for (const auto& [key, values] : item.Descriptors) {
        if (!known->Questions.contains(key) || !_phrases.Descriptors.contains(key)) return {};
        Choice& choice = order.Choices.emplace_back(key, known->Questions.at(key));
        for (const auto& value : _phrases.Descriptors.at(key))
            if (std::ranges::count(values, value.Key) > 0 && !value.Hears.empty()) choice.Values.push_back(value);
        if (choice.Values.empty()) return {};
    }
    return order;
}

TalkTurn OrderTalk::Hear(const SpokenText& said) {
    if (_menu.empty()) return {.Conclusion = TalkTurn::Failed};
    const auto item = FindBest(said, _phrases.Items);
    // "Hasta luego" is only one letter away from pasta, and "la carta" from a cake.
    const auto isRather = [&](const std::vector<std::string>& phrases) {
        const auto mention = FindAny(said, phrases);
        return mention && (!item || mention->WrongLetters < item->Where.WrongLetters);
    };
    const bool leaves = isRather(_phrases.Leaves), asksForMenu = isRather(_phrases.AsksForMenu);

    if (item && !leaves && !asksForMenu && IsAnotherItem(item->What, item->Where, said)) return BeginOrder(item->What, said);
    if (_order && (TakeNamedValues(said) || (!leaves && TakeShortAnswer(said)))) return AskOrConclude();
    if (leaves) return {.Conclusion = TalkTurn::Failed};
    if (asksForMenu) return {{Offer()}};
    return Help();
}

// Whether the learner begins an order or changes their mind. The name of an item may also be just an answer, as in "de chocolate"
// for a cake or "leche" for a coffee.
bool OrderTalk::IsAnotherItem(const OrderPhrases::Item& item, Mention mention, const SpokenText& said) const {
    if (!_order) return true;
    if (item.Key == _order->Item.Key) return false;
    if (const auto of = said.Find(_phrases.Of); of && of->Word == 0 && mention.Word == 1) return false;
    return std::ranges::none_of(_order->Choices, [&](const Choice& choice) {
        const auto value = FindBest(said, choice.Values);
        return choice.Key == item.Key || (value && value->Where.Word <= mention.Word);
    });
}

TalkTurn OrderTalk::BeginOrder(const OrderPhrases::Item& item, const SpokenText& said) {
    const auto offered = std::ranges::find(_menu, item.Key, [](const Order& order) { return order.Item.Key; });
    if (offered == _menu.end()) {
        _order.reset();
        return {{Filled(_phrases.SoldOut, item.Hears.front()), Offer()}};
    }
    _order = *offered;
    TakeNamedValues(said);
    return AskOrConclude();
}

bool OrderTalk::TakeNamedValues(const SpokenText& said) {
    bool isAnyNamed = false;
    for (Choice& choice : _order->Choices) {
        const auto value = FindBest(said, choice.Values);
        if (!value) continue;
        choice.Chosen = value->What.Key;
        isAnyNamed = true;
    }
    return isAnyNamed;
}

bool OrderTalk::TakeShortAnswer(const SpokenText& said) {
    Choice* asked = OpenChoice();
    const auto value = asked ? FindBest(said, asked->Values, &OrderPhrases::Value::Answers) : std::nullopt;
    if (value) asked->Chosen = value->What.Key;
    return value.has_value();
}

TalkTurn OrderTalk::AskOrConclude() {
    _misses = 0;
    if (const Choice* open = OpenChoice()) return {{open->Question}};

    std::string path = _order->Item.Key;
    for (char separator = '|'; const Choice& choice : _order->Choices)
        path += std::exchange(separator, ',') + choice.Key + '=' + choice.Chosen;
    return {.Conclusion = 0, .ConclusionPayload = path};
}

// First the choices once more, then words to repeat.
TalkTurn OrderTalk::Help() {
    if (++_misses > MissesForgiven) return {.Conclusion = TalkTurn::Failed};
    const Choice* open = OpenChoice();
    if (_misses == 1) return {{_phrases.NotUnderstood, open ? open->Question : Offer()}};
    return {{Filled(_phrases.Suggestion, open ? FormIn(open->Question, open->Values.front().Hears) : _menu.front().Item.Order)}};
}

OrderTalk::Choice* OrderTalk::OpenChoice() {
    if (!_order) return nullptr;
    const auto open = std::ranges::find(_order->Choices, "", &Choice::Chosen);
    return open == _order->Choices.end() ? nullptr : &*open;
}

std::string OrderTalk::Offer() const {
    std::string names;
    for (const Order& order : _menu) {
        if (!names.empty()) names += &order == &_menu.back() ? " " + _phrases.And + " " : ", ";
        names += order.Item.Hears.front();
    }
    return Filled(_phrases.Offer, names);
}
