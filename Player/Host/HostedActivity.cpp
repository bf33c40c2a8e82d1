#include "Host/HostedActivity.h"

#include "MockHost/DefaultMockResponder.h"

#include <algorithm>

namespace {

template <class T>
std::shared_ptr<IMockResponder> Make() {
    return MakeAlone<T>();
}
void AddNothing(ComponentTypes&) {}

}  // namespace

const std::vector<HostedActivity>& HostedActivity::All() {
    static const std::vector<HostedActivity> all{
        {"world", "KivoWorldActivity", AddNothing, Make<DefaultMockResponder>},
        {"chess", "ChessActivity", AddNothing, Make<DefaultMockResponder>},
        {"chest", "UpgradableChestActivity", AddNothing, Make<DefaultMockResponder>},
    };
    return all;
}

const HostedActivity* HostedActivity::Find(std::string_view name) {
    const auto found = std::ranges::find(All(), name, &HostedActivity::Name);
    return found == All().end() ? nullptr : &*found;
}
