/*
 * Fills, opens and closes the quest panel. UpdateQuests builds one row for each item. Show and
 * Hide both restart _command and start a coroutine on it, so the later call cancels the wait of
 * the earlier one, and both share _transition for their motions. The root is taken off display
 * only when CloseAsync has reached its end.
 */
#include "UI/Quests/QuestModalView.h"

#include "Elements/Documents.h"
#include "Runtime/Engine.h"

#include <ctime>

namespace {

constexpr auto ModalActiveClass = "modal--active";

// Rounded up, in the device's time zone.
long HoursUntilMidnight(Clocks::Date now) {
    const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
    std::tm midnight{};
    localtime_r(&seconds, &midnight);
    // mktime normalises a day past the end of the month: 32 January becomes 1 February.
    ++midnight.tm_mday;
    midnight.tm_hour = midnight.tm_min = midnight.tm_sec = 0;
    midnight.tm_isdst = -1;  // the clocks may change before then
    // At 22:15 there are 1.75 hours left, which gives 2. At 23:00 sharp it is 1.
    return std::chrono::ceil<std::chrono::hours>(std::chrono::system_clock::from_time_t(std::mktime(&midnight)) - now).count();
}

}  // namespace

void QuestModalView::Bind(Element& root) {
    _panel = MandatoryQ(root, "quest-panel");
    _backdrop = MandatoryQ(root, "quest-backdrop");
    _list = MandatoryQ(root, "quest-list");
    _title = MandatoryQ<LabelElement>(root, "quest-title");
    _timer = MandatoryQ<LabelElement>(root, "quest-timer");

    root.SetPicking(PickingMode::Ignore);
    _backdrop->On<ClickEvent>(*this, [this](const ClickEvent& click) {
        // Clicks on elements inside the backdrop, such as the exit button, bubble up to it and
        // must not count as clicks beside the panel.
        if (click.Target == click.Current) BackdropClicked.Raise();
    });
    // Optional, unlike the elements above.
    if (const auto exit = _backdrop->Find<ButtonElement>("quest-exit-button"))
        exit->OnClick(*this, [this] { ExitClicked.Raise(); });
}

void QuestModalView::UpdateQuests(const std::vector<QuestItemData>& items) {
    EnsureBound();
    _list->Clear();
    for (const QuestItemData& item : items) {
        Element& row = _list->Add(_questItemDocument->Make(GetEngine().Get<Documents>().Types()));
        row.AddClass("quest-list-item");
        // Kept in the row's user data, so that the controller lives as long as its row.
        auto& controller = row.UserData.emplace<QuestListItemController>();
        controller.BindVisualElement(row);
        controller.BindData(item, *this, [this](const QuestItemData& clicked) { QuestItemClicked.Raise(clicked); });
    }
}

void QuestModalView::SetTitle(const std::string& title) {
    EnsureBound();
    _title->SetText(title);
}

void QuestModalView::Show() {
    Root().SetDisplayed(true);
    const long hours = HoursUntilMidnight(GetEngine().Get<Loop>().Time().Now());
    _timer->SetText(hours == 1 ? "1 HOUR" : std::to_string(hours) + " HOURS");

    _command.Restart();
    _transition.Cancel();
    // An interrupted motion leaves its width and height on the panel. Without them the layout
    // gives the full size again, which OpenAsync measures a frame later as its target.
    _panel->Clear<&Style::Width>();
    _panel->Clear<&Style::Height>();
    // The rows stay unseen while the panel grows, until RevealRows fades them in.
    for (const auto& row : Rows()) row->Set<&Style::Opacity>(0);
    _backdrop->SetPicking(PickingMode::Position);
    OpenAsync(_command).Forget();
}

Task<> QuestModalView::OpenAsync(CancelToken token) {
    co_await NextFrame(token);  // for the panel's size
    const Vector2 size = _panel->Bounds().Size();
    _panel->AddClass(ModalActiveClass);
    _transition.Begin().Width(_panelWidth, _panel, 0, size.x).Height(_panelHeight, _panel, 0, size.y).Play();
    co_await _transition.ToTaskora(token);
    // After a Hide in the meantime, the rows must not fade in on a closing panel.
    token.ThrowIfCancelled();
    RevealRows();
}

void QuestModalView::RevealRows() {
    _transition.Begin();
    for (int index = 0; const auto& row : Rows()) {
        // With a stagger of 0.12 the first row starts at 0, the second at 0.12 and the third at
        // 0.24.
        const float delay = float(index++) * _itemStagger;
        _transition.Opacity(_itemFade, row, 0, 1, delay).Translate(_itemSlide, row, _itemSlideOffset, {0, 0}, delay);
    }
    _transition.Play();
}

void QuestModalView::Hide() {
    EnsureBound();
    _command.Restart();
    // The backdrop stops taking taps at once, not just when the panel has closed.
    _backdrop->SetPicking(PickingMode::Ignore);
    _panel->RemoveClass(ModalActiveClass);
    CloseAsync(_command).Forget();
}

Task<> QuestModalView::CloseAsync(CancelToken token) {
    // Closing starts from the present size and, below, from each row's present opacity, so a panel
    // that was still opening doesn't jump.
    const Vector2 size = _panel->Bounds().Size();
    _transition.Begin().Width(_panelWidthHide, _panel, size.x, 0).Height(_panelHeightHide, _panel, size.y, 0);
    for (const auto& row : Rows()) _transition.Opacity(_itemFadeHide, row, row->Resolved().Opacity, 0);
    _transition.Play();
    co_await _transition.ToTaskora(token);
    token.ThrowIfCancelled();
    Root().SetDisplayed(false);
}
