/*
 * Exercises the journal, which keeps typed values under keys that start with '$'. The first tests
 * take value parsing, key templates and bank reading on their own; the rest drive a JournalManager
 * through direct writes, registered stores, and condition and modification texts. Refused input
 * throws nothing but is logged, and TakeErrors empties the log, so each check sees only what came
 * since the last one.
 */
#include "Journal/JournalManager.h"
#include "Loop/Loop.h"
#include "Narrel/NarrelProgram.h"
#include "Records/Record.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Members are destroyed in reverse order. Journal holds a pointer to Bank and therefore comes
// after it, so that it is gone first.
struct JournalTest : testing::Test {
    Loop Frames;
    KeptLog Log;
    JournalEntryBank Bank;
    std::shared_ptr<JournalManager> Journal = MakeAlone<JournalManager>(&Bank);

    void Modify(std::initializer_list<const char*> changes) {
        for (const auto* change : changes) Journal->Modify(change);
    }
};

TEST(JournalValue, TextsTellTheirType) {
    using V = JournalValue;
    // Numbers may have spaces around them, but " true" with a space stays text. Digit grouping,
    // hex, an unfinished exponent and "inf" are text as well, although common number parsers
    // accept some of them.
    const std::pair<const char*, JournalValue> cases[] = {
        {"TRUE", V::Bool(true)},     {" true", V::String(" true")}, {" 5 ", V::Number(5)},         {"1e2", V::Number(100)},
        {"-.5", V::Number(-0.5f)},   {"+3", V::Number(3)},          {"1,000", V::String("1,000")}, {"", V::String("")},
        {"0x10", V::String("0x10")}, {"1e", V::String("1e")},       {"--1", V::String("--1")},     {"inf", V::String("inf")},
    };
    for (const auto& [raw, value] : cases) EXPECT_EQ(JournalValueParsing::Parse(raw), value) << raw;
    // Numbers are equal within a small tolerance: a difference of 0.000009 at 1 is ignored, one of
    // 0.00003 is not.
    EXPECT_EQ(V::Number(1), V::Number(1.000009f));
    EXPECT_FALSE(V::Number(1) == V::Number(1.00003f));
    // A text without a value is not the same as an empty text.
    EXPECT_FALSE(V::String({}) == V::String(""));
    // An overflowing number stays a number; the check accepts the largest float as well as
    // infinity.
    EXPECT_GT(JournalValueParsing::Parse("1e999").NumberValue, 1e38f);
    // Values that compare equal need the same hash code, so the hash cannot be taken from the
    // exact bits.
    EXPECT_EQ(V::Number(1).GetHashCode(), V::Number(1.000001f).GetHashCode());
    EXPECT_EQ(V::Number(0.1f).ToString(), "0.1");
}

TEST(JournalKeys, TemplatesClaimTheirKeys) {
    // A null detail means that the template must not claim the key. Only the first double
    // underscore separates, so "a__b" is one detail, and an empty detail never matches. In "$a__x"
    // the prefix "$a__" and the suffix "_x" would have to share an underscore, so it is refused
    // too.
    const std::pair<JournalKeyTemplate, std::vector<std::pair<const char*, const char*>>> cases[] = {
        {JournalKeyTemplate::Prefixed("$quest_state"),
         {{"$quest_state__q7", "q7"},
          {"$quest_state__a__b", "a__b"},
          {"$quest_state__", nullptr},
          {"$quest_state", nullptr},
          {"$quest_states__a", nullptr}}},
        {JournalKeyTemplate::PrefixedSuffixed("$a", "_x"), {{"$a__q_x", "q"}, {"$a___x", nullptr}, {"$a__x", nullptr}}},
    };
    for (const auto& [keys, matches] : cases)
        for (const auto& [key, detail] : matches) {
            std::optional<std::string> capture;
            EXPECT_EQ(keys.TryParse(key, capture), detail != nullptr) << key;
            // The dash stands for no capture: a key that does not match must leave the capture
            // unset.
            EXPECT_EQ(capture.value_or("-"), detail ? detail : "-");
            // For is the reverse of TryParse and must rebuild the very key the detail came from.
            if (detail) EXPECT_EQ(keys.For(detail), key);
        }
    EXPECT_TRUE(JournalKeyTemplate::Exact("$step").Matches("$step"));
    // An exact template has no place for a detail and ignores it.
    EXPECT_EQ(JournalKeyTemplate::Exact("$step").For("x"), "$step");
}

TEST(JournalEntryBank, UnusableEntriesAreSkipped) {
    KeptLog log;
    const auto bank = ReadRecord<JournalEntryBankJson>(
        R"({"entries":[{"key":"$met","value":"True"},null,{"key":"met","value":"1"},{"key":"$met","value":"2"},{"key":"$name"}]})");
    // For a repeated key the last entry wins without a message, even if its type differs: $met
    // goes from True to 2. An entry without a value becomes a text without one.
    EXPECT_EQ(bank.ToBank().Entries,
              (std::map<std::string, JournalValue>{{"$met", JournalValue::Number(2)}, {"$name", JournalValue::String({})}}));
    EXPECT_THAT(log.TakeErrors(),
                ElementsAre("Skipping null bank entry", "Skipping invalid bank entry: key must start with '$': met"));
}

TEST_F(JournalTest, InvalidKeysAreRefused) {
    Journal->SetValue("", 1.0f);
    Journal->SetValue("$$a", true);
    Journal->SetValue("a", "text");
    // A lone '$' passes, which is why four writes leave three errors.
    Journal->SetValue("$", true);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Failed to write entry: key is null or empty",
                                              "Failed to write entry: key must start with exactly one '$': $$a",
                                              "Failed to write entry: key must start with '$': a"));
    EXPECT_TRUE(Journal->Contains("$"));
}

TEST_F(JournalTest, AKeyKeepsItsTypeUntilItIsErased) {
    Journal->SetValue("$a", 1.0f);
    Journal->SetValue("$a", "text");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Journal key '$a' cannot change type to String; rejecting write"));
    // Writing an empty text erases the key whatever its type, so this is not refused as a change
    // of type. Afterwards the key is free to take a text.
    Journal->SetValue("$a", "");
    EXPECT_FALSE(Journal->Contains("$a"));
    Journal->SetValue("$a", "text");
    JournalText text;
    EXPECT_TRUE(Journal->TryGetString("$a", text));
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

TEST_F(JournalTest, OnlyEffectiveChangesArePublished) {
    std::vector<std::string> changes;
    Journal->Subscribe(*Journal, [&](const JournalChange& change) {
        changes.push_back(change.Key + " " + *change.OldValue.ToString() + ">" + *change.NewValue.ToString() +
                          (change.Removed ? " removed" : ""));
    });
    // A new key reports the default of its type as the old value, here 0, and a removal reports it
    // as the new one.
    Journal->SetValue("$a", 1.0f);
    // Equal within the tolerance, so nothing is published.
    Journal->SetValue("$a", 1.000001f);
    Journal->Increment("$a", 2);
    Journal->SetValue("$a", "");
    // The key is gone already, and erasing it again is no change.
    Journal->SetValue("$a", "");
    EXPECT_THAT(changes, ElementsAre("$a 0>1", "$a 1>3", "$a 3>0 removed"));
}

TEST_F(JournalTest, EntriesMoveIntoTheStoreOfTheirNamespace) {
    Bank.Entries = {{"$friendship__mirra", JournalValue::Number(3)}, {"$friendship__sollo", JournalValue::String("wrong")}};
    // Built anew so that the manager starts with the filled bank.
    Journal = MakeAlone<JournalManager>(&Bank);
    JournalStore<float> friendship("friendship", JournalKeyTemplate::Prefixed("$friendship"));
    std::vector<std::string> removed;
    // Subscribed before the store is registered, because the registration itself moves the
    // entries. Writes would be marked as such, so the exact match below shows that a move
    // publishes one removal and nothing else.
    Journal->Subscribe(*Journal,
                       [&](const JournalChange& change) { removed.push_back(change.Key + (change.Removed ? "" : " written")); });
    Journal->RegisterStore(&friendship);

    EXPECT_THAT(removed, ElementsAre("$friendship__mirra"));
    EXPECT_TRUE(friendship.Contains("$friendship__mirra"));
    // Once a store claims the prefix, lookups go to that store alone, so the text it refused can
    // no longer be reached.
    EXPECT_FALSE(Journal->Contains("$friendship__sollo"));  // stays behind, and is no longer looked for there
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Type mismatch writing to store 'friendship': received String, expected Number"));

    Journal->SetValue("$friendship__mirra", true);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Type mismatch writing to store 'friendship': received Bool, expected Number"));
    // The refused Bool left the 3 in place, so adding 1 gives 4.
    Journal->Increment("$friendship__mirra", 1);
    EXPECT_TRUE(Journal->Compare("$friendship__mirra == 4"));
}

TEST_F(JournalTest, AllStoresAreReadAndClearedTogether) {
    JournalStore<float> old("old", JournalKeyTemplate::Prefixed("$score"));
    JournalStore<float> present("present", JournalKeyTemplate::Prefixed("$score"));
    Journal->RegisterStore(&old);
    Journal->SetValue("$score__a", 1.0f);
    // The newer store takes over the writes for the prefix, but the older one keeps its 1 and is
    // still read.
    Journal->RegisterStore(&present);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Overwriting existing store for namespace '$score'"));
    Journal->SetValue("$score__a", 2.0f);
    Journal->SetValue("$free", true);
    // Both stores hold $score__a, and the newer one wins with 2.
    EXPECT_THAT(Journal->GetAll().Numbers, ElementsAre(std::pair("$score__a", 2)));

    std::vector<std::string> removed;
    Journal->Subscribe(*Journal, [&](const JournalChange& change) {
        if (change.Removed) removed.push_back(change.Key);
    });
    // The final true clears what was there before writing. $free can therefore turn from Bool into
    // text, and $score__a is reported twice, once for each store that held it.
    Journal->SetAllVariables({.Bools = {}, .Numbers = {{"$score__b", 3.0f}}, .Strings = {{"$free", "text"}}}, true);
    EXPECT_THAT(removed, ElementsAre("$free", "$score__a", "$score__a"));
    EXPECT_TRUE(Journal->Compare("$free == text && $score__b == 3"));
}

TEST_F(JournalTest, Conditions) {
    const auto holds = [&](const char* condition) { return Journal->Compare(condition); };
    // An unset variable takes the default of the type it is compared with: false, 0 or an empty
    // text. Two unset ones are equal.
    for (const auto* condition : {"$met == false", "$n < 1", "$n >= 0", "$n == 0", "$name ==", "$a == $b"})
        EXPECT_TRUE(holds(condition)) << condition;
    // A condition needs a '$' key on the left and a real comparison: a bare key or a single '=' is
    // false, and no error is logged.
    for (const auto* condition : {"$met == true", "$name == hello", "$name !=", "$flag", "$flag = true", "== 1", "flag == false"})
        EXPECT_FALSE(holds(condition)) << condition;
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());

    Modify({"$one = 1", "$name = Ana María", "$yes = true"});
    // && binds tighter than ||: the first condition is true || (false && false), while reading
    // from left to right would make it false. Parentheses may also be part of a text, as in f(x).
    // 0.999995 counts as equal to 1, so <= holds and < does not.
    for (const auto* condition :
         {"$one == 1 || $x == 2 && $y == 3", "($one == 2 || $yes == true) && $name == Ana María", "$name != ", "$one <= 0.999995",
          "$one == $one", "$name == $name", "$f == f(x) || $one == 1", "($one == 1) && !($x) == 1 || $yes == TRUE"})
        EXPECT_TRUE(holds(condition)) << condition;
    // Text is compared with regard to case, unlike true and false.
    for (const auto* condition : {"($one == 1 || $x == 2) && $y == 3", "$one < 0.999995", "$one > 1", "$name == ana maría"})
        EXPECT_FALSE(holds(condition)) << condition;
}

TEST_F(JournalTest, BrokenConditionsAreFalseAndSayWhy) {
    Modify({"$a = 1", "$name = x"});
    // The position in the message counts tokens from 0, with "$a == 1" as a single token, so the
    // stray parenthesis is at 1.
    const std::pair<const char*, const char*> cases[] = {
        {" ", "Encountered null or empty expression"},
        {"($a == 1", "Encountered missing closing parenthesis in condition expression"},
        {"$a == 1)", "Encountered malformed expression: unexpected token ')' at position 1 in '$a == 1)'"},
        {"$a == 1 &&", "Encountered unexpected end of expression"},
        {"$name > 2", "Encountered mismatched types (String vs. Number)"},
        {"$name < y", "Encountered unsupported type (String) for an ordering comparison"},
    };
    for (const auto& [condition, message] : cases) {
        EXPECT_FALSE(Journal->Compare(condition)) << condition;
        EXPECT_THAT(Log.TakeErrors(), ElementsAre(message));
    }
    // A leading operator is logged and skipped, and the rest still decides the result.
    EXPECT_TRUE(Journal->Compare("|| $a == 1"));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Encountered unexpected token: ||"));
    EXPECT_FALSE(Journal->Compare(std::string(100000, '(')));  // must not exhaust the stack
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Encountered too many nested parentheses in condition expression"));
}

TEST_F(JournalTest, Modifications) {
    // += starts an unset key at 0, so $score reaches 1.5 before the last, empty assignment erases
    // it. The right side is taken literally, "$name" included, and the text is split at the first
    // '=', which leaves "= 1" for $eq.
    Modify({"$score += 2", "$score -= 0.5", "$copy = $name", "$eq == 1", "$yes = true", "$yes += 1", "nothing", "bad = 1",
            "$score ="});
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Encountered non-number types (Bool, Number) for an increment/decrement",
                                              "Encountered invalid modification (nothing)",
                                              "Failed to modify entry: key must start with '$': bad"));
    const auto all = Journal->GetAll();
    EXPECT_THAT(all.Numbers, IsEmpty());
    EXPECT_THAT(all.Strings, ElementsAre(std::pair("$copy", "$name"), std::pair("$eq", "= 1")));
}

TEST_F(JournalTest, DialogueReadsDeclaredValuesBehindItsOwn) {
    auto program = std::make_shared<NarrelProgram>();
    program->Variables = {{"$mood", std::string("calm")}, {"$visits", 2.0f}};
    program->SmartVariables = {{"$regular", {}}};
    Journal->SetProgram(program);
    std::string text;
    float number = 0;
    // A declared value can be read before it is seeded, because reads fall back to the program.
    EXPECT_TRUE(Journal->TryGetValue("$mood", text));
    EXPECT_EQ(text, "calm");
    Journal->SeedDeclaredVariables(*program);
    Journal->SetValue("$mood", "happy");
    Journal->Increment("$visits", 1);
    // Seeding again must not overwrite what the player has reached: $visits stays at 2 + 1.
    Journal->SeedDeclaredVariables(*program);
    EXPECT_TRUE(Journal->TryGetValue("$visits", number));
    EXPECT_EQ(number, 3);
    EXPECT_TRUE(Journal->TryGetValue("$visits", text));
    EXPECT_EQ(text, "3");
    // Erasing the journal's own value uncovers the declared one again.
    Journal->SetValue("$mood", "");
    EXPECT_TRUE(Journal->TryGetValue("$mood", text));
    EXPECT_EQ(text, "calm");
    EXPECT_FALSE(Journal->TryGetValue("$unknown", text));

    // A smart variable has to be computed, so without an evaluator the read fails with an error,
    // while an unknown key fails silently.
    EXPECT_FALSE(Journal->TryGetValue("$regular", text));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("Failed to retrieve smart variable $regular: SmartVariableEvaluator is not set"));
}

}  // namespace
