#include "Lifecycle/ActivityLifecycleScope.h"

#include "Display/Display.h"
#include "Lifecycle/ActivityDebugInitializer.h"
#include "Logging/Log.h"
#include "Performance/FrameTracker.h"

void ActivityLifecycleScope::Configure(Scope& scope) {
    scope.OnEntryPointFailure([](std::exception_ptr failure) { Log::Engine().Exception(failure); });
    scope.RegisterValue(CancelSource({scope.GetLife()->Ended}));  // so it is cancelled before anything is disposed
    scope.Register<FrameTracker>().EntryPoint();
    scope.Register<ActivityDebugInitializer>().EntryPoint();
}
