/*
 * Builds a notice from a fixed stack of layers and switches them on and off by style. The
 * constructor makes every layer once; Apply looks the style up in a table, swaps the style's class
 * and displays the layers that the table names. Changing the style therefore never touches what is
 * inside the content layer.
 */
#include "UI/Bulletin/BulletinNotice.h"

namespace {

struct NoticeLook {
    std::string_view Class;
    bool Shadow = false, Border = false, InnerBorder = false, Overlay = false, Pin = false, Corners = false, CornerPins = false;
};

// In the order of BulletinNoticeStyle.
constexpr NoticeLook NoticeLooks[] = {
    {.Class = "bulletin-notice--note", .Shadow = true, .Border = true, .Overlay = true, .Pin = true},
    {.Class = "bulletin-notice--scrap", .Pin = true},
    {.Class = "bulletin-notice--organic", .Border = true, .Overlay = true, .Pin = true},
    {.Class = "bulletin-notice--art-deco", .Border = true, .InnerBorder = true, .Corners = true, .CornerPins = true},
    {.Class = "bulletin-notice--jagged", .Border = true, .Corners = true},
};

const NoticeLook& LookOf(BulletinNoticeStyle style) {
    const auto index = std::size_t(style);
    // A value outside the table falls back to the first look: with five looks, 5 or more gives the
    // note.
    return NoticeLooks[index < std::size(NoticeLooks) ? index : 0];
}

std::shared_ptr<Element> AddLayer(Element& parent, std::string_view className) {
    auto layer = std::make_shared<Element>();
    layer->AddClass(className);
    // Layers don't catch presses themselves.
    layer->SetPicking(PickingMode::Ignore);
    parent.Insert(parent.InnerChildren().size(), layer);
    return layer;
}

}  // namespace

BulletinNotice::BulletinNotice() {
    AddClass("bulletin-notice");
    // The order of these calls is the order of the layers: the content comes after the paper and
    // borders, and before the overlay and pins.
    _shadow = AddLayer(*this, "bulletin-notice-shadow");
    AddLayer(*this, "bulletin-notice-paper");
    _border = AddLayer(*this, "bulletin-notice-border");
    _innerBorder = AddLayer(*this, "bulletin-notice-inner-border");
    _content = AddLayer(*this, "bulletin-notice-content");
    _overlay = AddLayer(*this, "bulletin-notice-overlay");
    _pin = AddLayer(*this, "bulletin-notice-pin");
    for (const std::string side : {"top-left", "top-right", "bottom-left", "bottom-right"}) {
        Element& corner = *_corners.emplace_back(AddLayer(*this, "bulletin-notice-corner"));
        corner.AddClass("bulletin-notice-corner--" + side);
        _cornerPins.push_back(AddLayer(corner, "bulletin-notice-corner-pin"));
    }
    // Apply and not SetStyle, which would do nothing here because _style already starts as Note.
    Apply(BulletinNoticeStyle::Note);
}

void BulletinNotice::Apply(BulletinNoticeStyle style) {
    // Has to happen while _style still names the old look. On the first call the class isn't there
    // yet.
    RemoveClass(LookOf(_style).Class);
    _style = style;
    const NoticeLook& look = LookOf(style);
    AddClass(look.Class);

    _shadow->SetDisplayed(look.Shadow);
    _border->SetDisplayed(look.Border);
    _innerBorder->SetDisplayed(look.InnerBorder);
    _overlay->SetDisplayed(look.Overlay);
    _pin->SetDisplayed(look.Pin);
    for (const auto& corner : _corners) corner->SetDisplayed(look.Corners);
    // These pins are children of the corners, so a look that wants them must display its corners
    // as well.
    for (const auto& pin : _cornerPins) pin->SetDisplayed(look.CornerPins);
}
