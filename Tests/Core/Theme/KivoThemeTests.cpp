/*
 * Switches the theme and checks which colors and sprites come out. The mode and its listeners are
 * shared by the whole process, so both tests end with a Reset.
 */
#include "Assets/RecordAsset.h"
#include "Display/Sprite.h"
#include "Display/Texture.h"
#include "Theme/KivoColor.h"
#include "Theme/KivoSprite.h"
#include "Theme/KivoTheme.h"

#include <gtest/gtest.h>

struct ThemeListener : Living {};

TEST(KivoTheme, ListenersAndAssetsFollowAChange) {
    KivoTheme::Reset();
    const auto listener = MakeAlone<ThemeListener>();
    // Only the light color is given; the dark one is black then.
    const KivoColor color = FromJson<KivoColor>(Json::Object{{"lightColor", "#ff0000"}}, Dialect::Authored);
    std::vector<Color> seen;
    // The conversion to Color happens on each call and picks the variant of the mode just set.
    KivoTheme::Changed().Subscribe(*listener, [&](KivoThemeMode) { seen.push_back(color); });
    KivoTheme::SetMode(KivoThemeMode::Light);
    KivoTheme::SetMode(KivoThemeMode::Dark);
    KivoTheme::SetMode(KivoThemeMode::Dark);
    // One entry: setting the mode that is already in force tells nobody.
    EXPECT_EQ(seen, std::vector{Color::Black});
    KivoTheme::Reset();
    EXPECT_EQ(color.Color(), (Color{1, 0, 0, 1}));
    KivoTheme::SetMode(KivoThemeMode::Dark);
    // Reset also dropped the listener.
    EXPECT_EQ(seen.size(), 1);
    KivoTheme::Reset();
}

TEST(KivoTheme, ASpriteWithoutADarkVariantStays) {
    const auto texture = std::make_shared<Texture>(Picture(1, 1, 0xffffffff));
    const auto light = std::make_shared<Sprite>(texture), dark = std::make_shared<Sprite>(texture);
    KivoTheme::SetMode(KivoThemeMode::Dark);
    EXPECT_EQ((KivoSprite{light, {}}).Sprite(), light);
    EXPECT_EQ((KivoSprite{light, dark}).Sprite(), dark);
    EXPECT_TRUE((KivoSprite{light, dark}).HasDarkMode());
    EXPECT_FALSE((KivoSprite{light, light}).HasDarkMode());
    // A difference this small doesn't count as a variant.
    EXPECT_FALSE((KivoColor{Color::White, {1, 1, 1, 0.999999f}}).HasDarkMode());
    KivoTheme::Reset();
}
