#pragma once

// Why a request failed before or beside the network. The numbers travel in results, beside those of NetworkClientError.
enum class ServiceRequestError {
    Cancelled = -1,
    InvalidConstruct = -2,
    UnknownError = -3,
    InvalidPayload = -4,
};
