/*
 * Turns a NarrelProgram into bytes and back. Writer and Reader walk the same structs through
 * Boost.PFR and choose by type, so each type needs a match on both sides, and moving a field or a
 * variant's alternative changes the format without a compile error. Reader refuses malformed bytes
 * as it goes; Decode then requires the end of the input and hands the program to Checker for rules
 * that the types can't express. Encode makes no such checks.
 */
#include "Narrel/NarrelProgram.h"
#include "Narrel/NarrelText.h"

#include <bit>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <unordered_set>

#include <boost/pfr.hpp>
#include <fmt/format.h>

// The structs of a program are their own schema: fields follow each other in order, lists and texts begin with their length,
// variants with the number of their kind.
namespace {

// Reader wants these five bytes unchanged. They must differ once the structs change, or older
// programs would be read into the wrong fields.
constexpr std::string_view Signature = "NARL\x01";

template <class T>
constexpr bool IsVariant = requires(T value) { value.valueless_by_exception(); };
template <class T>
constexpr bool IsShared = requires(T value) { typename T::element_type; };

class Writer {
public:
    std::string Bytes{Signature};

    // The order of the branches matters: std::string has begin() as well, so it must be caught
    // before the branch for containers.
    template <class T>
    void Write(const T& value) {
        if constexpr (std::same_as<T, std::string>) {
            WriteCount(value.size());
            Bytes += value;
        } else if constexpr (std::same_as<T, bool>) {
            Bytes += static_cast<char>(value);
        } else if constexpr (std::same_as<T, int>) {
            // The number must not be negative: -1 would become 4294967295, which ReadCount
            // refuses.
            WriteCount(static_cast<std::uint32_t>(value));
        } else if constexpr (std::same_as<T, float>) {
            const auto bits = std::bit_cast<std::uint32_t>(value);
            // Lowest byte first, whatever the platform: 1.0f, which is 0x3F800000, gives 00 00 80
            // 3F.
            for (int shift = 0; shift < 32; shift += 8) Bytes += static_cast<char>(bits >> shift);
        } else if constexpr (IsVariant<T>) {
            Bytes += static_cast<char>(value.index());
            std::visit([this](const auto& held) { this->Write(held); }, value);
        } else if constexpr (IsShared<T>) {
            // No marker for null is written, so the pointer must hold something; an object shared
            // twice is written twice.
            Write(*value);
        } else if constexpr (requires { value.begin(); }) {
            WriteCount(value.size());
            for (const auto& item : value) Write(item);
        } else if constexpr (!std::is_empty_v<T>) {
            boost::pfr::for_each_field(value, [this](const auto& field) { this->Write(field); });
        }
    }

private:
    // Seven bits a byte, the lowest first; the eighth says that more follow.
    void WriteCount(std::size_t count) {
        // 300 is 0x12C: its low seven bits, 0x2C, with the top bit set give 0xAC, and the
        // remaining 2 follows as 0x02.
        for (; count > 0x7F; count >>= 7) Bytes += static_cast<char>(count | 0x80);
        Bytes += static_cast<char>(count);
    }
};

class Reader {
public:
    explicit Reader(std::string_view bytes) : _bytes(bytes) {
        if (!bytes.starts_with(Signature)) Refuse("not a dialogue program of this version");
        _place = Signature.size();
    }

    void Read(std::string& text) {
        text = Take(ReadCount());
        for (std::size_t place = 0; place < text.size();)
            if (TakeCharacter(text, place) < 0) Refuse("a text is not UTF-8");
    }
    void Read(bool& flag) {
        const auto byte = ReadByte();
        if (byte > 1) Refuse("expected 0 or 1");
        flag = byte == 1;
    }
    void Read(int& number) { number = static_cast<int>(ReadCount()); }
    void Read(float& number) {
        std::uint32_t bits = 0;
        for (int shift = 0; shift < 32; shift += 8) bits |= static_cast<std::uint32_t>(ReadByte()) << shift;
        number = std::bit_cast<float>(bits);
        if (!std::isfinite(number)) Refuse("a number is not finite");
    }
    template <class... Kinds>
    void Read(std::variant<Kinds...>& value) {
        const auto kind = ReadByte();
        std::size_t index = 0;
        // The fold compares the byte with 0, 1, 2 and so on, and stops at the match after
        // emplacing and reading that alternative. The comma with true is needed because Read
        // returns nothing.
        const bool known = ((kind == index++ && (Read(value.template emplace<Kinds>()), true)) || ...);
        if (!known) Refuse(fmt::format("unknown kind {}", kind));
    }
    template <class T>
    void Read(std::shared_ptr<const T>& value) {
        auto made = std::make_shared<T>();
        Read(*made);
        value = std::move(made);
    }
    template <class T>
    void Read(std::vector<T>& items) {
        // Nothing is reserved from the count, which may be wrong: items are added as they are
        // read, so a count beyond the input ends in "cut off" once the bytes run out.
        for (auto count = ReadCount(); count > 0; --count) Read(items.emplace_back());
    }
    template <class T>
    void Read(T& record) {
        if constexpr (!std::is_empty_v<T>) boost::pfr::for_each_field(record, [this](auto& field) { this->Read(field); });
    }

    void ExpectEnd() const {
        if (_place != _bytes.size()) Refuse("bytes follow the end of the program");
    }

private:
    [[noreturn]] void Refuse(const std::string& why) const { throw NarrelFormatError(fmt::format("byte {}: {}", _place, why)); }

    std::string_view Take(std::size_t length) {
        // Compares with what is left, since _place + length could overflow; _place never passes
        // the end.
        if (length > _bytes.size() - _place) Refuse("the program is cut off");
        return _bytes.substr(std::exchange(_place, _place + length), length);
    }
    std::uint8_t ReadByte() { return static_cast<std::uint8_t>(Take(1).front()); }
    std::uint32_t ReadCount() {
        std::uint32_t count = 0;
        for (int shift = 0; shift < 35; shift += 7) {
            const auto byte = ReadByte();
            // Four bytes hold 28 bits, so the fifth may add three: the largest count is
            // 2147483647, which fits an int. A fifth byte that announces a sixth is refused here
            // too.
            if (shift == 28 && byte > 0x07) break;
            count |= static_cast<std::uint32_t>(byte & 0x7F) << shift;
            if (byte < 0x80) return count;
        }
        Refuse("a count is too large");
    }

    std::string_view _bytes;
    std::size_t _place = 0;
};

// What the fields alone don't rule out. Nodes that a step goes to may lie in another program of the day.
class Checker {
public:
    // Needs a new Checker for each program: _variables keeps views of its names, plain and smart
    // ones together, so the program must stay unchanged meanwhile.
    void Check(const NarrelProgram& program) {
        for (const auto& variable : program.Variables) {
            CheckVariable(variable.Name);
            if (variable.InitialValue.index() == 0) Refuse("variable '" + variable.Name + "' has no initial value");
        }
        for (const auto& variable : program.SmartVariables) {
            CheckVariable(variable.Name);
            _where = "variable '" + variable.Name + "'";
            for (const auto& step : variable.Steps) {
                CheckStep(step, 0);
                // NarrelMachine::TryCompute runs these steps one after another, outside of any
                // node, so jumps and content have no place among them.
                const bool computes = std::visit(
                    []<class T>(const T&) {
                        return std::same_as<T, NarrelStep::Push> || std::same_as<T, NarrelStep::PushVariable> ||
                               std::same_as<T, NarrelStep::Pop> || std::same_as<T, NarrelStep::Call>;
                    },
                    step);
                if (!computes) Refuse(_where + " does more than compute a value");
            }
        }
        std::unordered_set<std::string_view> nodes;
        for (const auto& node : program.Nodes) {
            if (node->Name.empty()) Refuse("a node has no name");
            if (!nodes.insert(node->Name).second) Refuse("node '" + node->Name + "' comes twice");
            _where = "node '" + node->Name + "'";
            for (const auto& step : node->Steps) CheckStep(step, node->Steps.size());
        }
    }

private:
    [[noreturn]] static void Refuse(const std::string& why) { throw NarrelFormatError(why); }

    void CheckVariable(std::string_view name) {
        if (name.empty()) Refuse("a variable has no name");
        if (!_variables.insert(name).second) Refuse(fmt::format("variable '{}' comes twice", name));
    }

    void CheckStep(const NarrelStep::Any& step, std::size_t stepCount) const {
        std::visit(
            [&]<class T>(const T& held) {
                // A destination equal to the number of steps is allowed, as the machine ends the
                // node there. Negative ones become huge in the cast and are refused.
                if constexpr (requires { held.Destination; })
                    if (static_cast<std::size_t>(held.Destination) > stepCount) Refuse(_where + " jumps out of its steps");
                if constexpr (std::same_as<T, NarrelStep::RunCommand>)
                    if (held.Words.empty()) Refuse(_where + " has a command without a name");
                if constexpr (std::same_as<T, NarrelStep::Push>)
                    if (held.Value.index() == 0) Refuse(_where + " pushes no value");
            },
            step);
    }

    std::string _where;
    std::unordered_set<std::string_view> _variables;
};

}  // namespace

std::string Encode(const NarrelProgram& program) {
    Writer writer;
    writer.Write(program);
    return std::move(writer.Bytes);
}

NarrelProgram Decode(std::string_view bytes) {
    Reader reader(bytes);
    NarrelProgram program;
    reader.Read(program);
    reader.ExpectEnd();
    Checker().Check(program);
    return program;
}
