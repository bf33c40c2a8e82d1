/*
 * Keeps the list of viewers and tells them of changed fields. Viewers that are gone are skipped
 * while telling, not removed.
 */
#include "Latchery/Providers/IFieldProvider.h"

#include "Tasks/Guarded.h"

#include <algorithm>

#include <boost/container/small_vector.hpp>

void IFieldProvider::RemoveFieldListener(IFieldViewer& viewer) {
    // Searches from the back, so a viewer added twice loses its latest entry and is still told
    // once.
    const auto last = std::ranges::find(_viewers.rbegin(), _viewers.rend(), Ref(viewer));
    if (last != _viewers.rend()) _viewers.erase(std::next(last).base());
}

void IFieldProvider::Notify(const FieldKey& key) const {
    // A copy, since a viewer that refreshes at once may enable or disable others.
    for (const auto& viewer : boost::container::small_vector<Ref<IFieldViewer>, 16>(_viewers.begin(), _viewers.end()))
        if (const auto alive = viewer.Lock()) {
            IFieldViewer& told = *alive;
            Guarded([&] { told.OnFieldValueChanged(key); }, "The viewer", typeid(told));
        }
}
