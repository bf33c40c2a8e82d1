#pragma once
#include "Bridge/EngioBridge.h"
#include "Logging/Log.h"
#include "Records/Record.h"

// "ChessActivityMessage.GameState": how a message for an activity is addressed.
template <class TEnum>
std::string ToGenericMessageType(TEnum value) {
    const auto name = EnumName(value);
    return std::string(ShortTypeName<TEnum>()) + '.' + (name.empty() ? std::to_string(std::int64_t(value)) : std::string(name));
}

// What all filters share.
class ActivityMessages {
public:
    explicit ActivityMessages(EngioBridge& bridge) : _bridge(bridge) {}

    // Who gets the messages of one type.
    struct Route {
        std::string Type;
        std::function<void(const Json& payload)> Handle;
    };
    Subscription Subscribe(const Living& owner, std::vector<Route> routes);
    void Dispose();

    static void LogInitialising(std::string_view enumName, const std::vector<std::string>& types);
    static void LogWrongPayload(std::string_view payloadName);

private:
    EngioBridge& _bridge;
    std::vector<Subscription> _subscriptions;
    bool _isDisposed = false;
};

// Typed access to the host's messages for one activity, which lists them in an enum:
// class ChessActivityFilter final : public ActivityMessageFilter<ChessActivityMessage> { using
// ActivityMessageFilter::ActivityMessageFilter; };
template <class TEnum>
class ActivityMessageFilter {
public:
    explicit ActivityMessageFilter(EngioBridge& bridge) : _messages(bridge) {
        std::vector<std::string> types;
        for (const TEnum value : EnumValues<TEnum>()) types.push_back(ToGenericMessageType(value));
        ActivityMessages::LogInitialising(ShortTypeName<TEnum>(), types);
    }
    void Dispose() { _messages.Dispose(); }

    template <class TPayload>
    using Handler = std::type_identity_t<std::function<void(const TPayload&)>>;

    // The latest message of this type comes at once. A payload of another shape is logged and dropped; an empty record needs
    // none.
    template <class TPayload = Json>
    Subscription Subscribe(const Living& owner, TEnum type, Handler<TPayload> handler) {
        return Subscribe(owner, {To<TPayload>(type, std::move(handler))});
    }
    // Several types in one, for whom their order matters: what came while the activity was loading comes in its order, too.
    Subscription Subscribe(const Living& owner, std::vector<ActivityMessages::Route> routes) {
        return _messages.Subscribe(owner, std::move(routes));
    }
    template <class TPayload>
    static ActivityMessages::Route To(TEnum type, Handler<TPayload> handler) {
        return {ToGenericMessageType(type), [handler = std::move(handler)](const Json& payload) {
                    const std::optional<TPayload> read = Read<TPayload>(payload);
                    read ? handler(*read) : ActivityMessages::LogWrongPayload(ShortTypeName<TPayload>());
                }};
    }

private:
    template <class TPayload>
    static std::optional<TPayload> Read(const Json& payload) {
        if (std::is_empty_v<TPayload> && !payload.HasValue()) return TPayload{};
        if (!payload.IsObject()) return std::nullopt;
        try {
            return FromJson<TPayload>(payload, Dialect::Bridge);
        } catch (const JsonError&) { return std::nullopt; }
    }

    ActivityMessages _messages;
};
