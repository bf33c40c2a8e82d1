#pragma once
#include <string>
#include <utility>
#include <vector>

// How much effort goes into the picture, by the names that activities ask for.
class QualityLevels {
public:
    explicit QualityLevels(std::vector<std::string> names = {"Default", "KivoWorld"}) : _names(std::move(names)) {}

    const std::vector<std::string>& Names() const { return _names; }
    int Current() const { return _current; }
    void Set(int level) { _current = level; }

private:
    std::vector<std::string> _names;
    int _current = 0;
};
