#include "Widgets/AbstractVectaViewModelController.h"

#include "Canvas/Canvas.h"
#include "Foundation/KivoWorldLog.h"
#include "Scene/SceneObject.h"
#include "Tasks/Guarded.h"

Canvas* AbstractVectaViewModelController::GetCanvas() const {
    const auto widget = _widget.Lock();
    return widget ? widget->Object().FindAbove<Canvas>() : nullptr;
}

void AbstractVectaViewModelController::EnableWidget(bool enabled) {
    if (enabled) _enableRequested = true;
    if (auto* widget = FindWidget()) widget->SetEnabled(enabled);
}

void AbstractVectaViewModelController::SetTrigger(std::string_view path) {
    if (!IsBound())
        return KivoWorldLog.Warning(Object().Name + ": SetTrigger called before view model bound: " + std::string(path));
    if (const auto trigger = GetTrigger(path)) trigger->Fire();
}

void AbstractVectaViewModelController::ObserveTrigger(const std::string& path, std::function<void()> onTriggered) {
    if (path.empty()) return;
    auto& callbacks = _requestedTriggers[path];
    if (onTriggered) callbacks.push_back(std::move(onTriggered));
    TrySubscribeTrigger(path);
}

void AbstractVectaViewModelController::OnStarted() {
    auto* widget = FindWidget();
    if (!widget) return;
    widget->StatusChanged.Subscribe(*this, [this] { OnWidgetStatusChanged(); });
    Bound.Subscribe(*this, [this] { OnBound(); });
    if (widget->Status() == VectaStatus::Uninitialized && !widget->Asset().empty())
        widget->Load(widget->Asset(), widget->ArtboardName(), widget->StateMachineName());
    // A hidden widget isn't advanced, so it wouldn't load until it is shown, and would miss what it is told then.
    if (!widget->IsEnabled() && widget->Status() == VectaStatus::Loading) widget->Advance(0);
    OnWidgetStatusChanged();
}

void AbstractVectaViewModelController::OnDestroyed() {
    DetachObservedTriggers();
    OnControllerDestroyed();
}

VectaWidget* AbstractVectaViewModelController::FindWidget() {
    if (!_widget) _widget = Object().Find<VectaWidget>();
    return Widget();
}

void AbstractVectaViewModelController::OnWidgetStatusChanged() {
    const auto widget = _widget.Lock();
    if (!widget || widget->Status() != VectaStatus::Loaded) return;
    const auto viewModel = widget->ViewModelInstance();
    if (!viewModel) {
        if (RequiresViewModel())
            KivoWorldLog.Error(Object().Name +
                               ": expected a ViewModelInstance but none was bound. Check the widget's Data Binding Mode and that "
                               "the artboard has a default view model.");
        return;
    }
    if (viewModel == _viewModel) return;
    if (_viewModel) {
        DetachBindings();
        DetachObservedTriggers();
    }
    _viewModel = viewModel;
    RefreshWidgetBindings();
    for (const auto& [path, callbacks] : _requestedTriggers) TrySubscribeTrigger(path);
    Bound.Raise();
}

void AbstractVectaViewModelController::OnBound() {
    if (std::exchange(_hasBound, true)) return;
    if (!_enableRequested) EnableWidget(false);
}

void AbstractVectaViewModelController::TrySubscribeTrigger(const std::string& path) {
    if (!IsBound() || _observedTriggers.contains(path)) return;
    const auto trigger = GetTrigger(path);
    if (!trigger) return KivoWorldLog.Error(Object().Name + ": no trigger property '" + path + "' on the bound view model.");
    _observedTriggers[path] = trigger->Fired.Subscribe(*this, [this, path] { DispatchVectaTrigger(path); });
}

void AbstractVectaViewModelController::DetachObservedTriggers() {
    for (auto& [path, subscription] : std::exchange(_observedTriggers, {})) subscription.Dispose();
}

void AbstractVectaViewModelController::DispatchVectaTrigger(const std::string& path) {
    for (const auto& callback : std::vector(_requestedTriggers[path]))  // a callback may observe more
        Guarded(callback, "A callback of " + path);
    OnVectaTrigger(path);
    VectaTriggered.Raise(path);
}
