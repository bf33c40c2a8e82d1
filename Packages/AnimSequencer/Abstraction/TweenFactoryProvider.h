#pragma once
#include "AnimSequencer/Abstraction/ITweenFactory.h"

#include <mutex>

// Holds the factory that the sequencer animates with: one for each engine, found by the current loop.
class TweenFactoryProvider {
public:
    static TweenFactoryProvider& Instance();

    ITweenFactory& Factory() const;
    // It counts until the given object has ended, so that an engine can end and another one start.
    void SetFactory(std::shared_ptr<ITweenFactory> customFactory, const Living& until);
    bool HasFactory() const { return FindFactory() != nullptr; }

private:
    struct Entry {
        const Loop* OfLoop;
        std::shared_ptr<ITweenFactory> Factory;
        Ref<const Living> Until;
    };
    ITweenFactory* FindFactory() const;

    mutable std::mutex _mutex;  // engines may run on different threads
    std::vector<Entry> _entries;
};
