#pragma once
#include "Narrel/NarrelFunctions.h"
#include "Narrel/NarrelVariables.h"

#include <functional>
#include <map>
#include <unordered_map>

struct NarrelLine {
    std::string LineId;
    std::vector<std::string> Substitutions;
};

struct NarrelOption {
    int Id = 0;  // unique among the options shown together
    NarrelLine Line;
    bool IsAvailable = true;
};

// What a machine reports while it runs. Handlers are called in the middle of a step, so they must not call the machine.
struct NarrelHandlers {
    std::function<void(const NarrelLine&)> Line;
    std::function<void(const std::vector<NarrelOption>&)> Options;
    std::function<void(const std::string& text)> Command;
    std::function<void(const std::string& node)> NodeStarted;
    std::function<void(const std::string& node)> NodeCompleted;
    std::function<void()> DialogueCompleted;
    std::function<void(const std::string&)> Debug;
    std::function<void(const std::string&)> Error;
};

// Runs the nodes of a program, one piece of content at a time. Never throws: a script that can't go on reports an error and
// stops.
class NarrelMachine final : INarrelSmartVariables {
public:
    NarrelMachine(INarrelVariables& variables, NarrelHandlers handlers);
    ~NarrelMachine() override;
    NarrelMachine(const NarrelMachine&) = delete;

    NarrelFunctions Functions;

    void SetProgram(std::shared_ptr<const NarrelProgram> program);
    const NarrelProgram& Program() const { return *_program; }
    const NarrelNode* FindNode(const std::string& name) const;

    bool IsRunning() const { return _node != nullptr; }
    // Goes on at the start of the node; false when there is none of that name.
    bool SetNode(const std::string& name);
    // Runs until one line, one command, one set of options or the end was reported. After too many steps without any of
    // these it returns, and the next call goes on.
    void Continue();
    void SelectOption(int id);
    void Stop();

private:
    struct PendingOption {
        NarrelOption Option;
        int Destination;
    };

    bool TryCompute(const std::string& name, NarrelValue& value) override;
    template <class Step>
    void Run(const Step& step);
    void RunSteps();
    NarrelValue Read(const std::string& variable) const;
    std::vector<NarrelValue> Take(int count);
    bool TakeCondition();
    std::vector<std::string> TakeTexts(int count);
    void Fail(const std::string& why);

    INarrelVariables& _variables;
    NarrelHandlers _handlers;
    std::shared_ptr<const NarrelProgram> _program = std::make_shared<NarrelProgram>();
    std::unordered_map<std::string_view, const NarrelNode*> _nodes;

    const NarrelNode* _node = nullptr;
    std::size_t _next = 0;
    bool _started = false;   // the node's start was reported
    bool _reported = false;  // this call of Continue has its content
    bool _spins = false;     // the long run without content was reported already
    bool _waitsForOption = false;
    std::vector<NarrelValue> _stack;
    std::vector<PendingOption> _options;
    std::map<std::string, NarrelValue> _computed;  // while a smart variable is being computed: it and those that it needs
};
