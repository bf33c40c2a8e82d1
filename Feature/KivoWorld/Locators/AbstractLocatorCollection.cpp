/*
 * Writes the errors for locators that the collection skips, one without a key and one whose key is
 * taken. Both name the objects concerned, and pass the locator along with the message.
 */
#include "Locators/AbstractLocatorCollection.h"

#include "Foundation/KivoWorldLog.h"

void LogLocatorWithoutKey(const AbstractLocator& locator, const SceneObject& collection) {
    KivoWorldLog.Error(
        "Locator '" + locator.Object().Name + "' on '" + collection.Name + "' has an empty key and will be ignored", &locator);
}

void LogDuplicateLocator(const AbstractLocator& locator, const SceneObject& collection) {
    KivoWorldLog.Error("Duplicate locator key '" + locator.Key() + "' found on '" + locator.Object().Name + "' in collection '" +
                           collection.Name + "'",
                       &locator);
}
