#include "Lifecycle/ActivityLifecycleScope.h"

#include "Display/Display.h"
#include "Lifecycle/ActivityDebugInitializer.h"
#include "Performance/FrameTracker.h"

void ActivityLifecycleScope::Configure(Scope& scope) {
    scope.OnEntryPointFailure([&loop = scope.Get<Loop>()](const std::exception_ptr& failure) { loop.Report(failure); });
    scope.RegisterValue(CancelSource({scope.Ended()}));  // so it is cancelled before anything is disposed
    scope.Register<FrameTracker>().EntryPoint();
    scope.Register<ActivityDebugInitializer>().EntryPoint();
}
