#pragma once
#include <optional>
#include <span>
#include <vector>

// The regions of a resource that have changed, so that only they are sent to the graphics card. Region has Enclose(other).
template <class Region>
class ChangeLog {
public:
    // A copy belongs to another resource, whose revisions are its own.
    ChangeLog() = default;
    ChangeLog(const ChangeLog&) {}
    ChangeLog& operator=(const ChangeLog&) { return *this; }  // NOLINT(bugprone-unhandled-self-assignment)

    // The revision is the one that this change has led to.
    void Add(long revision, const Region& region) {
        if (_isTaken || revision != _last + 1) {
            _regions.clear();
            _first = revision - 1;
            _isTaken = false;
        }
        _last = revision;
        if (_regions.size() < MostRegions)
            _regions.push_back(region);
        else
            _regions.back().Enclose(region);
    }

    // What changed between two revisions; nothing if that isn't known, and everything must be sent. The log then begins anew.
    std::optional<std::span<const Region>> Take(long since, long now) {
        _isTaken = true;
        if (since < _first || now != _last) return {};
        return _regions;
    }

private:
    static constexpr std::size_t MostRegions = 64;

    std::vector<Region> _regions;
    long _first = 0, _last = 0;
    bool _isTaken = false;
};
