#pragma once

// Counts what moves on one board; how often it has to be drawn depends on that.
class ChessBoardAnimationRegistry {
public:
    bool HasActiveMotion() const { return _activeCount > 0; }
    bool HasAmbientMotion() const { return _ambientCount > 0; }

    void NotifyAnimationStarted(bool ambient) { ++(ambient ? _ambientCount : _activeCount); }
    void NotifyAnimationFinished(bool ambient) { --(ambient ? _ambientCount : _activeCount); }

private:
    int _activeCount = 0;
    int _ambientCount = 0;
};
