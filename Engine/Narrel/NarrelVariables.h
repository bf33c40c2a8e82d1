#pragma once
#include "Narrel/NarrelProgram.h"

// Answers for variables that are computed whenever they are asked for.
class INarrelSmartVariables {
public:
    virtual ~INarrelSmartVariables() = default;
    virtual bool TryCompute(const std::string& name, NarrelValue& value) = 0;
};

// Where a running dialogue keeps its variables. A variable may be asked for in each kind until one fits; any value has a text.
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

    // What declares the variables that have no value of their own. Both are given by the machine, and taken back with nothing.
    virtual void SetProgram(std::shared_ptr<const NarrelProgram> program) = 0;
    virtual void SetSmartVariables(INarrelSmartVariables* smartVariables) = 0;
};
