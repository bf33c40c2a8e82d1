#pragma once
#include "Narrel/NarrelValue.h"

#include <functional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

// The kinds of value that functions take and give. Any takes every kind.
enum class NarrelKind { Any, Bool, Number, Text };

struct NarrelSignature {
    std::vector<NarrelKind> Parameters;
    NarrelKind Result = NarrelKind::Any;

    bool operator==(const NarrelSignature&) const = default;
};

// The functions that dialogue expressions can call. Operators are functions too: "a && b" calls "and".
class NarrelFunctions {
public:
    using Function = std::function<NarrelValue(std::span<const NarrelValue>)>;

    NarrelFunctions();

    const NarrelSignature* FindSignature(const std::string& name) const;
    // A name that is known already keeps its function.
    void Add(std::string name, NarrelSignature signature, Function function);

    // Converts the arguments to the kinds of the signature. Throws when that can't be done.
    NarrelValue Call(const std::string& name, std::vector<NarrelValue> arguments) const;

private:
    struct Entry {
        NarrelSignature Signature;
        Function Run;
    };
    std::unordered_map<std::string, Entry> _entries;
};

// Whether the value is of the kind. An empty one becomes false, 0 or "".
bool TakeKind(NarrelValue& value, NarrelKind kind);

// The error message for a value of the wrong kind.
std::string Describe(NarrelKind kind);
