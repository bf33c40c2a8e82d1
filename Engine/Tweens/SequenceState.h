#pragma once
#include "Tweens/TweenState.h"

#include <vector>

// Plays other tweens and callbacks along one timeline.
class SequenceState final : public TweenState {
public:
    using TweenState::TweenState;

    // A tween that is put in here no longer plays by itself.
    void Insert(double at, std::shared_ptr<TweenState> tween);
    void InsertCallback(double at, Callback callback);
    void PrependCallback(Callback callback);
    void AppendPause(double seconds) { _lastStart = _length += seconds; }

    double Length() const override;
    double FiniteLength() const override { return _length; }
    double LastStart() const { return _lastStart; }  // of what was inserted last

private:
    struct Item {
        double At;
        std::shared_ptr<TweenState> Tween;
        TweenState::Callback Callback;
    };

    bool Pose(double from, double to, bool firesCallbacks) override;
    void OnKilled() override;
    void Add(Item item);
    void Add(std::ptrdiff_t place, Item item);
    bool Sweep(double to, bool firesCallbacks);
    bool SweepForwards(double to, bool firesCallbacks);
    bool SweepBackwards(double to, bool firesCallbacks);
    void WindTo(double time, long loop);

    static constexpr double BeforeStart = -1;
    std::vector<Item> _items;    // by time
    std::ptrdiff_t _swept = -1;  // the item that is shown or run at present
    double _length = 0, _lastStart = 0;
    double _head = BeforeStart;  // the time within the loop that is shown now
    bool _isEndless = false;
};
