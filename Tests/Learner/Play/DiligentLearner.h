#pragma once
#include "Play/AnswerKey.h"
#include "Play/Learner.h"

#include <deque>
#include <set>

// Does all that the town has to offer, by the answer keys. It decides from each look anew, so it can take over at any moment.
class DiligentLearner {
public:
    DiligentLearner(Learner& learner, const std::vector<AnswerKey>& keys)
        : _learner(learner), _device(learner.GetDevice()), _keys(keys) {}

    enum class State { Busy, Done, Outside };
    // Takes one look, and does what it calls for.
    State Step();
    // After anything that it didn't do itself: it begins the quest again, and doesn't count that as a failure.
    void LoseTrack();
    // Whether it has worked on a task since it last lost track.
    bool HasWorkedOnTask() const;
    // Nothing shows whether a chat has counted, so each is tried once, until this is called.
    void ForgetChats() { _chats.clear(); }

    // Takes a way that belongs to no quest, as soon as its character has no task open. It may lead nowhere.
    // An earlier wish goes first.
    void Wish(const AnswerKey& pastime) { _wish = _wish ? _wish : &pastime; }
    bool HasArrived() const { return _isAtLeisure && _steps.empty(); }

    // It then takes the cards that a character offers in place of a talk, and chooses what the key would have it say.
    bool IsSilent = false;
    // Called in the town, before each quest.
    std::function<void()> BetweenQuests = [] {};

private:
    using Verb = AnswerKey::Step::Verb;

    bool Talk(const Look& look);
    bool Choose(const Look& look);
    bool ChooseInSilence(const Look& look);
    bool Speak(const Look& look);
    bool UseScreen(const Look& look);
    bool TurnPagesTo(const std::string& text);
    bool CollectGems(const Look& look);
    void Visit(const Look& look);
    bool BeginNextQuest();
    bool WaitForCelebration();
    const AnswerKey* ChooseNextQuest(const std::optional<Learner::Tasks>& tasks);
    // The first of the steps that lead up to the next visit for which `fits` holds; it and those before it are done then.
    std::optional<std::string> Take(Verb verb, const std::function<bool(const std::string&)>& fits);

    Learner& _learner;
    Device& _device;
    const std::vector<AnswerKey>& _keys;

    const AnswerKey *_quest = nullptr, *_wish = nullptr;
    bool _isAtLeisure = false;           // the quest is a pastime
    std::deque<AnswerKey::Step> _steps;  // what is left of it
    std::map<const AnswerKey*, int> _attempts;
    std::set<const AnswerKey*> _chats;
    std::set<std::string> _triedGems;  // by id
    double _busyAt = 0;                // when it last had something to do
    int _misses = 0;                   // of the visit that is due
};
