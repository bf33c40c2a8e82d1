#include "Adapters/HostMailbox.h"

#include "Loop/Loop.h"

#include <utility>

void HostMailbox::Post(Delivery delivery) {
    const std::lock_guard guard(_lock);
    if (_isClosed) return;
    if (_loop)
        _loop->Post(std::move(delivery));
    else
        _early.push_back(std::move(delivery));
}

void HostMailbox::Open(Loop& loop) {
    const std::lock_guard guard(_lock);
    _loop = &loop;
    for (Delivery& delivery : std::exchange(_early, {})) loop.Post(std::move(delivery));
}

void HostMailbox::Close() {
    const std::lock_guard guard(_lock);
    _isClosed = true;
}
