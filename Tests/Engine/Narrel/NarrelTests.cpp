/*
 * Takes Narrel scripts through compiling, encoding, decoding and playing, and checks the text
 * helpers beside them. A test either compares the compiler's Problems, or hands a compiled or
 * hand-built day to Play, which runs its first program on a machine and keeps what the callbacks
 * report as a list of strings. Variables live in a map that outlasts a run, so a second run of the
 * same Play goes on from the values the first one left.
 */
#include "Narrel/NarrelCompiler.h"
#include "Narrel/NarrelMachine.h"
#include "Narrel/NarrelText.h"

#include <random>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Variables in a map, with what the program declares behind them.
class Variables final : public INarrelVariables {
public:
    using INarrelVariables::SetValue;
    std::map<std::string, NarrelValue> Values;

    bool TryGetValue(const std::string& name, bool& value) const override { return Take(name, value); }
    bool TryGetValue(const std::string& name, float& value) const override { return Take(name, value); }
    bool TryGetValue(const std::string& name, std::string& value) const override { return Take(name, value); }
    void SetValue(const std::string& name, bool value) override { Values[name] = value; }
    void SetValue(const std::string& name, float value) override { Values[name] = value; }
    void SetValue(const std::string& name, const std::string& value) override { Values[name] = value; }
    void SetProgram(std::shared_ptr<const NarrelProgram> program) override { _program = std::move(program); }
    void SetSmartVariables(INarrelSmartVariables* smartVariables) override { _smartVariables = smartVariables; }

private:
    // A set value comes first, then the program's initial value, then the computed one. The first
    // place that knows the name decides, even when its type does not fit: the result is then false
    // and value stays untouched. Program and smart variables have to be set before a name missing
    // from the map is asked for.
    template <class T>
    bool Take(const std::string& name, T& value) const {
        NarrelValue held;
        const auto found = Values.find(name);
        if (found != Values.end())
            held = found->second;
        else if (const auto* initial = _program->FindInitialValue(name))
            held = *initial;
        else
            _smartVariables->TryCompute(name, held);
        if (const auto* fitting = std::get_if<T>(&held)) value = *fitting;
        return std::holds_alternative<T>(held);
    }
    std::shared_ptr<const NarrelProgram> _program;
    INarrelSmartVariables* _smartVariables = nullptr;
};

NarrelVocabulary Vocabulary() {
    return {.Commands = {{"accept_quest", {{"questKey"}, 0}}, {"flashcard_round", {{"translate"}, 1}}},
            .Functions = {{"has_item", {{NarrelKind::Text}, NarrelKind::Bool}}},
            .Variables = {{"$quest_state", NarrelKind::Number}}};
}

NarrelDay Compile(std::string_view script) {
    NarrelCompiler compiler(Vocabulary());
    compiler.Add("test", "test.narrel", script);
    return compiler.Compile();
}

// Plays a script and writes down what the machine reports, one word for each kind.
struct Play {
    explicit Play(std::string_view script) : Play(Compile(script)) {}
    explicit Play(const NarrelDay& day) : Day(day) {
        EXPECT_THAT(day.Problems, IsEmpty());
        // The vocabulary only tells the compiler of has_item; the machine needs a function of its
        // own under that name. Its answer is false, which makes an option that depends on it
        // unavailable.
        Machine.Functions.Add("has_item", {{NarrelKind::Text}, NarrelKind::Bool}, [](auto) { return false; });
        // Goes through bytes and back, so each played program tests the format too.
        Machine.SetProgram(std::make_shared<NarrelProgram>(Decode(Encode(day.Programs.at(0)))));
        Machine.SetNode(day.Programs.at(0).Nodes.at(0)->Name);
    }

    // Continues until the dialogue ends or options come with no choice left, and then leaves the
    // machine waiting there. Choices are used up from the front. Options are known by the word at
    // the start of the last entry, so a script's own lines must not begin with it. A script that
    // never ends is left after 100 calls.
    std::vector<std::string> Run(std::vector<int> choices = {}) {
        Heard.clear();
        for (int calls = 0; Machine.IsRunning() && calls < 100; ++calls) {
            Machine.Continue();
            if (Heard.empty() || !Heard.back().starts_with("options")) continue;
            if (choices.empty()) break;
            Machine.SelectOption(choices.front());
            choices.erase(choices.begin());
        }
        return Heard;
    }
    // Texts without substitutions are already finished: {{5}} in a script is heard as {5} without
    // passing through FillPlaceholders. A line id the day has no text for throws.
    std::string Text(const NarrelLine& line) const {
        const auto& text = Day.Texts.at(line.LineId);
        return line.Substitutions.empty() ? text : FillPlaceholders(text, line.Substitutions);
    }

    NarrelDay Day;
    Variables Stored;
    std::vector<std::string> Heard;
    // Stands last because it is built on Stored and its callbacks use Day and Heard. They hold
    // this, so a Play must stay where it was made.
    NarrelMachine Machine{Stored,
                          {.Line = [this](const NarrelLine& line) { Heard.push_back(Text(line)); },
                           .Options =
                               [this](const std::vector<NarrelOption>& options) {
                                   std::string all = "options";
                                   for (const auto& option : options)
                                       all += (option.IsAvailable ? " | " : " | not ") + Text(option.Line);
                                   Heard.push_back(all);
                               },
                           .Command = [this](const std::string& text) { Heard.push_back("<<" + text + ">>"); },
                           .NodeStarted = [this](const std::string& node) { Heard.push_back("start " + node); },
                           .NodeCompleted = [this](const std::string& node) { Heard.push_back("end " + node); },
                           .DialogueCompleted = [this] { Heard.push_back("done"); },
                           .Debug = [this](const std::string& what) { Heard.push_back("debug " + what); },
                           .Error = [this](const std::string& why) { Heard.push_back("error " + why); }}};
};

TEST(Narrel, PlaysLinesOptionsAndBranches) {
    // $is_regular is worked out when it is read: $visits starts at 2, the set makes it 3, and the
    // else if then holds.
    Play play(R"($visits = 2
$name = "María José"
$is_regular = $visits >= 3

[cafe]
npc: bramwell

Bramwell: ¡Hola, {$name}! Van {$visits} cafés.
<<set $visits += 1>>
<<if $visits == 0>>
    never
<<else if $is_regular>>
    Bramwell: ¿Lo de siempre? {{5}}
<<else>>
    never
> Sí.
    <<accept_quest {$name}>>
> No. <<if has_item("coin") || $visits > 100>>
> Otro día.
    <<go goodbye>>
after the options

[goodbye]

Adiós.
)");
    EXPECT_THAT(play.Run({0}), ElementsAre("start cafe", "Bramwell: ¡Hola, María José! Van 2 cafés.",
                                           "Bramwell: ¿Lo de siempre? {5}", "options | Sí. | not No. | Otro día.",
                                           "<<accept_quest \"María José\">>", "after the options", "end cafe", "done"));
    // Only the node is set anew, so $visits goes on from 3. Choices count unavailable options too:
    // 2 is the third entry, Otro día, although No cannot be taken. Its go leaves the node before
    // the last line is reached, and $visits ends at 4.
    play.Machine.SetNode("cafe");
    EXPECT_THAT(play.Run({2}),
                ElementsAre("start cafe", "Bramwell: ¡Hola, María José! Van 3 cafés.", "Bramwell: ¿Lo de siempre? {5}",
                            "options | Sí. | not No. | Otro día.", "end cafe", "start goodbye", "Adiós.", "end goodbye", "done"));
    EXPECT_EQ(play.Stored.Values["$visits"], NarrelValue(4.0f));
}

TEST(Narrel, ExpressionsBindLikeEverywhere) {
    // Minus goes from the left, 10 - 2 - 3 being 5 and not 11, and && binds before ||: the other
    // way round, true || false && false would be False. Numbers and truth values joined to a text
    // are written out, which gives a1True.
    const std::pair<const char*, const char*> cases[] = {
        {"1 + 2 * 3 - 4 / 2", "5"},   {"(1 + 2) * -3", "-9"},
        {"10 - 2 - 3", "5"},          {"0.1", "0.1"},
        {"1 < 2 && 2 <= 2", "True"},  {"true || false && false", "True"},
        {"!(1 == 2)", "True"},        {R"("a" + 1 + true)", "a1True"},
        {R"("a\"b" != "a")", "True"},
    };
    for (const auto& [expression, value] : cases)
        EXPECT_THAT(Play("[a]\n\n{" + std::string(expression) + "}").Run(), testing::Contains(value)) << expression;
}

TEST(Narrel, ASpinningScriptGivesBackControl) {
    Play play("[a]\n\n<<go a>>");
    // The node goes to itself without a line or option, so each Continue has to return by itself
    // after a bounded number of steps. The note about it is heard once, though three calls spin.
    for (int i = 0; i < 3; ++i) play.Machine.Continue();
    EXPECT_TRUE(play.Machine.IsRunning());
    EXPECT_LT(play.Heard.size(), 9000u);
    EXPECT_EQ(std::ranges::count(play.Heard, "debug Node 'a' ran 1000 steps without content"), 1);
}

TEST(Narrel, RunTimeErrorsStopWithoutCompletion) {
    using S = NarrelStep;
    // Built by hand to reach the errors by steps alone. They pass Decode, so it is the machine
    // that stops: an error follows the start, with neither end nor done.
    const std::pair<NarrelSteps, const char*> cases[] = {
        {{S::Pop{}}, "takes more values"},
        {{S::ShowOptions{}}, "no options"},
        {{S::GoToNode{"gone"}}, "no node 'gone'"},
        {{S::Call{"gone", 0}}, "unknown function"},
        {{S::Push{"text"}, S::JumpIfFalse{0}}, "expected true or false"},
        {{S::Push{1.0f}, S::Push{0.0f}, S::Call{"divide", 2}}, "division by zero"},
        {{S::Push{1.0f}, S::Push{"a"}, S::Call{"less", 2}}, "expected a number"},
    };
    for (const auto& [steps, message] : cases) {
        NarrelDay day;
        day.Programs.emplace_back().Nodes.push_back(std::make_shared<NarrelNode>(NarrelNode{"a", {}, steps}));
        EXPECT_THAT(Play(day).Run(), ElementsAre("start a", HasSubstr(message)));
    }
}

TEST(Narrel, SmartVariablesThatNeedThemselvesAreEmpty) {
    NarrelDay day;
    auto& program = day.Programs.emplace_back();
    // $a asks for $b, which asks for $a. The ring yields no value, so {0} is filled with nothing.
    program.SmartVariables = {{"$a", {NarrelStep::PushVariable{"$b"}}}, {"$b", {NarrelStep::PushVariable{"$a"}}}};
    program.Nodes.push_back(
        std::make_shared<NarrelNode>(NarrelNode{"a", {}, {NarrelStep::PushVariable{"$a"}, NarrelStep::RunLine{"line:a", 1}}}));
    day.Texts["line:a"] = "<{0}>";
    EXPECT_THAT(Play(day).Run(), ElementsAre("start a", "<>", "end a", "done"));
}

TEST(Narrel, DeletedStepsRepairJumps) {
    using S = NarrelStep;
    // Steps 1 and 4 go. The jump to 4 aimed at a deleted Store and now leads to the step after it,
    // Pop, which has moved from 5 to 3. The jump to 6 meant the end, one past the last step, and
    // becomes 4.
    NarrelNode node{"a", {}, {S::Push{true}, S::Store{"$x"}, S::JumpIfFalse{4}, S::Jump{6}, S::Store{"$x"}, S::Pop{}}};
    DeleteSteps(node, [](const auto& step) { return std::holds_alternative<S::Store>(step); });
    ASSERT_EQ(node.Steps.size(), 4u);
    EXPECT_EQ(std::get<S::JumpIfFalse>(node.Steps[1]).Destination, 3);
    EXPECT_EQ(std::get<S::Jump>(node.Steps[2]).Destination, 4);
}

TEST(Narrel, TheFirstOwnerKeepsANameWhenMerging) {
    const auto first = Compile("$x = 1\n[a]\n\nfirst"), second = Compile("$x = 2\n$y = 3\n[a]\n\nsecond\n[b]\n\nb");
    std::vector<std::string> reports;
    const auto merged =
        MergePrograms({&first.Programs[0], &second.Programs[0]}, [&](const auto& text) { reports.push_back(text); });
    EXPECT_EQ(merged.FindNode("a"), first.Programs[0].FindNode("a"));
    EXPECT_EQ(merged.FindNode("b"), second.Programs[0].FindNode("b"));
    EXPECT_EQ(*merged.FindInitialValue("$x"), NarrelValue(1.0f));
    EXPECT_THAT(reports, ElementsAre("Duplicate node 'a' found across Narrel projects",
                                     "Duplicate initial variable value '$x' found across Narrel projects"));
}

// Whatever the bytes are, they are refused or a program that can be run; the sanitizers watch over the rest.
TEST(Narrel, AnyBytesAreSafe) {
    const auto good = Encode(
        Compile("$x = \"ñ\"\n$y = $x == \"a\"\n[a]\ntags: b\n\nhi {$x}\n> a <<if $y>>\n    <<accept_quest q>>").Programs[0]);
    EXPECT_EQ(Encode(Decode(good)), good);
    std::mt19937 random(7);
    int refused = 0;
    for (int i = 0; i < 20000; ++i) {
        auto bytes = good;
        // One to four bytes are changed, and the first five are left alone; every third input is
        // then cut short, sometimes to nothing.
        for (unsigned changes = 1 + random() % 4; changes > 0; --changes)
            bytes[5 + random() % (bytes.size() - 5)] = static_cast<char>(random());
        if (i % 3 == 0) bytes.resize(random() % bytes.size());
        try {
            NarrelDay day;
            day.Programs.push_back(Decode(bytes));
            if (!day.Programs[0].Nodes.empty()) Play(day).Run({1, 0});
        } catch (const NarrelFormatError&) { ++refused; }
    }
    // Only 6667 inputs are cut, so changed bytes alone must lead to refusals as well.
    EXPECT_GT(refused, 10000);
}

TEST(Narrel, MistakesInScriptsAreAllReportedWithTheirPlace) {
    NarrelCompiler compiler(Vocabulary());
    // $n is declared in the second file and still gives the first file's set its type, so
    // declarations count whatever the order of Add. The doubled node is reported ahead of
    // everything, the other problems by file and line.
    compiler.Add("one", "one.narrel", R"([a]
conditions: $quest_state__q1 == 1 && $typo == 2

<<go nowhere>>
hello #line:same
<<accept_quest>>
<<dance>>
<<set $n = "text">>
{$n + )");
    compiler.Add("two", "two.narrel", "$n = 1\n[a]\n\nhello #line:same\n<<if 5>>\n    hi\nlast {1 == \"a\"}");
    compiler.Add("three", "three.narrel",
                 "$many = $n > 3\n[c]\nconditions: $many == true\nconditions: $n == 1 && ($n)\nconditions: $n == \"a\"\n\n<<set "
                 "$n = 2>\n>hi\n~ hi = hola\n[d");
    EXPECT_THAT(compiler.Compile().Problems,
                ElementsAre("two.narrel:2: node 'a' comes twice", "one.narrel:2: unknown variable '$typo'",
                            "one.narrel:4: there is no node 'nowhere'",
                            "one.narrel:6: 'accept_quest' takes these arguments: questKey; got 0",
                            "one.narrel:7: unknown command 'dance'", "one.narrel:8: '$n' holds a number, got a text",
                            "one.narrel:9: expected '}' after the expression", "two.narrel:4: line id 'line:same' comes twice",
                            "two.narrel:5: a condition is true or false, got a number",
                            "two.narrel:7: '==' compares a number with a text",
                            "three.narrel:3: '$many' is computed, and conditions know only what is stored",
                            "three.narrel:4: expected one comparison like '$name == true', got '$n'",
                            "three.narrel:5: expected texts in conditions to stand without quotes",
                            "three.narrel:7: expected '>>' at the end of the line", "three.narrel:8: expected a space after '>'",
                            "three.narrel:9: expected a translation to be indented right below its line",
                            "three.narrel:10: expected '[node]' at the very beginning of the line"));
}

TEST(Narrel, BranchesNeedIndentedLines) {
    EXPECT_THAT(Compile("[a]\n\n<<if true>>\nhi\n<<if true>>\n    hi\n<<else if 1>>\n    ho\n<<else>>\nho").Problems,
                ElementsAre("test.narrel:3: expected lines indented below '<<if true>>'",
                            "test.narrel:7: a condition is true or false, got a number",
                            "test.narrel:9: expected lines indented below '<<else>>'"));
}

TEST(Narrel, ConditionsThatCouldNeverHoldAreRefused) {
    const auto problemsOf = [](const std::string& conditions) {
        return Compile("$n = 1\n$on = true\n$word = \"a\"\n[a]\nconditions: " + conditions + "\n\nhi").Problems;
    };
    for (const auto* good :
         {"$n>=-1.5", "(($n < 2 || $on == True) && ($word != two words))", "$word !=", "$n == $quest_state__q"})
        EXPECT_THAT(problemsOf(good), IsEmpty()) << good;
    // Each must give exactly one problem: a variable without a comparison, = or === for ==, a
    // single &, open or surplus brackets, a value of the wrong type, or an order asked of texts.
    for (const auto* bad :
         {"$on", "!$on == true", "$n = 1", "$n === 1", "$n == 1 & $on == true", "$n == 1 and $on == true", "($n == 1", "$n == 1)",
          "$n == 1 &&", "($n == 1) ($n == 2)", "$n == one", "$on == 1", "$word < b", "$n == $typo", "n == 1", ""})
        EXPECT_THAT(problemsOf(bad), ElementsAre(testing::StartsWith("test.narrel:5: "))) << bad;
}

TEST(Narrel, HintsCoverEveryWord) {
    NarrelGlossary glossary;
    // The longest entry wins: peut-être over peut, 好きです over 好き. Entries with nothing after the
    // equals sign cover a word without giving a hint, so names and particles are not reported as
    // missing.
    for (const auto* entry : {"hola = hello", "a = to", "¡Buenos días! = good morning", "días = days",
                              "Bramwell =", "peut-être = maybe", "peut = can", "l' = the", "eau = water", "aujourd'hui = today",
                              "私 [watashi] = I", "は =", "猫 = cat", "が =", "好き = liking", "好きです [suki desu] = like"})
        glossary.Add(entry);
    // The number tells which occurrence of the token is meant, counted as plain letters: the a in
    // Hola is the first, so the word a is the second. Speaker and markup do not count, nor does
    // the a in color=a. A translation below the line, hi, goes before the glossary's hello. A
    // comma parts words, so "buenos, días" does not match good morning.
    const std::pair<std::string, std::string> cases[] = {
        {"Mirra: ¡Hola a Bramwell! Buenos  días.\n    ~ hola = hi", "Hola/1/hi; a/2/to; Buenos  días/1/good morning; "},
        {"Peut-être l’eau, aujourd’hui", "Peut-être/1/maybe; l'/1/the; eau/1/water; aujourd'hui/1/today; "},
        {"<color=a>buenos</color> <b>días</b> a {1 + 1}, 'hola'", "buenos días/1/good morning; a/2/to; hola/1/hello; "},
        {"私は猫が好きです。", "私/1/Iwatashi; 猫/1/cat; 好きです/1/likesuki desu; "},
        {"English text #from_language", ""},
        {"buenos, días", "días/1/days; test.narrel:3: expected a translation of: buenos"},
    };
    for (const auto& [line, expected] : cases) {
        NarrelCompiler compiler(Vocabulary());
        compiler.Add("test", "test.narrel", "[n]\n\n" + line, {&glossary});
        auto day = compiler.Compile();
        std::string found;
        for (const auto& hint : day.Hints["line:n_1"])
            found += hint.Token + "/" + std::to_string(hint.Occurrence) + "/" + hint.Translation + hint.Romanization + "; ";
        for (const auto& problem : day.Problems) found += problem;
        EXPECT_EQ(found, expected);
    }
}

TEST(Narrel, ATextCannotGrowWithoutEnd) {
    const NarrelFunctions functions;
    NarrelValue text = std::string("ab");
    const auto keepDoubling = [&] {
        // Twenty doublings of two characters would reach 2,097,152, so the refusal has to come
        // before that.
        for (int i = 0; i < 20; ++i) text = functions.Call("add", {text, text});
    };
    EXPECT_THROW(keepDoubling(), std::runtime_error);
}

TEST(NarrelText, CommandsSplitIntoWordsAndBack) {
    // A closing quote ends a word even without a space, so a"b"c is ab and c. An open quote runs
    // to the end, and \n stays two characters. The last case joins e and a combining accent into
    // one é.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {" a  b ", {"a", "b"}},
        {R"(give "key|color=light blue")", {"give", "key|color=light blue"}},
        {R"(a "")", {"a", ""}},
        {R"(a"b"c)", {"ab", "c"}},
        {R"("a \"b\" \\ \n")", {R"(a "b" \ \n)"}},
        {R"(a "open end)", {"a", "open end"}},
        {" \t", {}},
        {"cafe\u0301", {"caf\u00e9"}},
    };
    for (const auto& [text, words] : cases) {
        EXPECT_EQ(SplitCommand(text), words) << text;
        // The words must survive, not the spelling: spaces and quotes may differ after joining.
        EXPECT_EQ(SplitCommand(JoinCommand(words)), words) << text;
    }
}

TEST(NarrelText, OneWordBeforeAColonIsASpeaker) {
    EXPECT_EQ(SplitSpeaker("Bramwell :  hola: sí").Speaker, "Bramwell");
    EXPECT_EQ(SplitSpeaker("Bramwell :  hola: sí").Body, "hola: sí");
    for (const auto* text : {"Two words: no", "3: no", ": no", "no", "¿Qué?: no", ""}) {
        EXPECT_FALSE(SplitSpeaker(text).Speaker) << text;
        EXPECT_EQ(SplitSpeaker(text).Body, text);
    }
}

TEST(NarrelText, TextsThatCannotBeFilledStayAsTheyAre) {
    // One bad brace or unknown number leaves the whole text as it is, the {0} in front of it
    // included.
    const std::pair<const char*, const char*> cases[] = {
        {"{1}{0} {{0}}", "ba {0}"}, {"{2}", "{2}"}, {"{0} {", "{0} {"}, {"{0} }", "{0} }"}, {"{x}", "{x}"}};
    for (const auto& [text, filled] : cases) EXPECT_EQ(FillPlaceholders(text, {"a", "b"}), filled);
}

}  // namespace
