// A panel that tests write to and step by hand. Its letters are real, so sizes of texts are only compared with each other.
#pragma once
#include "Elements/ButtonElement.h"
#include "Elements/LabelElement.h"
#include "Elements/Panel.h"
#include "Elements/StyleSheet.h"
#include "Text/TextEngine.h"

#include <gtest/gtest.h>

class PanelTest : public testing::Test {
protected:
    PanelTest() { _panel.SetSize({400, 800}, 2); }

    void Sheet(std::string_view text) { _panel.Top().AddSheet(StyleSheet::Parse(text, "Test.css")); }
    void Step(double seconds = 0.1) { _panel.Update(_now += seconds); }

    template <class T = Element>
    std::shared_ptr<T> Add(std::string_view className, Element* parent = nullptr) {
        auto made = (parent ? *parent : _panel.Top()).AddNew<T>();
        made->AddClass(className);
        return made;
    }

    TextEngine _text;
    Panel _panel{_text};
    double _now = 100;
};

inline void PrintTo(const Rect& rect, std::ostream* out) {
    *out << "(" << rect.X << ", " << rect.Y << ") " << rect.Width << " x " << rect.Height;
}
