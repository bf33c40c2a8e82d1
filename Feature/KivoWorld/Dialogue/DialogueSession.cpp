/*
 * Passes the calls of a session on to its manager under the session's number, and keeps the last
 * content.
 */
#include "Dialogue/DialogueSession.h"

#include "Dialogue/DialogueManager.h"

DialogueSession::DialogueSession(DialogueManager& manager, int id, DialogueContent first)
    : _manager(manager), _id(id), _current(std::make_shared<DialogueContent>(std::move(first))) {}

// The source loses its manager, so its destructor does not end the conversation that was moved.
DialogueSession::DialogueSession(DialogueSession&& other) noexcept
    : _manager(std::exchange(other._manager, {})), _id(other._id), _current(other._current) {}

DialogueSession& DialogueSession::operator=(DialogueSession&& other) noexcept {
    if (this == &other) return *this;
    Cancel();
    _manager = std::exchange(other._manager, {});
    _id = other._id;
    _current = other._current;
    return *this;
}

DialogueContent DialogueSession::Advance() {
    // The local pointer keeps the content alive should a command destroy this session; no member
    // is read after the call.
    const auto current = _current;
    if (const auto manager = _manager.Lock()) *current = manager->AdvanceSession(_id);
    return *current;
}

DialogueContent DialogueSession::Choose(int optionId) {
    const auto current = _current;
    if (const auto manager = _manager.Lock()) *current = manager->ChooseSession(_id, optionId);
    return *current;
}

void DialogueSession::Cancel() {
    if (const auto manager = std::exchange(_manager, {}).Lock()) manager->EndSession(_id);
}
