/*
 * Starts the delivery of the mailbox and pairs the host's replies with the requests they answer. A
 * reply may come on any thread, so it goes through the mailbox and reaches TakeReply during the
 * input phase.
 */
#include "Adapters/HostEndpoints.h"

#include "Adapters/HostMailbox.h"
#include "Display/Display.h"
#include "Records/EnumNames.h"

static constexpr int BeforeTheSnapshotOfInput = -1;

Task<EngioEnvironmentConfig> HostEndpoints::Initialize() {
    _loop.On(Phase::Input, *this, [this] { _mailbox->Deliver(); }, BeforeTheSnapshotOfInput);  // it has waited for this
    _host.OnInitialize();
    co_return _environment;
}

Task<std::string> HostEndpoints::SendMessageAsync(std::string messageJson) {
    const long request = ++_requests;
    // The entry is made before the host is called, so a reply finds it however early it comes.
    Task<std::string> reply = _unanswered[request].Result();
    // The host may keep this callback for long, so it shares the mailbox but holds this object
    // only by a Ref, which is locked on delivery.
    _host.SendMessageAsync(messageJson, [mailbox = _mailbox, self = Ref(*this), request](std::string json) {
        mailbox->Post([self, request, json = std::move(json)] {
            if (const auto endpoints = self.Lock()) endpoints->TakeReply(request, json);
        });
    });
    return reply;
}

// The host may stop stepping the module when it hears this.
void HostEndpoints::OnEngioDidExitActivity() {
    _display.FreeGraphicsMemory();
    _host.OnDidExitActivity();
}

void HostEndpoints::TakeReply(long request, std::string json) {
    // The entry is taken out before it is completed, so a second reply to the same request finds
    // nothing and is ignored.
    if (auto waiting = _unanswered.extract(request)) waiting.mapped().Complete(std::move(json));
}

void HostEndpoints::Dismiss(NativeScreen screen) { _host.Dismiss(EnumName(screen)); }
