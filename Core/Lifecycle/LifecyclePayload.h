#pragma once
#include "Records/Record.h"

#include <any>
#include <map>
#include <typeindex>

// A value of any shape that whoever needs it reads as a record: payload.As<WorldLaunchPayload>().StartupId
class AbstractLifecycleData {
public:
    explicit AbstractLifecycleData(Json value = {}) : _value(std::move(value)) {}

    const Json& Value() const { return _value; }

    // Converted once for each type. Without a value, and for a value of another kind, the record's defaults; a text is read as
    // JSON.
    template <class T>
    const T& As() const {
        const auto cached = _cache.find(typeid(T));
        if (cached != _cache.end()) return *std::any_cast<T>(&cached->second);
        if (std::optional<T> converted = Convert<T>()) return *std::any_cast<T>(&(_cache[typeid(T)] = std::move(*converted)));
        static const T none{};
        return none;
    }

private:
    template <class T>
    std::optional<T> Convert() const {
        if (!_value.HasValue()) return std::nullopt;
        if (_value.IsObject()) return FromJson<T>(_value, Dialect::Bridge);
        try {
            const bool isText = _value.IsText() && !std::same_as<T, std::string>;
            return FromJson<T>(isText ? Json::Parse(_value.Text()) : _value, Dialect::Bridge);
        } catch (const JsonError& failure) {
            LogFailure(failure, ShortTypeName<T>());
            return std::nullopt;
        }
    }
    void LogFailure(const JsonError& failure, std::string_view type) const;

    Json _value;
    mutable std::map<std::type_index, std::any> _cache;
};

// What an activity is started with.
struct LifecyclePayload final : AbstractLifecycleData {
    using AbstractLifecycleData::AbstractLifecycleData;

    static LifecyclePayload Empty() { return LifecyclePayload(); }
};

// What an activity leaves behind.
struct LifecycleResult final : AbstractLifecycleData {
    using AbstractLifecycleData::AbstractLifecycleData;
};
