#include "Adapters/HostEndpoints.h"

#include "Adapters/HostMailbox.h"
#include "Records/EnumNames.h"

Task<EngioEnvironmentConfig> HostEndpoints::Initialize() {
    _mailbox->Open(_loop);
    _host.OnInitialize();
    co_return _environment;
}

Task<std::string> HostEndpoints::SendMessageAsync(std::string messageJson) {
    const long request = ++_requests;
    Task<std::string> reply = _unanswered[request].Result();
    _host.SendMessageAsync(messageJson, [mailbox = _mailbox, self = Ref(*this), request](std::string json) {
        mailbox->Post([self, request, json = std::move(json)] {
            if (const auto endpoints = self.Lock()) endpoints->TakeReply(request, json);
        });
    });
    return reply;
}

void HostEndpoints::TakeReply(long request, std::string json) {
    if (auto waiting = _unanswered.extract(request)) waiting.mapped().Complete(std::move(json));
}

void HostEndpoints::Dismiss(NativeScreen screen) { _host.Dismiss(EnumName(screen)); }
