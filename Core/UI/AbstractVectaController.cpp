/*
 * Feeds bools, numbers and triggers to a widget's state machine. The setters act on an input
 * directly if they are given one, and otherwise keep the value under its name. When the widget
 * reports that it has loaded, the bindings are looked up first and the kept values are then handed
 * over.
 */
#include "UI/AbstractVectaController.h"

#include "Widgets/VectaWidget.h"

#include <algorithm>

void AbstractVectaController::OnStarted() {
    const auto widget = _widget.Lock();
    if (!widget) return;
    // The widget may have loaded already, in which case no change of status would bring the kept
    // values across.
    OnStatusChanged();
    _statusChanged = widget->StatusChanged.Subscribe(*this, [this] { OnStatusChanged(); });
}

void AbstractVectaController::OnStatusChanged() {
    const auto widget = _widget.Lock();
    if (!widget || widget->Status() != VectaStatus::Loaded) return;
    // Comes before the values, so that the derived class holds the new inputs by the time they
    // take effect.
    RefreshWidgetBindings();
    const VectaProperties& inputs = *widget->StateMachine();
    // Walks a copy, because setting an input may lead back to Keep, which can move the vector's
    // elements. Names that the widget lacks are passed over.
    for (const auto& [name, value] : std::vector(_values)) {
        if (const auto* number = std::get_if<float>(&value)) {
            if (const auto input = inputs.GetNumber(name)) input->Set(*number);
        } else if (const auto* flag = std::get_if<bool>(&value)) {
            if (const auto input = inputs.GetBool(name)) input->Set(*flag);
        } else if (const auto input = inputs.GetTrigger(name)) {
            input->Fire();
        }
    }
}

// One entry for each name: the latest value wins but keeps its first place in the order, and a
// trigger kept twice fires once per load.
void AbstractVectaController::Keep(std::string name, Value value) {
    const auto kept = std::ranges::find(_values, name, &std::pair<std::string, Value>::first);
    if (kept != _values.end())
        kept->second = value;
    else
        _values.emplace_back(std::move(name), value);
}

void AbstractVectaController::SetBool(const std::shared_ptr<VectaBool>& input, bool value, const Name& name) {
    input ? input->Set(value) : Keep(name(), value);
}
void AbstractVectaController::SetNumber(const std::shared_ptr<VectaNumber>& input, float value, const Name& name) {
    input ? input->Set(value) : Keep(name(), value);
}
void AbstractVectaController::SetTrigger(const std::shared_ptr<VectaTrigger>& input, const Name& name) {
    input ? input->Fire() : Keep(name(), {});
}
