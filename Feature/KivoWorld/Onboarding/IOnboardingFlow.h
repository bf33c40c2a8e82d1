#pragma once
#include "Records/Json.h"

#include <memory>
#include <string>

struct NarrelProgram;

// How a first visit goes.
class IOnboardingFlow {
public:
    virtual ~IOnboardingFlow() = default;
    virtual bool AcceptsProject(const std::string& name, const NarrelProgram& program) const = 0;
};

class IOnboardingFlowReader {
public:
    virtual ~IOnboardingFlowReader() = default;
    // Throws std::invalid_argument for a manifest that makes no sense.
    virtual std::shared_ptr<const IOnboardingFlow> Read(const Json& manifest) = 0;
};
