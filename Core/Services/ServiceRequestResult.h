#pragma once
#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>

// What came of a request, whatever the type of its value.
struct IServiceRequestResult {
    bool IsSuccess = false;
    int Error = 0;                               // a NetworkClientError or a ServiceRequestError
    std::optional<std::string> RawErrorMessage;  // of an HTTP failure the answer's body
};

// A value or an error. Copies share the value.
template <class T>
struct ServiceRequestResult : IServiceRequestResult {
    static ServiceRequestResult Success(T value) {
        ServiceRequestResult result;
        result.IsSuccess = true;
        result._value = std::make_shared<const T>(std::move(value));
        return result;
    }
    static ServiceRequestResult Failure(int error, std::optional<std::string> message) {
        ServiceRequestResult result;
        result.Error = error;
        result.RawErrorMessage = std::move(message);
        return result;
    }
    template <class E>
        requires std::is_enum_v<E>
    static ServiceRequestResult Failure(E error, std::optional<std::string> message) {
        return Failure(static_cast<int>(error), std::move(message));
    }
    // Stands in for the result of every request that hasn't completed.
    static const ServiceRequestResult& Empty() {
        static const ServiceRequestResult empty;
        return empty;
    }

    // A default one unless the request succeeded.
    const T& Value() const {
        static const T none{};
        return _value ? *_value : none;
    }

private:
    std::shared_ptr<const T> _value;
};
