#pragma once
#include "Records/Record.h"

#include <algorithm>

// A JSON object whose members nobody knows beforehand. It reads and writes them all; a record can extend it.
struct DynamicJsonObject {
    OtherMembers Properties;

    // Nothing when there is no such member.
    const Json* Find(std::string_view key) const {
        for (const auto& [name, value] : Properties.Members)
            if (name == key) return &value;
        return nullptr;
    }
    bool HasProperty(std::string_view key) const { return Find(key); }
    void Set(std::string_view key, Json value) {
        const auto found = std::ranges::find(Properties.Members, key, &JsonMember::Name);
        if (found != Properties.Members.end())
            found->Value = std::move(value);
        else
            Properties.Members.push_back({std::string(key), std::move(value)});
    }
    // A T as it comes when the member is absent.
    template <class T>
    T GetValue(std::string_view key) const {
        const auto* found = Find(key);
        return found ? FromJson<T>(*found, Dialect::Bridge) : T();
    }
};
