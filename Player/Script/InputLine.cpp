/*
 * Reads one line of a script and rejects combinations that couldn't be played. Parse fills the
 * record first, then checks that it has one action, that a drag has its end, and that a timed line
 * needn't wait. The player relies on these checks and reads To without testing it.
 */
#include "Script/InputLine.h"

#include "Maths/MathsForms.h"
#include "Records/Record.h"

void JsonForm<InputTarget>::Read(const Json& json, InputTarget& target, const JsonPlace& place) {
    // Text names a thing, and anything else is read as a place. Place alone tells the two apart
    // later, so it stays empty for a word.
    if (json.IsText())
        target.Word = json.Text();
    else
        JsonForm<Vector2>::Read(json, target.Place.emplace(), place);
}

Json JsonForm<InputTarget>::Write(const InputTarget& target, Dialect dialect) {
    return target.Place ? ToJson(*target.Place, dialect) : Json(target.Word);
}

namespace {

template <class... Member>
int CountGiven(const Member&... members) {
    // Adds 1 for each member that has a value: a line with both a tap and a wait gives 2 and is
    // refused, as is one that gives 0.
    return (int(members.has_value()) + ...);
}

// A line with a time is played between two frames, also in the middle of another line.
bool TakesTime(const InputLine& line) {
    // A named target has to be looked for over several frames, while a place is known at once. So
    // a tap at [0.5, 0.25] may have a time, but one on "buy-button" may not.
    for (const auto& target : {line.Tap, line.Down, line.Move, line.Up})
        if (target && !target->Place) return true;
    return CountGiven(line.Press, line.Drag, line.Choose, line.Say, line.Until, line.Gone, line.Wait) > 0;
}

}  // namespace

InputLine InputLine::Parse(std::string_view text) {
    auto line = ReadRecord<InputLine>(text, Dialect::Authored);
    if (CountGiven(line.Tap, line.Press, line.Drag, line.Down, line.Move, line.Up, line.Key, line.Choose, line.Say, line.Until,
                   line.Gone, line.Picture, line.Microphone, line.Wait, line.Host, line.Backend, line.Look) != 1)
        throw std::runtime_error(
            "expected exactly one of tap, press, drag, down, move, up, key, choose, say, until, gone, wait, picture, look, host, "
            "backend and microphone");
    // "to" isn't counted as an action above, so a line with a tap and a "to" is caught here.
    if (line.Drag.has_value() != line.To.has_value()) throw std::runtime_error(R"("drag" and "to" go together)");
    if (line.At && TakesTime(line)) throw std::runtime_error(R"(a line that waits or names a thing can't have "at")");
    return line;
}
