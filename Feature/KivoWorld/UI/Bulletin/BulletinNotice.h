#pragma once
#include "Bulletin/IBulletinScreenView.h"
#include "Elements/Element.h"

// The paper of one notice. It has the layers of all styles and displays those that its own uses; the sheet gives them their look.
class BulletinNotice final : public Element {
public:
    BulletinNotice();
    Element& Content() override { return _content ? *_content : *this; }

    BulletinNoticeStyle GetStyle() const { return _style; }
    void SetStyle(BulletinNoticeStyle style) {
        if (style != _style) Apply(style);
    }
    void Apply(BulletinNoticeStyle style);

private:
    std::shared_ptr<Element> _shadow, _border, _innerBorder, _content, _overlay, _pin;
    std::vector<std::shared_ptr<Element>> _corners, _cornerPins;
    BulletinNoticeStyle _style = BulletinNoticeStyle::Note;
};
