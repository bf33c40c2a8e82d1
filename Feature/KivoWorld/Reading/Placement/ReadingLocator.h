#pragma once
#include "Locators/AbstractLocator.h"
#include "Records/Members.h"

enum class ReadingLocatorSurface { Horizontal, Vertical };                // what a locator offers
enum class ReadingPlacementSurface { None, Horizontal, Vertical, Both };  // what a prop can be placed on

// A spot for one note, sign or letter. Its key is unique in the whole world.
class ReadingLocator final : public AbstractLocator {
public:
    std::string Key() const override { return _key; }
    ReadingLocatorSurface Surface() const { return _surface; }

    bool Fits(ReadingPlacementSurface supported) const {
        using enum ReadingPlacementSurface;
        return supported == Both || supported == (_surface == ReadingLocatorSurface::Horizontal ? Horizontal : Vertical);
    }

private:
    std::string _key;
    ReadingLocatorSurface _surface = ReadingLocatorSurface::Horizontal;

public:
    using Serialised = Members<ReadingLocator, &ReadingLocator::_key, &ReadingLocator::_surface>;
};
