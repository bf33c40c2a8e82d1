/*
 * Advance is asked again and again with the current time, and returns a mood only at the moment
 * when the backend's behaviour changes. The seed decides between a weak line and passing trouble,
 * and each change draws the time of the next.
 */
#include "Checks/BackendTrouble.h"

#include <array>

std::optional<BackendMood> BackendTrouble::Advance(double now) {
    // While held, the one change still allowed is that from trouble to well, and it doesn't wait
    // for its time.
    if (_isHeld ? !_isTroubled : now < _changesAt) return {};
    if (_isLineWeak && !_isHeld) return DrawWeakLine(now);
    // Trouble is followed by a good spell; a good spell ends in trouble three times out of four,
    // and otherwise is prolonged.
    _isTroubled = !_isTroubled && _random.Below(4) > 0;
    _changesAt = now + (_isTroubled ? _random.Between(2.0f, 15.0f) : _random.Between(5.0f, 30.0f));
    return _isTroubled ? DrawTrouble() : BackendMood();
}

// It answers as it should for a while, and then fails for a moment.
BackendMood BackendTrouble::DrawWeakLine(double now) {
    // Set in the answering spells too, because they are slow, so that a hold ends them as well.
    _isTroubled = true;
    const bool isFailing = ++_changes % 2 == 0;
    _changesAt = now + (isFailing ? _random.Between(0.5f, 3.0f) : _random.Between(3.0f, 12.0f));
    BackendMood mood{.DelaySeconds = 3, .Path = "/v1/kivoworld/users/"};
    if (!isFailing) return mood;
    // The count is even here, so the status follows from whether four divides it: 500 at the 2nd
    // change, 429 at the 4th.
    if (_random.Below(2) == 0)
        mood.Status = _changes % 4 == 0 ? 429 : 500;
    else
        mood.Is = _random.Below(2) == 0 ? Availability::Offline : Availability::Mute;
    return mood;
}

// Most requests are for voices, so half of the trouble is kept for the learner's state and actions.
BackendMood BackendTrouble::DrawTrouble() {
    const std::array<BackendMood, 8> troubles{{{.DelaySeconds = 0.3},
                                               {.DelaySeconds = 2},
                                               {.Status = 429},
                                               {.Status = 500},
                                               {.Is = Availability::Maintenance},
                                               {.Is = Availability::Offline},
                                               {.Is = Availability::Mute},
                                               {.Is = Availability::Mute, .DelaySeconds = 1}}};
    BackendMood mood = troubles[std::size_t(_random.Below(troubles.size()))];
    mood.Times = _random.Between(1, 4);
    if (_random.Below(2) == 0) mood.Path = "/v1/kivoworld/";
    return mood;
}
