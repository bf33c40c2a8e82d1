/*
 * Holds the values in memory, reads them once at construction and writes the whole file again
 * after each real change. Failures to parse or save are logged, not thrown, so the values in
 * memory stay usable.
 */
#include "Storage/Preferences.h"

#include "Logging/Log.h"
#include "Storage/Files.h"
#include "Storage/Folders.h"

Preferences::Preferences(const Folders& folders) : _file(folders.Data / "preferences.json") {
    const auto text = ReadFile(_file);
    if (!text) return;
    try {
        _values = Json::Parse(*text);
    } catch (const JsonError& error) {
        Log::Engine().Warning("Preferences start anew, the file is damaged: " + std::string(error.what()));
    }
    // Also catches text that parses but is no object, such as [1, 2], since values are looked up
    // by key.
    if (!_values.IsObject()) _values = {};
}

void Preferences::Set(std::string_view key, Json value) {
    // An equal value costs no disk write.
    if (_values[key] == value) return;
    _values.Set(key, std::move(value));
    Save();
}

void Preferences::Remove(std::string_view key) {
    if (_values.Remove(key)) Save();
}

void Preferences::Save() const {
    try {
        WriteFile(_file, _values.Print(true));
    } catch (const std::exception& error) { Log::Engine().Warning("Preferences are not saved: " + std::string(error.what())); }
}
