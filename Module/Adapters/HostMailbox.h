#pragma once
#include <functional>
#include <mutex>
#include <vector>

// Carries what the host says and does from its threads to the module's, in order. The host may hold it, inside a reply, for
// longer than the module lives.
class HostMailbox {
public:
    using Delivery = std::move_only_function<void()>;

    // Any thread.
    void Post(Delivery delivery);

    // Runs what was posted since the last call. What one of them throws is reported.
    void Deliver();
    // What is posted from now on is dropped.
    void Close();

private:
    std::mutex _lock;
    std::vector<Delivery> _waiting;
    bool _isClosed = false;
};
