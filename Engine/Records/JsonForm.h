// The part of reading and writing records that is the same for all of them.
#pragma once
#include "Records/Json.h"
#include "Records/Members.h"

#include <span>

class EnumTable;

enum class Dialect {
    Plain,     // names in exact case; enums are written as numbers
    Bridge,    // the host's: names in any case; enums are written by name
    Backend,   // as Bridge, and map keys are written in camelCase
    Authored,  // files under Assets/: as Bridge, but a member that the record doesn't know is an error
};

// A type that isn't read field by field has its own form:
// template <> struct JsonForm<Color> {
//     static void Read(const Json& json, Color& value, const JsonPlace& place);
//     static Json Write(const Color& value, Dialect dialect);
// };
template <class T>
struct JsonForm;

// Where in a document the reader is. Each lies on the stack of the call that reads the value around it.
class JsonPlace {
public:
    // What the forms of this reading need beside the text, such as the scene that references are looked up in.
    explicit JsonPlace(::Dialect dialect, void* context = nullptr) : Dialect(dialect), Context(context) {}
    JsonPlace(const JsonPlace& outer, std::string_view member)
        : Dialect(outer.Dialect), Context(outer.Context), _outer(&outer), _member(member) {}
    JsonPlace(const JsonPlace& outer, std::size_t index)
        : Dialect(outer.Dialect), Context(outer.Context), _outer(&outer), _index(index) {}
    JsonPlace(const JsonPlace&) = delete;

    // "user.courses[2].xp: expected a whole number, found a text"
    [[noreturn]] void Fail(std::string_view expected, const Json& found) const;
    std::string Path() const;

    const Json::List& ItemsOf(const Json& json) const;  // none for null, fails for other kinds
    const Json::Object& MembersOf(const Json& json) const;

    const ::Dialect Dialect;
    void* const Context;

private:
    const JsonPlace* _outer = nullptr;
    std::string_view _member;
    std::size_t _index = 0;
};

// Keeps the members that no other field of the record takes.
struct OtherMembers {
    Json::Object Members;
    bool operator==(const OtherMembers&) const = default;
};

class RecordForm {
public:
    struct Field {
        std::string_view Name;
        std::size_t Offset;
        void (*Read)(const Json& json, void* to, const JsonPlace& place);
        Json (*Write)(const void* from, Dialect dialect);
        bool TakesOthers = false;
        bool OmitAbsent = false;
        std::string Wire = {}, Older = {};
    };
    std::span<const Wire> Wires;

    void Add(Field field);
    void Read(const Json& json, void* record, const JsonPlace& place) const;
    Json Write(const void* record, Dialect dialect) const;

private:
    const Field* Find(std::string_view name, std::size_t& next, bool anyCase) const;
    std::vector<Field> _fields;
    const Field* Others() const;
    [[noreturn]] void Refuse(const JsonMember& unknown, const JsonPlace& place) const;
};

void ReadScalar(const Json& json, bool& value, const JsonPlace& place);
void ReadScalar(const Json& json, std::int64_t& value, const JsonPlace& place);
void ReadScalar(const Json& json, double& value, const JsonPlace& place);
void ReadScalar(const Json& json, std::string& value, const JsonPlace& place);
std::int64_t ReadEnum(const Json& json, const EnumTable& table, const JsonPlace& place);
std::int64_t ReadWholeKey(std::string_view name, const JsonPlace& place);
Json WriteEnum(std::int64_t value, const EnumTable& table, Dialect dialect);
std::string EnumText(std::int64_t value, const EnumTable& table);
std::string WriteTextKey(std::string_view key, Dialect dialect);
Json WithType(Json json, std::string_view type);
