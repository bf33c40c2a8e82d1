/*
 * Draws a random sound for an emote, leaving out the one picked last, or gives that one again on a
 * replay.
 */
#include "Audio/Voices/NonverbalVoicePicker.h"

#include <algorithm>

Asset<SfxAsset> NonverbalVoicePicker::Pick(std::optional<CharacterEmote> emote, bool replay) {
    // A replay ignores the emote. Before the first pick there is nothing to repeat, so it draws as
    // usual.
    if (replay && _lastClip) return _lastClip;
    const auto& clips = _voice.GetClips(emote);
    if (clips.empty()) return {};

    const int count = int(clips.size());
    // Equals count when the last sound isn't among these clips, as after a change of emote; then
    // nothing is left out.
    const int last = int(std::ranges::find(clips, _lastClip.Share(), &Asset<SfxAsset>::Share) - clips.begin());
    const bool avoidsLast = last < count && count > 1;
    int picked = _random.Below(avoidsLast ? count - 1 : count);
    // Draws from one fewer and steps over the last sound, which keeps the odds even. With four
    // clips and last at 1, draws of 0, 1 and 2 become 0, 2 and 3.
    if (avoidsLast && picked >= last) ++picked;
    return _lastClip = clips[std::size_t(picked)];
}
