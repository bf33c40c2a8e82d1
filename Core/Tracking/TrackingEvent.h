#pragma once
#include "Records/Json.h"

#include <optional>

struct ITrackingEvent {
    virtual ~ITrackingEvent() = default;
    virtual std::string Name() const = 0;
    virtual const Json& Properties() const = 0;  // an object, or absent when there are none
};

// Base of analytics events. What has no value is left out:
// QuestTrackingEvent().WithProperty("quest_id", quest.Id).WithProperty("score", quest.Score)
template <class T>
class TrackingEventBase : public ITrackingEvent {
public:
    const Json& Properties() const override { return _properties; }

    // Replaces an earlier value of this name.
    T& AddProperty(std::string_view key, Json value) {
        _properties.Set(key, std::move(value));
        return static_cast<T&>(*this);
    }
    T& WithProperty(std::string_view key, Json value) {
        return value.HasValue() ? AddProperty(key, std::move(value)) : static_cast<T&>(*this);
    }
    template <class V>
    T& WithProperty(std::string_view key, const std::optional<V>& value) {
        return WithProperty(key, value ? Json(*value) : Json());
    }
    T& WithProperty(std::string_view key, const std::vector<std::string>& values) {
        return AddProperty(key, Json::List(values.begin(), values.end()));
    }

private:
    friend T;
    TrackingEventBase() = default;

    Json _properties;
};
