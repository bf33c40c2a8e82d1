#pragma once
#include "Web/WebRequest.h"
#include "Web/WebResponse.h"

#include <functional>
#include <memory>

// Runs any number of HTTP transfers at once, on one thread of its own.
class WebTransfers {
public:
    using Done = std::function<void(WebResponse)>;

    // Certificates of the authorities to trust come from a file, or from the system when it is empty.
    explicit WebTransfers(std::string certificateFile = {});
    ~WebTransfers();

    // Calls back on the thread of the transfers.
    long Start(WebRequest request, Done done);
    // A transfer that is stopped doesn't call back, unless it has just ended.
    void Stop(long id);

private:
    class Worker;
    std::unique_ptr<Worker> _worker;
};
