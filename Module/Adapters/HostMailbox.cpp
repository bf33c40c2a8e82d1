/*
 * Collects deliveries under a lock and runs them later on the thread that calls Deliver.
 */
#include "Adapters/HostMailbox.h"

#include "Tasks/Guarded.h"

#include <utility>

void HostMailbox::Post(Delivery delivery) {
    const std::lock_guard guard(_lock);
    if (!_isClosed) _waiting.push_back(std::move(delivery));
}

void HostMailbox::Deliver() {
    std::vector<Delivery> deliveries;
    {
        const std::lock_guard guard(_lock);
        // Swapping frees the lock before anything runs, so a delivery may itself post; that one
        // waits for the next call.
        deliveries.swap(_waiting);
    }
    for (Delivery& delivery : deliveries) Guarded(std::exchange(delivery, {}));
}

void HostMailbox::Close() {
    const std::lock_guard guard(_lock);
    _isClosed = true;
}
