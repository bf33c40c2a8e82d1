// Base of components that control one widget. A widget loads after its object, so values that were set before are kept by name
// and handed over each time that the widget has loaded.
#pragma once
#include "Scene/Component.h"
#include "Widgets/VectaWidget.h"

#include <functional>
#include <variant>

class AbstractVectaController : public Component {
public:
    VectaWidget* Widget() const { return _widget.Lock().get(); }

protected:
    void SetWidget(VectaWidget* widget) { _widget = widget; }  // before it starts

    void OnStarted() override;
    void OnDestroyed() override { _statusChanged.Dispose(); }

    // Looks up the inputs and properties of the widget that was just loaded.
    virtual void RefreshWidgetBindings() = 0;

    // The name is asked for only when there is no input yet.
    using Name = std::function<std::string()>;
    void SetBool(const std::shared_ptr<VectaBool>& input, bool value, const Name& name);
    void SetNumber(const std::shared_ptr<VectaNumber>& input, float value, const Name& name);
    void SetTrigger(const std::shared_ptr<VectaTrigger>& input, const Name& name);

private:
    using Value = std::variant<std::monostate, bool, float>;  // none: a trigger
    void OnStatusChanged();
    void Keep(std::string name, Value value);

    Ref<VectaWidget> _widget;
    std::vector<std::pair<std::string, Value>> _values;
    Subscription _statusChanged;

public:
    using Serialised = Members<AbstractVectaController, &AbstractVectaController::_widget>;
};
