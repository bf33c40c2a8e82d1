#pragma once

class NarrelFunctions;

// Functions that a part of the world offers to dialogue scripts.
class IDialogueFunctionSet {
public:
    virtual ~IDialogueFunctionSet() = default;
    virtual void AddTo(NarrelFunctions& functions) = 0;
};
