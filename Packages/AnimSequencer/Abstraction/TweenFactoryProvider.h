#pragma once
#include "AnimSequencer/Abstraction/ITweenFactory.h"

// Holds the one factory that everything in the sequencer animates with.
class TweenFactoryProvider {
public:
    static TweenFactoryProvider& Instance();

    ITweenFactory& Factory() const;
    // It counts until the given object has ended, so that an engine can end and another one start.
    void SetFactory(std::shared_ptr<ITweenFactory> customFactory, const Living& until);
    bool HasFactory() const { return _factory && _until; }

private:
    std::shared_ptr<ITweenFactory> _factory;
    Ref<const Living> _until;
};
