#pragma once
#include "Narrel/NarrelProgram.h"

// Computes the variables that have an expression instead of a stored value.
class INarrelSmartVariables {
public:
    virtual ~INarrelSmartVariables() = default;
    virtual bool TryCompute(const std::string& name, NarrelValue& value) = 0;
};

// Where a running dialogue keeps its variables. The machine tries bool, number and text in turn; every value can be read as text.
class INarrelVariables {
public:
    virtual ~INarrelVariables() = default;

    virtual bool TryGetValue(const std::string& name, bool& value) const = 0;
    virtual bool TryGetValue(const std::string& name, float& value) const = 0;
    virtual bool TryGetValue(const std::string& name, std::string& value) const = 0;

    virtual void SetValue(const std::string& name, bool value) = 0;
    virtual void SetValue(const std::string& name, float value) = 0;
    virtual void SetValue(const std::string& name, const std::string& value) = 0;
    void SetValue(const std::string& name, const char* value) { SetValue(name, std::string(value)); }  // not the bool

    // The sources of initial and computed values. The machine sets both, and resets them to null when it is destroyed.
    virtual void SetProgram(std::shared_ptr<const NarrelProgram> program) = 0;
    virtual void SetSmartVariables(INarrelSmartVariables* smartVariables) = 0;
};
