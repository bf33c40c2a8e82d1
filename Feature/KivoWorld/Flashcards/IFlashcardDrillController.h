#pragma once
#include "Tasks/Task.h"

class IFlashcardDrillController {
public:
    virtual ~IFlashcardDrillController() = default;
    // Ends with the round. Nothing happens while another one runs.
    virtual Task<> RunRoundAsync(bool translate, CancelToken cancellation) = 0;
};
