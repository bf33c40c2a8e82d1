#pragma once
#include "Services/IServiceRoute.h"

// A route with the usual patience.
template <class T>
class AbstractServiceRoute : public IServiceRoute<T> {
public:
    std::optional<float> TimeoutSeconds() const override { return 120.0f; }
};
