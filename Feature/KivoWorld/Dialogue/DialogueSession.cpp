#include "Dialogue/DialogueSession.h"

#include "Dialogue/DialogueManager.h"

DialogueSession::DialogueSession(DialogueManager& manager, int id, DialogueContent first)
    : _manager(manager), _id(id), _current(std::move(first)) {}

DialogueSession::DialogueSession(DialogueSession&& other) noexcept
    : _manager(std::exchange(other._manager, {})), _id(other._id), _current(std::move(other._current)) {}

DialogueSession& DialogueSession::operator=(DialogueSession&& other) noexcept {
    if (this == &other) return *this;
    Cancel();
    _manager = std::exchange(other._manager, {});
    _id = other._id;
    _current = std::move(other._current);
    return *this;
}

const DialogueContent& DialogueSession::Advance() {
    if (const auto manager = _manager.Lock()) _current = manager->AdvanceSession(_id);
    return _current;
}

const DialogueContent& DialogueSession::Choose(int optionId) {
    if (const auto manager = _manager.Lock()) _current = manager->ChooseSession(_id, optionId);
    return _current;
}

void DialogueSession::Cancel() {
    if (const auto manager = std::exchange(_manager, {}).Lock()) manager->EndSession(_id);
}
