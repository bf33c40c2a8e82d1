#pragma once
#include <functional>
#include <mutex>
#include <vector>

class Loop;

// Carries what the host says from its threads to the module's, in order. The host may hold it, inside a reply, for longer than
// the module lives.
class HostMailbox {
public:
    using Delivery = std::move_only_function<void()>;

    // Any thread.
    void Post(Delivery delivery);

    // What was posted so far has waited for this.
    void Open(Loop& loop);
    // What is posted from now on is dropped.
    void Close();

private:
    std::mutex _lock;
    Loop* _loop = nullptr;
    std::vector<Delivery> _early;
    bool _isClosed = false;
};
