#include "Host/HostedActivity.h"

#include "Chess/ChessHost.h"
#include "ChessComponents.h"
#include "MockHost/DefaultMockResponder.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"

#include <algorithm>

namespace {

template <class T>
std::shared_ptr<IMockResponder> Make(const Json& payload) {
    if constexpr (std::constructible_from<T, const Json&>)
        return MakeAlone<T>(payload);
    else
        return MakeAlone<T>();
}
void AddNothing(Engine&) {}
void AddChess(Engine& engine) { AddChessComponents(engine.Get<ComponentTypes>()); }

}  // namespace

const std::vector<HostedActivity>& HostedActivity::All() {
    static const std::vector<HostedActivity> all{
        {"world", "KivoWorldActivity", AddNothing, Make<DefaultMockResponder>},
        {"chess", "ChessActivity", AddChess, Make<ChessHost>},
        {"chest", "UpgradableChestActivity", AddNothing, Make<DefaultMockResponder>},
    };
    return all;
}

const HostedActivity* HostedActivity::Find(std::string_view name) {
    const auto found = std::ranges::find(All(), name, &HostedActivity::Name);
    return found == All().end() ? nullptr : &*found;
}
