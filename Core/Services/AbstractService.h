#pragma once
#include "Injection/EntryPoints.h"
#include "Services/IService.h"

// Base of the services that a scope initialises once and disposes when it ends.
class AbstractService : public IService, public IInitializable {
public:
    std::string Name() const override;  // of the concrete class
    void Initialize() override {}
    virtual void Dispose() {}
};
