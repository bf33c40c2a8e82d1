/*
 * Puts each kind of motion into practice with a tween, sequencers or chains. The direction picks
 * one of two players, or the way in which a single one plays.
 */
#include "AnimSequencer/Controls/PanelMotion.h"

#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"

#include <utility>

void FadeMotion::Play(bool isIn) {
    CutShort(isIn);
    if (!_group) return;
    // Showing starts from transparent, but hiding starts from the alpha the group has. The
    // duration isn't shortened for a fade that has less far to go.
    if (isIn) _group->SetAlpha(0);
    _fade = TweenFactoryProvider::Instance().Factory().DOFade(*_group, isIn ? 1 : 0, isIn ? _inSeconds : _outSeconds);
}

void FadeMotion::CutShort(bool) {
    if (const auto fade = std::exchange(_fade, nullptr)) fade->Kill();
}

void TwoSequencersMotion::Create() {
    _in->Create(true);
    _out->Create(true);
}

void TwoSequencersMotion::Play(bool isIn) {
    if (Of(isIn)) Of(isIn)->PlayFromStart();
}

bool TwoSequencersMotion::IsPlaying(bool isIn) const { return Of(isIn) && Of(isIn)->IsPlaying(); }

void TwoSequencersMotion::CutShort(bool isIn) {
    if (Of(isIn)) Of(isIn)->Skip();
}

void YoyoMotion::Create() { _sequencer->Create(true); }

void YoyoMotion::Play(bool isIn) {
    if (_sequencer) isIn ? _sequencer->PlayForward() : _sequencer->PlayBackwards();
}

void YoyoMotion::CutShort(bool isIn) {
    // The sequencer's end is the shown pose and its start the hidden one, so each direction is cut
    // short towards its own goal.
    if (_sequencer) isIn ? _sequencer->Skip() : _sequencer->Rewind(true);
}

void TwoChainsMotion::Play(bool isIn) {
    if (Of(isIn)) Of(isIn)->Play();
}

bool TwoChainsMotion::IsPlaying(bool isIn) const { return Of(isIn) && Of(isIn)->IsPlaying(); }

void TwoChainsMotion::CutShort(bool isIn) {
    if (Of(isIn)) Of(isIn)->CutShort();
}
