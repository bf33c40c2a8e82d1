/*
 * Finds the words and phrases of a line that have a translation, and gives each as a hint with the
 * occurrence that a reader has to look for. Glossary entries and lines both go through PlainText
 * and SplitSegments, so that equal phrases get equal spellings. Add stores entries by that
 * spelling; FindHints joins the spellings of neighbouring segments and looks each join up with
 * Find. The hints themselves quote the text of the line, not the spelling.
 */
#include "Narrel/NarrelGlossary.h"

#include "Narrel/NarrelExpression.h"
#include "Narrel/NarrelText.h"

#include <algorithm>
#include <memory>
#include <utility>

#include <unicode/brkiter.h>
#include <unicode/locid.h>
#include <unicode/normalizer2.h>
#include <unicode/unistr.h>

namespace {

// What lies between two word boundaries of a text: a word, a number, white space or a sign.
struct Segment {
    std::string Text;
    std::string Spelling;  // as glossaries have it
    bool IsWord;
};

// The text in which readers of hints look for their tokens: without tags, and with straight apostrophes.
std::string PlainText(std::string_view text) {
    std::string plain;
    for (std::size_t next = 0; next < text.size();) {
        const auto begin = next;
        const int character = TakeCharacter(text, next);
        // A "<" without a later ">" is kept as text, so "a < b" survives.
        if (const auto tagEnd = character == '<' ? text.find('>', next) : text.npos; tagEnd != text.npos)
            next = tagEnd + 1;
        else if (character == U'\u2018' || character == U'\u2019' || character == U'\u02BC')
            plain += '\'';
        else
            plain += text.substr(begin, next - begin);
    }
    return plain;
}

Segment MakeSegment(icu::UnicodeString text, bool isWord) {
    Segment segment{.IsWord = isWord};
    // Must come before trim and toLower, which change the text in place.
    text.toUTF8String(segment.Text);
    // White space of any length becomes one space, so doubled spaces don't hide a phrase.
    if (text.trim().isEmpty()) text = u" ";
    UErrorCode error = U_ZERO_ERROR;
    icu::Normalizer2::getNFCInstance(error)
        ->normalize(text.toLower(icu::Locale::getRoot()), error)
        .toUTF8String(segment.Spelling);
    return segment;
}

icu::BreakIterator& WordBreaks() {
    // An iterator holds the text it works on, so each thread needs its own; keeping it saves
    // building one for each line.
    thread_local const std::unique_ptr<icu::BreakIterator> breaks = [] {
        UErrorCode error = U_ZERO_ERROR;
        std::unique_ptr<icu::BreakIterator> made(icu::BreakIterator::createWordInstance(icu::Locale::getRoot(), error));
        if (U_FAILURE(error)) throw std::runtime_error(std::string("Cannot find word boundaries: ") + u_errorName(error));
        return made;
    }();
    return *breaks;
}

std::vector<Segment> SplitSegments(const std::string& plain) {
    const auto text = icu::UnicodeString::fromUTF8(plain);
    auto& breaks = WordBreaks();
    breaks.setText(text);
    std::vector<Segment> segments;
    for (int begin = 0, end = breaks.next(); end != icu::BreakIterator::DONE; end = breaks.next()) {
        // Statuses below UBRK_WORD_LETTER stand for spaces, signs and numbers, so "12" isn't a
        // word.
        const bool isWord = breaks.getRuleStatus() >= UBRK_WORD_LETTER;
        while (begin < end) {
            // Unicode takes "l'eau" for one word; a learner needs "l'" and "eau".
            const int apostrophe = text.indexOf(u'\'', begin, end - begin), cut = apostrophe < 0 ? end : apostrophe + 1;
            segments.push_back(MakeSegment(icu::UnicodeString(text, begin, cut - begin), isWord));
            begin = cut;
        }
    }
    return segments;
}

// From the first word to the last, so that "¿Qué tal?" and "qué tal" are the same entry.
std::string SpellPhrase(std::string_view text) {
    std::string phrase, pending;
    for (const auto& segment : SplitSegments(PlainText(text))) {
        if (phrase.empty() && !segment.IsWord) continue;
        pending += segment.Spelling;
        // Signs wait in pending until a word follows, so the "?" of "qué tal?" is dropped. A lone
        // apostrophe right after a word is kept, as in "po'".
        if (segment.IsWord || pending == "'") phrase += std::exchange(pending, {});
    }
    return phrase;
}

// Counts as readers of hints do: each search begins after the previous match.
int CountOccurrence(const std::string& text, const std::string& token, std::size_t place) {
    int occurrence = 1;
    // Counts matches inside other words too: in "another no" the "no" at byte 8 is the second.
    // When nothing more is found, npos, the largest value, ends the loop.
    for (auto at = text.find(token); at < place; at = text.find(token, at + token.size())) ++occurrence;
    return occurrence;
}

}  // namespace

void NarrelGlossary::Add(std::string_view entry) {
    const auto sign = entry.find('=');
    auto written = Trimmed(entry.substr(0, sign));
    std::string romanization;
    // A romanisation counts only at the end: "猫 [neko]" leaves "猫 ", whose space SpellPhrase
    // drops.
    if (const auto bracket = written.rfind('['); bracket != written.npos && written.ends_with(']')) {
        romanization = Trimmed(written.substr(bracket + 1, written.size() - bracket - 2));
        written = written.substr(0, bracket);
    }
    const auto phrase = SpellPhrase(written);
    // Comes before the translation is cut out, as sign + 1 would wrap to 0 without a "=". An entry
    // with no word, such as "12 = x", fails as well.
    if (sign == entry.npos || phrase.empty()) throw NarrelScriptError("expected 'word = translation'");
    if (!_entries.emplace(phrase, Entry{std::string(Trimmed(entry.substr(sign + 1))), romanization}).second)
        throw NarrelScriptError("'" + phrase + "' has a translation already");
    _longestPhrase = std::max(_longestPhrase, phrase.size());
}

const NarrelGlossary::Entry* NarrelGlossary::Find(const std::string& phrase, std::span<const NarrelGlossary* const> glossaries) {
    for (const auto* glossary : glossaries)
        if (const auto found = glossary->_entries.find(phrase); found != glossary->_entries.end()) return &found->second;
    return nullptr;
}

std::vector<NarrelHint> NarrelGlossary::FindHints(std::string_view text, std::span<const NarrelGlossary* const> glossaries,
                                                  std::vector<std::string>& unknown) {
    std::size_t longestPhrase = 0;
    for (const auto* glossary : glossaries) longestPhrase = std::max(longestPhrase, glossary->_longestPhrase);

    const auto plain = PlainText(text);
    const auto segments = SplitSegments(plain);
    std::vector<NarrelHint> hints;
    for (std::size_t first = 0, place = 0; first < segments.size();) {
        const Entry* entry = nullptr;
        std::size_t end = first + 1;
        std::string phrase, token;
        // Keeps the last match, which is the longest: with "buenos" and "buenos días" both known,
        // the second wins and end moves past it. Stops at longestPhrase bytes, as anything longer
        // can't be a key.
        for (auto last = first; segments[first].IsWord && last < segments.size() && phrase.size() < longestPhrase; ++last) {
            phrase += segments[last].Spelling;
            if (const auto* found = Find(phrase, glossaries)) entry = found, end = last + 1;
        }
        if (!entry && segments[first].IsWord) unknown.push_back(segments[first].Spelling);
        for (; first < end; ++first) token += segments[first].Text;
        if (entry && !entry->Translation.empty())
            hints.push_back({token, CountOccurrence(plain, token, place), entry->Translation, entry->Romanization});
        // The byte offset in plain, so segments without a hint must be counted too.
        place += token.size();
    }
    return hints;
}
