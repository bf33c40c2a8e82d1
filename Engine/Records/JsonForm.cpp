/*
 * Moves records to and from JSON trees without knowing their types. A RecordForm lists fields by
 * byte offset, each with functions that read and write it. Read goes through the members of the
 * JSON, finds the field for each and calls its reader one JsonPlace deeper, so a field without a
 * member keeps the value it had. Write goes through the fields instead. Wires must be set before
 * Add is called, since Add settles the names there.
 */
#include "Records/JsonForm.h"

#include "Logging/Log.h"
#include "Logging/WarnOnce.h"
#include "Records/EnumNames.h"
#include "Records/TextCase.h"

#include <algorithm>
#include <charconv>

#include <fmt/format.h>

static std::string_view Describe(const Json& json) {
    // Indexed by Json::Kind, so the order must be that of the enum.
    constexpr std::string_view names[] = {"nothing",  "null",   "a bool", "a whole number",
                                          "a number", "a text", "a list", "an object"};
    return names[std::size_t(json.GetKind())];
}

std::string JsonPlace::Path() const {
    // The outermost place has no name. The others put their part behind the path of the place
    // around them, which costs nothing until a message needs it.
    if (!_outer) return {};
    std::string path = _outer->Path();
    // A place made from an index leaves _member without data. Testing the pointer rather than the
    // length lets a member whose name is an empty string still count as a member.
    if (_member.data()) {
        if (!path.empty()) path += '.';
        path += _member;
    } else {
        path += fmt::format("[{}]", _index);
    }
    return path;
}

void JsonPlace::Fail(std::string_view expected, const Json& found) const {
    const std::string path = Path();
    throw JsonError(fmt::format("{}expected {}, found {}", path.empty() ? "" : path + ": ", expected, Describe(found)));
}

const Json::List& JsonPlace::ItemsOf(const Json& json) const {
    // Null and absent pass and give an empty list.
    if (json.HasValue() && !json.IsList()) Fail("a list", json);
    return json.Items();
}

const Json::Object& JsonPlace::MembersOf(const Json& json) const {
    if (json.HasValue() && !json.IsObject()) Fail("an object", json);
    return json.Members();
}

void ReadScalar(const Json& json, bool& value, const JsonPlace& place) {
    if (json.GetKind() != Json::Kind::Bool) place.Fail("a bool", json);
    value = json.Bool();
}

void ReadScalar(const Json& json, std::int64_t& value, const JsonPlace& place) {
    value = json.Integer();
    // Asks twice with different fallbacks: 2.5 gives 0 and then 1, so it fails, while 4.0 gives 4
    // both times and is accepted.
    if (json.GetKind() != Json::Kind::Integer && value != json.Integer(1)) place.Fail("a whole number", json);
}

void ReadScalar(const Json& json, double& value, const JsonPlace& place) {
    if (json.GetKind() != Json::Kind::Number && json.GetKind() != Json::Kind::Integer) place.Fail("a number", json);
    value = json.Number();
}

void ReadScalar(const Json& json, std::string& value, const JsonPlace& place) {
    // Null and absent read as an empty text, whereas the overloads for bools and numbers refuse
    // them.
    if (json.HasValue() && !json.IsText()) place.Fail("a text", json);
    value = json.Text();
}

// A text must be in the table, but a number is taken as it is, even one without a name. It has to
// be of the Integer kind, so 2.0 is refused although ReadScalar would take it.
std::int64_t ReadEnum(const Json& json, const EnumTable& table, const JsonPlace& place) {
    if (json.IsText()) {
        if (const auto* entry = table.Find(json.Text(), place.Dialect != Dialect::Plain)) return entry->Value;
        place.Fail("a known name", json);
    }
    std::int64_t value = 0;
    if (json.GetKind() != Json::Kind::Integer) place.Fail("a name or its number", json);
    ReadScalar(json, value, place);
    return value;
}

std::int64_t ReadWholeKey(std::string_view name, const JsonPlace& place) {
    std::int64_t key = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), key);
    // The whole name must be used up: "12a" stops at the letter and fails. Wrapping the name in a
    // Json makes the message say "found a text".
    if (error != std::errc() || end != name.data() + name.size()) place.Fail("a whole number as its name", Json(name));
    return key;
}

std::string EnumText(std::int64_t value, const EnumTable& table) {
    const auto* entry = table.Find(value);
    // Gives the name in any dialect, and the digits for a value without one.
    return entry ? entry->Wire : std::to_string(value);
}

Json WriteEnum(std::int64_t value, const EnumTable& table, Dialect dialect) {
    // Without an entry the number is written, be it for Plain or for a value that has no name.
    // ReadEnum takes both forms back.
    const auto* entry = dialect == Dialect::Plain ? nullptr : table.Find(value);
    return entry ? Json(entry->Wire) : Json(value);
}

std::string WriteTextKey(std::string_view key, Dialect dialect) {
    return dialect == Dialect::Backend ? CamelCase(key) : std::string(key);
}

Json WithType(Json json, std::string_view type) {
    // The type goes in front of the other members. An empty type leaves the value as it was.
    if (type.empty()) return json;
    Json::Object members{{"type", type}};
    for (const auto& member : json.Members()) members.push_back(member);
    return members;
}

void RecordForm::Add(Field field) {
    // starts_with gives 0 or 1, so exactly one leading underscore is cut: "_name" goes on as
    // "name".
    field.Wire = CamelCase(field.Name.substr(field.Name.starts_with('_')));  // private fields have plain names too
    // A field may have several entries. One for an older name only adds a name to read by and must
    // not touch Wire or OmitAbsent; an entry with an empty name sets the option and keeps the
    // derived name.
    for (const Wire& wire : Wires) {
        if (wire.Field != field.Name) continue;
        if (wire.Option == OlderName) {
            field.Older = wire.Name;
            continue;
        }
        if (!wire.Name.empty()) field.Wire = wire.Name;
        field.OmitAbsent = wire.Option == OmitAbsent;
    }
    _fields.push_back(std::move(field));
}

// Members mostly come in the order of the fields, so the search starts behind the last one found.
const RecordForm::Field* RecordForm::Find(std::string_view name, std::size_t& next, bool anyCase) const {
    // Tries each field once, wrapping at the end. With fields a, b, c and members a, c, the search
    // for c starts at b and leaves next at 3, which wraps to 0 on the following call. A miss comes
    // round to where it began.
    for (std::size_t i = 0; i < _fields.size(); ++i, ++next) {
        if (next >= _fields.size()) next = 0;
        if (!_fields[next].TakesOthers && _fields[next].Wire == name) return &_fields[next++];
    }
    // Runs only after no exact name matched, so an exact name wins over an older one or one in
    // other case. It leaves next alone.
    const auto found = std::ranges::find_if(_fields, [&](const Field& field) {
        return !field.TakesOthers && (field.Older == name || (anyCase && EqualAnyCase(field.Wire, name)));
    });
    return found == _fields.end() ? nullptr : &*found;
}

const RecordForm::Field* RecordForm::Others() const {
    const auto found = std::ranges::find(_fields, true, &Field::TakesOthers);
    return found == _fields.end() ? nullptr : &*found;
}

void RecordForm::Read(const Json& json, void* record, const JsonPlace& place) const {
    const auto at = [&](const Field& field) { return static_cast<char*>(record) + field.Offset; };
    const Field* others = Others();
    std::size_t next = 0;
    for (const JsonMember& member : place.MembersOf(json)) {
        // The place carries the field's own name, so messages show that rather than the sender's
        // spelling. A name that comes twice is read twice into the same field. Unknown members go
        // to the OtherMembers field if there is one, which is why the cast needs TakesOthers to be
        // set on a field of just that type.
        if (const Field* field = Find(member.Name, next, place.Dialect != Dialect::Plain))
            field->Read(member.Value, at(*field), JsonPlace(place, field->Wire));
        else if (others)
            reinterpret_cast<OtherMembers*>(at(*others))->Members.push_back(member);
        else if (place.Dialect == Dialect::Authored && member.Name != "type")
            Refuse(member, place);
        else if (place.Dialect == Dialect::Bridge)  // it may be a misspelt one
            WarnOnce(Log::CommunicationBridge(),
                     "The host sent a member that isn't known: " + JsonPlace(place, member.Name).Path());
    }
}

void RecordForm::Refuse(const JsonMember& unknown, const JsonPlace& place) const {
    std::string known;
    // No field here takes others, since Read would have stored the member there instead, so each
    // name listed is one that can be used.
    for (const Field& field : _fields) known += (known.empty() ? "" : ", ") + field.Wire;
    throw JsonError(fmt::format("{}: unknown member; expected {}", JsonPlace(place, unknown.Name).Path(),
                                known.empty() ? "none" : "one of: " + known));
}

Json RecordForm::Write(const void* record, Dialect dialect) const {
    Json::Object members;
    members.reserve(_fields.size());
    for (const Field& field : _fields) {
        const char* at = static_cast<const char*>(record) + field.Offset;
        if (field.TakesOthers) continue;
        Json value = field.Write(at, dialect);
        // OmitAbsent leaves out absent values only; a null is still written.
        if (!field.OmitAbsent || !value.IsAbsent()) members.push_back({field.Wire, std::move(value)});
    }
    // The kept members go last, unchanged in any dialect.
    if (const Field* others = Others())
        for (const JsonMember& member :
             reinterpret_cast<const OtherMembers*>(static_cast<const char*>(record) + others->Offset)->Members)
            members.push_back(member);
    return members;
}
