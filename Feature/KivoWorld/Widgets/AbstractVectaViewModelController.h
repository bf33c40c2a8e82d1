#pragma once
#include "Scene/Component.h"
#include "Widgets/VectaWidget.h"

#include <map>

class Canvas;

// Base of components that control a widget through its view model. It binds when the widget has loaded, and keeps the widget
// hidden until EnableWidget(true).
class AbstractVectaViewModelController : public Component {
public:
    Event<> Bound;
    Event<std::string> VectaTriggered;  // with the path of an observed trigger

    const std::shared_ptr<VectaProperties>& ViewModel() const { return _viewModel; }
    bool IsBound() const { return _viewModel != nullptr; }
    VectaWidget* Widget() const { return _widget.Lock().get(); }
    Canvas* GetCanvas() const;
    void EnableWidget(bool enabled);

    // Null while unbound.
    std::shared_ptr<VectaNumber> GetNumber(std::string_view path) const { return Find<VectaNumber>(path); }
    std::shared_ptr<VectaText> GetString(std::string_view path) const { return Find<VectaText>(path); }
    std::shared_ptr<VectaBool> GetBool(std::string_view path) const { return Find<VectaBool>(path); }
    std::shared_ptr<VectaColor> GetColor(std::string_view path) const { return Find<VectaColor>(path); }
    std::shared_ptr<VectaEnum> GetEnum(std::string_view path) const { return Find<VectaEnum>(path); }
    std::shared_ptr<VectaTrigger> GetTrigger(std::string_view path) const { return Find<VectaTrigger>(path); }
    std::shared_ptr<VectaImage> GetImage(std::string_view path) const { return Find<VectaImage>(path); }

    // These do nothing while unbound: set the values again in RefreshWidgetBindings.
    void SetNumber(std::string_view path, float value) { Set(path, value); }
    void SetString(std::string_view path, std::string value) { Set(path, std::move(value)); }
    void SetBool(std::string_view path, bool value) { Set(path, value); }
    void SetColor(std::string_view path, Color value) { Set(path, value); }
    void SetImage(std::string_view path, std::shared_ptr<const Texture> value) { Set(path, std::move(value)); }
    void SetEnum(std::string_view path, std::string valueName) { Set(path, VectaName{std::move(valueName)}); }
    void SetTrigger(std::string_view path);

    // Listens to a trigger that the animation fires. The request outlasts a new binding.
    void ObserveTrigger(const std::string& path, std::function<void()> onTriggered = {});

protected:
    void OnStarted() override;
    void OnDestroyed() final;

    virtual void OnControllerDestroyed() {}
    virtual bool RequiresViewModel() const { return false; }
    virtual void RefreshWidgetBindings() {}  // pushes values to the view model that was just bound
    virtual void DetachBindings() {}         // drops what refers to the previous one
    virtual void OnVectaTrigger(const std::string& /*path*/) {}

private:
    template <class Property>
    std::shared_ptr<Property> Find(std::string_view path) const {
        return _viewModel ? _viewModel->Find<Property>(path) : nullptr;
    }
    template <class T>
    void Set(std::string_view path, T value) {
        if (const auto property = Find<VectaValue<T>>(path)) property->Set(std::move(value));
    }

    VectaWidget* FindWidget();
    void OnWidgetStatusChanged();
    void OnBound();
    void TrySubscribeTrigger(const std::string& path);
    void DetachObservedTriggers();
    void DispatchVectaTrigger(const std::string& path);

    Ref<VectaWidget> _widget;  // the one on this object, unless the template names another
    std::map<std::string, std::vector<std::function<void()>>> _requestedTriggers;
    std::map<std::string, Subscription> _observedTriggers;
    std::shared_ptr<VectaProperties> _viewModel;
    bool _hasBound = false;
    bool _enableRequested = false;

public:
    using Serialised = Members<AbstractVectaViewModelController, &AbstractVectaViewModelController::_widget>;
};
