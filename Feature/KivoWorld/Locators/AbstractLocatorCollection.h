#pragma once
#include "Locators/AbstractLocator.h"
#include "Records/OrderedMap.h"
#include "Scene/SceneObject.h"

// Tells why a locator can't be found by its key.
void LogLocatorWithoutKey(const AbstractLocator& locator, const SceneObject& collection);
void LogDuplicateLocator(const AbstractLocator& locator, const SceneObject& collection);

// The locators on its object and below, by key. Those that come after the first look aren't seen.
template <class T>
class AbstractLocatorCollection : public Component {
public:
    const OrderedMap<std::string, Ref<T>>& Locators() {
        if (!std::exchange(_discovered, true)) Discover();
        return _locators;
    }

private:
    void Discover() {
        for (T* locator : Object().template FindAllBelow<T>()) {
            if (locator->Key().empty())
                LogLocatorWithoutKey(*locator, Object());
            else if (_locators.contains(locator->Key()))
                LogDuplicateLocator(*locator, Object());
            else
                _locators[locator->Key()] = *locator;
        }
    }

    OrderedMap<std::string, Ref<T>> _locators;
    bool _discovered = false;
};
