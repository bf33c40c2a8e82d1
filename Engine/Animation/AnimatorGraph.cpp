/*
 * Compiles a description, which refers to states and parameters by name, into states that refer to
 * them by index. Parameters come first, then states, then transitions, since each step looks up
 * names from those before it. An unknown name throws std::invalid_argument, which Load turns into
 * an AssetError with the file's path.
 */
#include "Animation/AnimatorGraph.h"

#include "Assets/RecordAsset.h"

#include <algorithm>

AnimatorGraph::AnimatorGraph(Description description) : _description(std::move(description)) {
    if (_description.States.empty()) throw std::invalid_argument("there must be a state to begin in");
    _parameters.assign(_description.Parameters.begin(), _description.Parameters.end());
    // Triggers share one numbering with the parameters: after two parameters, the first trigger
    // has index 2.
    _parameters.insert(_parameters.end(), _description.Triggers.begin(), _description.Triggers.end());
    for (const auto& state : _description.States)
        _states.push_back({.Name = state.Name,
                           .Clip = std::make_shared<AnimationClip>(state.Clip),
                           .SpeedParameter = RequireParameter(state.SpeedParameter),
                           .StartsAtRandom = state.StartsAtRandom});
    for (const auto& transition : _description.Transitions) AddTransition(transition);
}

std::shared_ptr<AnimatorGraph> AnimatorGraph::Load(Assets& assets, const std::string& path) try {
    return std::make_shared<AnimatorGraph>(std::move(*LoadRecord<Description>(assets, path)));
} catch (const std::invalid_argument& error) { throw AssetError(assets.PathOf(path) + ": " + error.what()); }

std::optional<int> AnimatorGraph::FindState(AnimatorName name) const {
    const auto found = std::ranges::find(_states, name, &State::Name);
    return found == _states.end() ? std::nullopt : std::optional(int(found - _states.begin()));
}

std::optional<int> AnimatorGraph::FindParameter(AnimatorName name) const {
    const auto found = std::ranges::find(_parameters, name);
    return found == _parameters.end() ? std::nullopt : std::optional(int(found - _parameters.begin()));
}

// Nothing for an empty name.
std::optional<int> AnimatorGraph::RequireParameter(const std::string& name) const {
    const auto parameter = FindParameter(name);
    if (!parameter && !name.empty()) throw std::invalid_argument("there is no parameter \"" + name + "\"");
    return parameter;
}

void AnimatorGraph::AddTransition(const Description::Transition& described) {
    const auto to = FindState(described.To);
    if (!to) throw std::invalid_argument("there is no state \"" + described.To + "\"");
    Transition transition{*to, RequireParameter(described.Trigger), {}, described.AtEnd, described.Blend};
    for (const auto& condition : described.When) {
        // Checked here because RequireParameter returns nothing for an empty name, and its result
        // is dereferenced below.
        if (condition.Parameter.empty())
            throw std::invalid_argument("a condition of \"" + described.To + "\" names no parameter");
        transition.When.push_back({*RequireParameter(condition.Parameter), condition.Is, condition.Above, condition.Below});
    }

    const auto answersTo = [](const Description::State& state, const std::string& name) {
        return state.Name == name || state.Group == name;
    };
    // A misspelt source would otherwise just never match.
    for (const auto& name : described.From)
        if (std::ranges::none_of(_description.States, [&](const auto& state) { return answersTo(state, name); }))
            throw std::invalid_argument("there is no state or group \"" + name + "\"");

    // States and their descriptions share indices, as the constructor adds them in order.
    for (int from = 0; from < std::ssize(_states); ++from) {
        const bool isNamed =
            std::ranges::any_of(described.From, [&](const auto& name) { return answersTo(_description.States[from], name); });
        // An empty From means every state. A state may lead to itself only by a trigger, since a
        // condition that goes on holding would restart it each frame. Of states A, B and C, a
        // transition to B with an empty From and no trigger is added to A and C.
        if ((isNamed || described.From.empty()) && (from != *to || transition.Trigger)) _states[from].Exits.push_back(transition);
    }
}
