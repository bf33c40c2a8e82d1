// JSON trees from text and back.
//
// The parser is our own because Boost.JSON 1.81 falls short in two ways. It refuses a whole document for one unpaired surrogate,
// which hosts send when they cut a text at a UTF-16 unit. And it doesn't round numbers correctly: about one double in ten comes
// back as another than the one that was printed.
#include "Records/Json.h"

#include <charconv>
#include <cmath>
#include <iterator>
#include <utility>

#include <fmt/format.h>

namespace {

constexpr int maxDepth = 256;  // deeper documents would exhaust the stack

// A recursive descent over the text with _at as its one cursor. The reader for each kind starts on
// its first character and stops just behind its last; Value skips the space in front. Failing
// throws from any depth, so no half-built tree gets out. An instance is meant for one document.
class JsonParser {
public:
    explicit JsonParser(std::string_view text) : _begin(text.data()), _at(_begin), _end(_begin + text.size()) {}

    Json Document() {
        // Skips a UTF-8 byte order mark, which would otherwise be taken for a bad value.
        if (std::string_view(_at, _end).starts_with("\xEF\xBB\xBF")) _at += 3;
        Json value = Value(0);
        SkipSpace();
        // Only space may follow the value, so "{} x" fails.
        if (_at != _end) Fail("the end");
        return value;
    }

private:
    Json Value(int depth) {
        // The outermost value has depth 0. So 257 lists inside each other pass if the innermost is
        // empty, and fail once it has an item.
        if (depth > maxDepth) Fail("less nesting");
        SkipSpace();
        switch (Peek()) {
            case '{':
                return ObjectValue(depth);
            case '[':
                return ListValue(depth);
            case '"':
                return Text();
            case 't':
                return Word("true", true);
            case 'f':
                return Word("false", false);
            case 'n':
                return Word("null", nullptr);
            default:
                // Anything else lands here too; without a digit it fails in SkipDigits with "a
                // value".
                return Number();
        }
    }

    // Finished values wait on a common stack, so that each list is allocated once, in its size.
    Json ListValue(int depth) {
        ++_at;
        // An index, not an iterator, because inner lists may make the stack grow and move. In
        // [7,[1,2]] the inner list starts at 1, takes 1 and 2 off again, and is then pushed behind
        // the 7.
        const std::size_t first = _items.size();
        SkipSpace();
        if (Peek() != ']') {
            do _items.push_back(Value(depth + 1));
            while (Another(']'));
        }
        ++_at;
        return Take(_items, first);
    }

    Json ObjectValue(int depth) {
        ++_at;
        const std::size_t first = _members.size();
        SkipSpace();
        if (Peek() != '}') {
            do {
                SkipSpace();
                if (Peek() != '"') Fail("a member's name");
                std::string name = Text();
                SkipSpace();
                if (Peek() != ':') Fail("a colon");
                ++_at;
                // The value is finished before the member is pushed: an object inside it uses the
                // same stack and must leave it as it was. Duplicate names are all kept.
                Json value = Value(depth + 1);
                _members.push_back({std::move(name), std::move(value)});
            } while (Another('}'));
        }
        ++_at;
        return Take(_members, first);
    }

    // Moves the entries from first up to the top into a vector of exactly that size and cuts the
    // stack back to first. The stack keeps its capacity for the next list or object.
    template <class T>
    static std::vector<T> Take(std::vector<T>& stack, std::size_t first) {
        const auto begin = stack.begin() + std::ptrdiff_t(first);
        std::vector<T> taken(std::make_move_iterator(begin), std::make_move_iterator(stack.end()));
        stack.erase(begin, stack.end());
        return taken;
    }

    // After a comma it returns true with the comma read; at the end character it returns false and
    // leaves that to the caller. Both callers then insist on an entry, so "[1,]" fails.
    bool Another(char end) {
        SkipSpace();
        if (Peek() == end) return false;
        if (Peek() != ',') Fail(end == ']' ? "a comma or the end of the list" : "a comma or the end of the object");
        ++_at;
        return true;
    }

    std::string Text() {
        ++_at;
        std::string text;
        for (;;) {
            // Runs without escapes are checked first and then appended in one piece.
            const char* plain = _at;
            // The casts matter where char is signed: bytes from 0x80 up would be negative and pass
            // for control characters.
            while (_at != _end && *_at != '"' && *_at != '\\' && (unsigned char)*_at >= 0x20) {
                if ((unsigned char)*_at < 0x80)
                    ++_at;
                else
                    SkipCharacter();
            }
            text.append(plain, _at);
            if (_at == _end) Fail("the end of a text");
            if (*_at == '"') break;
            if (*_at != '\\') Fail("an escaped control character");
            ++_at;
            Escaped(text);
        }
        ++_at;
        return text;
    }

    void Escaped(std::string& text) {
        const char kind = Peek();
        ++_at;
        switch (kind) {
            case '"':
            case '\\':
            case '/':
                text += kind;
                return;
            case 'b':
                text += '\b';
                return;
            case 'f':
                text += '\f';
                return;
            case 'n':
                text += '\n';
                return;
            case 'r':
                text += '\r';
                return;
            case 't':
                text += '\t';
                return;
            case 'u':
                break;
            default:
                // Steps back so that the message points at the unknown letter.
                --_at;
                Fail("a known escape");
        }
        unsigned code = FourDigits();
        if (code >= 0xD800 && code < 0xDC00 && std::string_view(_at, _end).starts_with("\\u")) {
            const char* second = _at;
            _at += 2;
            const unsigned low = FourDigits();
            if (low >= 0xDC00 && low < 0xE000)
                code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
            else
                _at = second;
        }
        if (code >= 0xD800 && code < 0xE000) code = 0xFFFD;  // half a character: texts cut at a UTF-16 unit have them
        // Packs the code into UTF-8, six bits to each following byte: E9 becomes C3 A9.
        if (code < 0x80)
            text += char(code);
        else if (code < 0x800)
            text += {char(0xC0 | code >> 6), char(0x80 | (code & 63))};
        else if (code < 0x10000)
            text += {char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 63)), char(0x80 | (code & 63))};
        else
            text += {char(0xF0 | code >> 18), char(0x80 | (code >> 12 & 63)), char(0x80 | (code >> 6 & 63)),
                     char(0x80 | (code & 63))};
    }

    unsigned FourDigits() {
        unsigned code = 0;
        // from_chars takes neither a sign nor "0x" here and stops at the first character that
        // isn't a digit, so "12G4" fails on the pointer.
        if (_end - _at < 4 || std::from_chars(_at, _at + 4, code, 16).ptr != _at + 4) Fail("four hexadecimal digits");
        _at += 4;
        return code;
    }

    // One character of more than one byte; shortest forms only, no surrogates.
    void SkipCharacter() {
        // Bytes behind the end read as 0, which no following byte may be, so a character cut off
        // by the end fails without reading past it.
        const auto byte = [&](int i) { return _end - _at > i ? (unsigned char)_at[i] : 0u; };
        const unsigned first = byte(0), second = byte(1);
        const int length = first >= 0xC2 && first < 0xE0   ? 2
                           : first >= 0xE0 && first < 0xF0 ? 3
                           : first >= 0xF0 && first < 0xF5 ? 4
                                                           : 0;
        // The second byte's range depends on the first. Below A0 after E0, or below 90 after F0, a
        // shorter form would do; above 9F after ED lie the surrogates; above 8F after F4 the code
        // would pass 0x10FFFF. For the same reason two-byte forms begin at C2.
        const unsigned low = first == 0xE0   ? 0xA0
                             : first == 0xF0 ? 0x90
                                             : 0x80,
                       high = first == 0xED   ? 0x9F
                              : first == 0xF4 ? 0x8F
                                              : 0xBF;
        bool valid = length > 0 && second >= low && second <= high;
        for (int i = 2; i < length; ++i) valid = valid && (byte(i) & 0xC0) == 0x80;
        if (!valid) Fail("UTF-8");
        _at += length;
    }

    Json Number() {
        const char* begin = _at;
        bool whole = true;
        if (Peek() == '-') ++_at;
        const char* digits = _at;
        SkipDigits();
        // Looks at the digits behind the sign, so "-01" fails like "01". "0.5" passes because only
        // one digit stands before the point. SkipDigits has made sure there is one.
        if (*digits == '0' && _at - digits > 1) Fail("no leading zero");
        if (Peek() == '.') ++_at, whole = false, SkipDigits();
        if (Peek() == 'e' || Peek() == 'E') {
            ++_at, whole = false;
            if (Peek() == '+' || Peek() == '-') ++_at;
            SkipDigits();
        }
        // A whole number that doesn't fit goes on as a double: 9223372036854775807 stays an
        // integer, and one more becomes a Number. Any point or exponent makes it a Number, even
        // "1.0".
        if (std::int64_t integer = 0; whole && std::from_chars(begin, _at, integer).ec == std::errc()) return integer;
        double number = 0;
        // Reached by numbers such as 1e999, which no double holds.
        if (std::from_chars(begin, _at, number).ec != std::errc()) Fail("a number that fits 64 bits");
        return number;
    }

    void SkipDigits() {
        const char* first = _at;
        while (_at != _end && *_at >= '0' && *_at <= '9') ++_at;
        // Each part needs a digit, so "-", "1." and "1e" fail here.
        if (_at == first) Fail("a value");
    }

    Json Word(std::string_view word, Json value) {
        // Checks only the word's own letters. In "truex" the x is left over and refused by
        // whatever reads on.
        if (!std::string_view(_at, _end).starts_with(word)) Fail("a value");
        _at += word.size();
        return value;
    }

    void SkipSpace() {
        while (_at != _end && (*_at == ' ' || *_at == '\n' || *_at == '\r' || *_at == '\t')) ++_at;
    }
    // The end looks like '\0', which begins no value and matches no sign, so the callers need no
    // test of their own.
    char Peek() const { return _at == _end ? '\0' : *_at; }

    // Lines are counted only now, from the start up to _at, so parsing itself pays nothing for
    // them. The column counts bytes from 1.
    [[noreturn]] void Fail(std::string_view expected) const {
        int line = 1;
        const char* start = _begin;
        for (const char* c = _begin; c != _at; ++c)
            if (*c == '\n') ++line, start = c + 1;
        throw JsonError(fmt::format("line {}, column {}: expected {}", line, _at - start + 1, expected));
    }

    const char* _begin;
    const char* _at;
    const char* _end;
    Json::List _items;
    Json::Object _members;
};

void PrintText(std::string& out, std::string_view text) {
    out += '"';
    for (const char c : text) {
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default:
                if ((unsigned char)c < 0x20)
                    fmt::format_to(std::back_inserter(out), "\\u{:04x}", int(c));
                else
                    out += c;
        }
    }
    out += '"';
}

void PrintNumber(std::string& out, double value) {
    if (!std::isfinite(value)) {
        out += "null";  // JSON has no word for it
        return;
    }
    char digits[32];
    // to_chars gives the shortest text that reads back as the same double.
    const std::string_view text(digits, std::to_chars(digits, std::end(digits), value).ptr);
    out += text;
    // So 3 becomes "3.0" and is parsed as a Number again, not an Integer; "1e+30" needs nothing
    // added.
    if (text.find_first_of(".e") == text.npos) out += ".0";  // stays a fraction for whoever reads it
}

// Appends the tree to Out, going down through Entries and Entry and back into Value. An absent
// value inside a list or object comes out as null, so that difference is lost in print.
class JsonPrinter {
public:
    explicit JsonPrinter(bool indented) : _indented(indented) {}

    void Value(const Json& json) {
        switch (json.GetKind()) {
            case Json::Kind::Absent:
            case Json::Kind::Null:
                Out += "null";
                break;
            case Json::Kind::Bool:
                Out += json.Bool() ? "true" : "false";
                break;
            case Json::Kind::Integer:
                fmt::format_to(std::back_inserter(Out), "{}", json.Integer());
                break;
            case Json::Kind::Number:
                PrintNumber(Out, json.Number());
                break;
            case Json::Kind::Text:
                PrintText(Out, json.Text());
                break;
            case Json::Kind::List:
                Entries('[', json.Items(), ']');
                break;
            case Json::Kind::Object:
                Entries('{', json.Members(), '}');
                break;
        }
    }

    std::string Out;

private:
    template <class T>
    void Entries(char open, const std::vector<T>& entries, char close) {
        Out += open;
        ++_depth;
        for (const char* comma = ""; const T& entry : entries) {
            // The first entry gets the empty string, each later one the comma.
            Out += std::exchange(comma, ",");
            NewLine();
            Entry(entry);
        }
        // The depth drops before the last line break so that the closing bracket lines up with the
        // line that opened it. Empty ones stay on one line as [] or {}.
        --_depth;
        if (!entries.empty()) NewLine();
        Out += close;
    }
    void Entry(const Json& item) { Value(item); }
    void Entry(const JsonMember& member) {
        PrintText(Out, member.Name);
        Out += _indented ? ": " : ":";
        Value(member.Value);
    }
    void NewLine() {
        if (_indented) Out.append("\n").append(std::size_t(_depth) * 2, ' ');
    }

    const bool _indented;
    int _depth = 0;
};

}  // namespace

Json Json::Parse(std::string_view text) { return JsonParser(text).Document(); }

std::string Json::Print(bool indented) const {
    JsonPrinter printer(indented);
    printer.Value(*this);
    // Out is a member of a local and would be copied without the move.
    return std::move(printer.Out);
}
