/*
 * Brings the answers of WebTransfers back to the loop's thread as tasks. Send starts a transfer
 * and files a Completion under its number; the transfer's callback only posts to the loop, where
 * the entry is taken out and completed.
 */
#include "Web/WebClient.h"

#include "Loop/Loop.h"
#include "Web/WebTransfers.h"

#include <map>

// Requests whose answer hasn't reached the main thread yet.
struct WebClient::Waiting {
    struct One {
        Completion<WebResponse> Answer;
        CancelCallback OnCancel;
        std::shared_ptr<void> IsOpen;
    };
    std::map<long, One> Requests;
};

WebClient::WebClient(Loop& loop, const WebTrust* trust)
    : _loop(loop),
      _waiting(std::make_shared<Waiting>()),
      _transfers(std::make_unique<WebTransfers>(trust ? trust->CertificateFile : "")) {}

WebClient::~WebClient() = default;

Task<WebResponse> WebClient::Send(WebRequest request, const CancelToken& token) {
    const auto number = std::make_shared<long>();  // known before the posted function runs
    *number =
        _transfers->Start(std::move(request), [loop = &_loop, number, waiting = std::weak_ptr(_waiting)](WebResponse response) {
            loop->Post([number, waiting, response = std::move(response)]() mutable {
                const auto all = waiting.lock();
                // Nothing is found when the client is gone or the request was cancelled, and the
                // response is dropped. The entry leaves the map before Complete, so whoever
                // continues there may change the map.
                const auto found = all ? all->Requests.extract(*number) : decltype(all->Requests)::node_type();
                if (found) found.mapped().Answer.Complete(std::move(response));
            });
        });
    auto& one = _waiting->Requests[*number];
    one.IsOpen = _loop.BeginOutsideWork();
    auto answer = one.Answer.Result();
    one.OnCancel.Watch(token, [this, id = *number] {
        // Stops the transfer before its entry goes; an answer already posted then finds no entry.
        _transfers->Stop(id);
        _waiting->Requests.erase(id);
    });
    return answer;
}
