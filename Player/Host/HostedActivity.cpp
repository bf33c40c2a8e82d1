/*
 * Lists the activities that can be started and finds them by name, each with a function that makes
 * its host part, so that callers needn't know the types.
 */
#include "Host/HostedActivity.h"

#include "Chess/ChessHost.h"
#include "Chest/ChestHost.h"
#include "Gallery/GalleryHost.h"
#include "World/WorldHost.h"

#include <algorithm>

// Each T gives a plain function of the same signature, as the pointer MakeHost needs.
template <class T>
static std::shared_ptr<ActivityHost> MakeActivityHost(const Living& owner, EngioModule& module) {
    return MakeShared<T>(owner, module);
}

const std::vector<HostedActivity>& HostedActivity::All() {
    // Made at the first call and const, so pointers to its entries stay good.
    static const std::vector<HostedActivity> all{
        {"world", "KivoWorldActivity", "Town", "Walk around and talk in Spanish", true, MakeActivityHost<WorldHost>},
        {"chess", "ChessActivity", "Chess", "Play a game against the computer", false, MakeActivityHost<ChessHost>},
        {"chest", "UpgradableChestActivity", "Reward chest", "Tap it and see what is inside", false, MakeActivityHost<ChestHost>},
    };
    return all;
}

const HostedActivity* HostedActivity::Find(std::string_view name) {
    // Kept out of All(), and so out of the chooser.
    static const HostedActivity gallery{.Name = "gallery", .MakeHost = MakeActivityHost<GalleryHost>};
    if (name == gallery.Name) return &gallery;
    const auto found = std::ranges::find(All(), name, &HostedActivity::Name);
    return found == All().end() ? nullptr : &*found;
}
