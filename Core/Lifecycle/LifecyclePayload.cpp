/*
 * Logs a payload that could not be converted, masking the value in the error line; anything but
 * text is printed as JSON first.
 */
#include "Lifecycle/LifecyclePayload.h"

#include "Logging/Log.h"
#include "Logging/MaskSecrets.h"

void AbstractLifecycleData::LogFailure(const JsonError& failure, std::string_view type) const {
    if (_value.IsText()) Log::Default().Exception(failure);
    const std::string value = _value.IsText() ? _value.Text() : _value.Print();
    Log::Default().Error("Cannot convert payload data " + MaskSecrets(value) + " to " + std::string(type));
}
