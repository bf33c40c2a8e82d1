#include "UI/Inventory/GetItemView.h"

#include "Elements/Document.h"
#include "Foundation/KivoWorldLog.h"
#include "Scene/SceneObject.h"
#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"
#include "UI/Inventory/ItemPicture.h"
#include "UI/VisualElementExtensions.h"

namespace {

constexpr std::string_view SlidingClass = "get-item--sliding";  // lets the sheet move the ornaments

}  // namespace

void GetItemView::OnCreated() {
    _root = Object().Find<Document>()->Root().shared_from_this();
    _sprite = MandatoryQ<ImageElement>(*_root, "get-item-sprite");
    _root->SetDisplayed(false);
}

void GetItemView::Show(InventorySpriteHandle itemSprite) {
    _sprite->Set<&Style::Translate>(Vector2(0, -_getThresholdPx));
    SetItemPicture(*_sprite, itemSprite);
    _root->SetDisplayed(true);
}

void GetItemView::Hide() {
    _root->SetDisplayed(false);
    _root->RemoveClass(SlidingClass);
    _sprite->Clear<&Style::TransitionProperty>();
    _sprite->Clear<&Style::TransitionDuration>();
    SetItemPicture(*_sprite, nullptr);
}

Task<> GetItemView::WaitForGetAsync(CancelToken token) {
    const CancelSource cancellation({token, Ended()});
    // A transition starts from what the interface has already shown, and its pass comes late in a frame.
    co_await AtPhase(Phase::EndOfFrame, cancellation);
    co_await NextFrame(cancellation);
    _sprite->Set<&Style::TransitionProperty>({PropertyOf<&Style::Translate>()});
    _sprite->Set<&Style::TransitionDuration>({_getAnimationLength});
    _sprite->Set<&Style::Translate>(Vector2(0, 0));
    _root->AddClass(SlidingClass);

    Completion<> slid;
    auto listening = _sprite->On<TransitionEndEvent>(*this, [&slid](TransitionEndEvent&) { slid.Complete(); });
    const Finally stopListening([&listening] { listening.Dispose(); });
    // The learner has the item already: a slide that doesn't end must not end the conversation.
    try {
        co_await WithTimeout(slid.Result(), 2 * _getAnimationLength, Clock::Game).Until(cancellation);
    } catch (const TimedOut&) { KivoWorldLog.Warning("The get-item slide did not end in time; going on without it"); }
}
