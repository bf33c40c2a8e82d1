// What an animator can do, in a file that many animators share:
//
//   {"parameters": ["speed"], "triggers": ["wave"],
//    "states": [{"name": "Idle", "group": "Standing", "clip": {"motion": "Clips.glb#Idle", "loops": true}}, …],
//    "transitions": [{"from": ["Idle"], "to": "Walk", "when": [{"parameter": "speed", "above": 0.1}], "blend": 0.2},
//                    {"from": ["Standing"], "to": "Wave", "trigger": "wave"},
//                    {"from": ["Wave"], "to": "Idle", "atEnd": true}]}
//
// It begins in the first state. In each frame it takes the first transition that is due, if any.
#pragma once
#include "Animation/AnimationClip.h"
#include "Animation/AnimatorName.h"

#include <optional>

class AnimatorGraph {
public:
    // The file, where everything goes by name.
    struct Description {
        struct State {
            std::string Name;
            std::string Group;  // a name under which transitions can leave several states
            AnimationClip Clip;
            std::string SpeedParameter;   // scales the clip's time
            bool StartsAtRandom = false;  // so that many who play the same loop aren't in step
        };
        // A bool is 0 or 1.
        struct Condition {
            std::string Parameter;
            std::optional<float> Is, Above, Below;
        };
        struct Transition {
            std::vector<std::string> From;  // states and groups; none means any state
            std::string To;
            std::string Trigger;  // is used up. Only a trigger makes a state begin again
            std::vector<Condition> When;
            bool AtEnd = false;  // of the clip
            float Blend = 0;     // seconds
        };

        std::vector<std::string> Parameters, Triggers;  // all begin at 0
        std::vector<State> States;
        std::vector<Transition> Transitions;
    };

    // The same, with states and parameters by their index.
    struct Condition {
        int Parameter;
        std::optional<float> Is, Above, Below;

        bool Holds(float value) const {
            return (!Is || value == *Is) && (!Above || value > *Above) && (!Below || value < *Below);
        }
    };
    struct Transition {
        int To;
        std::optional<int> Trigger;
        std::vector<Condition> When;
        bool AtEnd;
        float Blend;
    };
    struct State {
        AnimatorName Name;
        std::shared_ptr<const AnimationClip> Clip;
        std::optional<int> SpeedParameter;
        bool StartsAtRandom;
        std::vector<Transition> Exits;
    };

    // Throws std::invalid_argument for a name that it doesn't declare.
    explicit AnimatorGraph(Description description);
    AnimatorGraph(const AnimatorGraph&) = delete;
    static std::shared_ptr<AnimatorGraph> Load(Assets& assets, const std::string& path);

    const std::vector<State>& States() const { return _states; }
    std::size_t ParameterCount() const { return _parameters.size(); }  // triggers included
    std::optional<int> FindState(AnimatorName name) const;
    std::optional<int> FindParameter(AnimatorName name) const;

private:
    std::optional<int> RequireParameter(const std::string& name) const;
    void AddTransition(const Description::Transition& described);

    const Description _description;  // holds the texts of the names
    std::vector<AnimatorName> _parameters;
    std::vector<State> _states;
};
