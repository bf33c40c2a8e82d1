#include "Display/Display.h"
#include "Display/Material.h"

#include <gtest/gtest.h>

namespace {

// Shows whatever items a test gives it.
struct Shown : IVisible {
    std::vector<DrawItem> Items;
    void Show(DrawList& list, const View&) override {
        for (const auto& item : Items) list.Add(item);
    }
};

class DisplayTest : public testing::Test {
protected:
    DisplayTest() { _display.AddToScreen(_shown); }

    Material& Interface() { return _material; }
    Mesh Rectangle(Rect area, Color32 colour) {
        Mesh mesh;
        mesh.Positions = {
            {area.X, area.Y, 0}, {area.X, area.Max().y, 0}, {area.Max().x, area.Max().y, 0}, {area.Max().x, area.Y, 0}};
        mesh.Uvs[0] = {{0, 0, 0, 0}, {0, 1, 0, 0}, {1, 1, 0, 0}, {1, 0, 0, 0}};
        mesh.Colours.assign(4, colour);
        mesh.Indices = {0, 1, 2, 2, 3, 0};
        return mesh;
    }

    Material _material{Shader::FromFile("Assets/Shaders/Interface.glsl")};
    Shown _shown;
    Display _display{std::make_unique<OffscreenSurface>(64, 32)};
};

constexpr Color32 Red{255, 0, 0, 255}, HalfBlue{0, 0, 255, 128};

TEST_F(DisplayTest, DrawsInOrderAndBlends) {
    const auto low = Rectangle({0, 0, 32, 16}, Red), high = Rectangle({0, 0, 16, 32}, HalfBlue);
    _shown.Items = {{.Mesh = &high, .Material = &_material, .Order = 2}, {.Mesh = &low, .Material = &_material, .Order = 1}};
    const auto picture = _display.TakePicture();
    EXPECT_EQ(picture.At(40, 5), 0xff000000) << "black where nothing is";
    EXPECT_EQ(picture.At(24, 24), 0xffff0000) << "y grows upwards on the screen, downwards in the picture";
    EXPECT_EQ(picture.At(8, 24), 0xff7f0080);
}

}  // namespace
