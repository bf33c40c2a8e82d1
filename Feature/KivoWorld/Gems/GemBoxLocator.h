#pragma once
#include "Locators/AbstractLocator.h"
#include "Records/Members.h"

// A spot for one gem box. Its key is unique in the whole world.
class GemBoxLocator final : public AbstractLocator {
public:
    std::string Key() const override { return _key; }

private:
    std::string _key;

public:
    using Serialised = Members<GemBoxLocator, &GemBoxLocator::_key>;
};
