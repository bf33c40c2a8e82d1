#pragma once
#include "Play/DiligentLearner.h"

// Gets on with a quest for a while, and then does anything at all, without waiting for whatever is going on.
class RestlessLearner {
public:
    RestlessLearner(Learner& learner, const std::vector<AnswerKey>& keys)
        : _learner(learner), _device(learner.GetDevice()), _chance(learner.Chance()), _diligent(learner, keys) {}

    // A few steps by the answer key, and a few whims. It ends with no finger down, the host not paused, the microphone working.
    void PlayRound(double secondsLeft);
    // Rusk invites to it in his small talk, which comes only when he has no quest to offer.
    void LikeWordSort() { _likesWordSort = true; }

private:
    void Concentrate(double seconds);
    void Fidget();

    // The whims.
    void TapControl(const Look& look);
    void TapScenery(const Look& look);
    void TapAnywhere(const Look& look);
    void TapAgainAndAgain(const Look& look);
    void TapWithTwoFingers(const Look& look);
    void Swipe(const Look& look);
    void Pinch(const Look& look);
    void RestFinger(const Look& look);
    void GoBack(const Look& look);
    void Babble(const Look& look);
    void Linger(const Look& look);
    void SwitchTheme(const Look& look);
    void TroubleMicrophone(const Look& look);
    void Pause(const Look& look);
    void Restart(const Look& look);

    Vector2 PlaceOf(const Look& look, const std::function<bool(const Look::Thing&)>& isMeant);
    Vector2 PlaceOfControl(const Look& look);
    Vector2 PlaceOfAnything(const Look& look);
    Vector2 Anywhere() { return {_chance.Part(), _chance.Part()}; }
    void Touch(const char* phase, Vector2 place, int finger = 0);
    void Tap(Vector2 place) { Touch("tap", place); }
    void LiftRestingFinger();
    bool OneIn(int count) { return _chance.Below(count) == 0; }

    Learner& _learner;
    Device& _device;
    Random& _chance;
    DiligentLearner _diligent;
    std::optional<Vector2> _restingFinger;
    bool _isMicrophoneTroubled = false, _likesWordSort = false;
};
