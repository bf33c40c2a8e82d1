#pragma once
#include "Maths/Random.h"
#include "Play/Device.h"

#include <functional>
#include <map>

// What every learner can do without a key: come in, read the lists, and find the way out. Throws a Finding when there is none.
class Learner {
public:
    static constexpr double LongestWaySeconds = 60;
    static constexpr double GlanceSeconds = 0.3;  // between two looks while there is nothing to do

    Learner(Device& device, std::uint64_t seed) : _device(device), _random(seed) {}

    // Both go on until the learner stands in the town; false if the world has ended first.
    bool EnterWorld();
    bool ReturnToTown(double seconds = LongestWaySeconds);
    void LeaveWorld(double seconds = LongestWaySeconds);

    // Absent when the list can't be opened now.
    using Tasks = std::map<std::string, bool>;  // whether each is open
    std::optional<Tasks> ReadTasks();
    using Friends = std::map<std::string, int>;  // the hearts of each
    std::optional<Friends> ReadFriends();

    // Every look goes through here, so that a celebration isn't missed.
    Look See();
    const Look& LastLook() const { return _lastLook; }
    int Celebrations() const { return _celebrations; }

    // Each does one thing that the look calls for, or is false.
    bool AnswerPrompt(const Look& look);
    bool CloseScreen(const Look& look);
    bool GoOnTalking(const Look& look);
    bool Tap(const Look& look, std::string_view word);

    Device& GetDevice() { return _device; }
    Random& Chance() { return _random; }
    template <class Items>
    const auto& OneOf(const Items& items) {
        return items[std::size_t(_random.Below(int(std::size(items))))];
    }

private:
    void GoBackUntil(const std::string& goal, double seconds, const std::function<bool(const Look&)>& isThere);
    std::vector<Look> ReadList(const std::string& button, const std::string& exit);

    Device& _device;
    Random _random;
    Look _lastLook;
    int _celebrations = 0;
    bool _isCelebrating = false;
};
