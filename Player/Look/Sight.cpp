/*
 * Decides whether a thing can be seen behind the covers and which things fit the sought word, in
 * groups from best to worst.
 */
#include "Look/Sight.h"

#include <algorithm>
#include <map>

bool MatchesPattern(std::string_view text, std::string_view pattern) {
    const auto star = pattern.find('*');
    if (star == pattern.npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    // The star may also stand for nothing, and running up to the size itself lets "Go*" match
    // "Go".
    for (std::size_t skipped = star; skipped <= text.size(); ++skipped)
        if (MatchesPattern(text.substr(skipped), pattern.substr(star + 1))) return true;
    return false;
}

bool Sight::IsVisible(const Thing& thing) const {
    const Vector2 middle = thing.AreaInView().Centre();
    return thing.IsInView() && std::ranges::none_of(_covers, [&](const Cover& cover) {
               // Only the middle counts: a cover in front that leaves it free doesn't hide the
               // thing.
               return cover.DrawnAt > thing.DrawnAt && cover.Area.Contains(middle);
           });
}

std::vector<std::vector<const Thing*>> Sight::Matches() const {
    const auto isSought = [this](const std::string& word) { return !word.empty() && IsSought(word); };
    // Without the check for empty words a lone * would match things without a text.
    std::map<std::pair<bool, int>, std::vector<const Thing*>> byRank;
    for (const Thing& thing : _things) {
        // False sorts before true, so touchable things lead, even one found by class before an
        // untouchable one found by name. A thing lands in its best group alone.
        if (isSought(thing.Name))
            byRank[{!thing.IsTouchable, 0}].push_back(&thing);
        else if (isSought(thing.Text))
            byRank[{!thing.IsTouchable, 1}].push_back(&thing);
        else if (std::ranges::any_of(thing.Classes, isSought))
            byRank[{!thing.IsTouchable, 2}].push_back(&thing);
    }
    std::vector<std::vector<const Thing*>> groups;
    for (auto& [rank, group] : byRank) groups.push_back(std::move(group));
    return groups;
}
