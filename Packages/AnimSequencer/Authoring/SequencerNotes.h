/*
 * Holds the names of a sequencer's groups, the index for the next group and the name of a curve
 * store, all of which are saved.
 */
#pragma once
#include "Records/Members.h"

#include <optional>
#include <string>
#include <vector>

// What editing tools keep with a sequencer, in its own record.
class SequencerNotes {
public:
    struct GroupNaming {
        int Index = 0;
        std::string Naming;
    };

    virtual ~SequencerNotes() = default;
    virtual bool IsTimelineImplemented() const { return false; }

    void SetGroupName(int groupIndex, const std::optional<std::string>& groupName);
    std::string GetGroupName(int groupIndex) const;
    // Only reads the index. Whoever uses it calls IncrementGroupIndex() afterwards, or the next
    // group gets the same one.
    int NextGroupIndex() const { return _nextGroupIndex; }
    void IncrementGroupIndex() { ++_nextGroupIndex; }
    const std::string& CustomCurveStore() const { return _customCurveStore; }
    void SetCustomCurveStore(std::string name) { _customCurveStore = std::move(name); }

private:
    // Saved too, so that after loading the count goes on from where it stood.
    int _nextGroupIndex = 1;
    std::vector<GroupNaming> _groupNaming;
    std::string _customCurveStore;

public:
    using Serialised = Members<SequencerNotes, &SequencerNotes::_nextGroupIndex, &SequencerNotes::_groupNaming,
                               &SequencerNotes::_customCurveStore>;
};
