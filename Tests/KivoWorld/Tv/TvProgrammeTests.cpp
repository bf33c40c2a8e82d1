/*
 * Checks what the TV plays: how shows follow each other, how captions and stills are timed, and
 * what remains on the screen between visits. The tests add shows as small scripts, switch the TV
 * on, press the arrows and read back caption, title and texture name. Stills come from the
 * fixture's catalog, where "one" has the still a, "two" has b and c, and "flawed" contains an
 * address that fails. Two plain tests cover the key lookup and the reading time without a world.
 */
#include "KivoWorld/Tv/TvFixture.h"
#include "Tv/TvImageCatalog.h"
#include "Tv/TvScreenPresenter.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct TvProgrammeTest : TvFixture {
    // The TV is already running when a test adds its shows, so they arrive as changes to a live
    // registry.
    TvProgrammeTest() { LaunchWithTv(); }
    std::string Title() { return Controls().Find<LabelElement>()->Text(); }
};

TEST(TvImageCatalog, KeysAreTrimmedButKeepTheirCase) {
    TvImageCatalog catalog;
    catalog.SetEntries({{"old", {"x"}}});
    // A second call replaces the whole catalog, so "old" is gone. "sun" and " sun " trim to the
    // same key and the later one wins. Keys that are blank, or that have no addresses, are not
    // kept.
    catalog.SetEntries({{"sun", {"x"}}, {" sun ", {"a", "b"}}, {"empty", {}}, {" ", {"c"}}});
    EXPECT_THAT(*catalog.TryGetUrls("\tsun"), ElementsAre("a", "b"));
    for (const char* key : {"Sun", "empty", "", " ", "old"}) EXPECT_EQ(catalog.TryGetUrls(key), nullptr) << key;
}

TEST(TvCaptions, TheReadingTimeCountsUtf16UnitsWithinItsLimits) {
    // The third text has 47 letters, one unit for ñ and two for the sheep: 50 units and thus 3 s,
    // like the second. It would be 53 in UTF-8 bytes and 49 in code points.
    const std::pair<std::string, double> cases[] = {
        {"", 1.5}, {std::string(50, 'a'), 3}, {std::string(47, 'a') + "ñ🐑", 3}, {std::string(200, 'a'), 8}};
    for (const auto& [text, seconds] : cases) EXPECT_DOUBLE_EQ(TvScreenPresenter::EstimateReadDuration(text), seconds) << text;
}

TEST_F(TvProgrammeTest, ShowsGoRoundAndTheLastOneStaysOn) {
    AddShow("first", "tv_channel: news\ntv_image: one", "Uno");
    AddShow("second", "tv_channel: music\ntv_image: two", "Dos");
    AddShow("third", "tv_channel: travel", "Tres");
    int changes = 0;
    Get<ITvScreenPresenter>().RestingShowChanged().Subscribe(World(), [&](const std::string&) { ++changes; });
    EXPECT_EQ(Still(), "a");

    SwitchOn();
    // Left from the first show wraps to the third, which has no image key and leaves the screen
    // black. Right wraps back to the first.
    const std::tuple<PaginationDirection, const char*, const char*, const char*> presses[] = {
        {PaginationDirection::Left, "Canal Viajes", "Tres", "black"},
        {PaginationDirection::Right, "Noticias del pueblo", "Uno", "a"},
        {PaginationDirection::Right, "Canal Música", "Dos", "b"}};
    for (const auto& [direction, title, caption, still] : presses) {
        Press(direction);
        EXPECT_EQ(std::tuple(Title(), Caption(), Still()), std::tuple(title, caption, still));
    }
    SwitchOff();
    // Either still will do, since the two of this show take turns.
    EXPECT_THAT(Still(), testing::AnyOf("b", "c"));
    // b and c belong to the show that stayed on; the still of the first show must have been
    // released.
    EXPECT_EQ(Get<TvStillLoader>().Held(), 2) << "only the resting stills";

    SwitchOn();
    EXPECT_EQ(Caption(), "Dos");
    EXPECT_EQ(changes, 4);
}

TEST_F(TvProgrammeTest, CaptionsAndStillsKeepTheirOwnPaceAndTheLastCaptionStays) {
    AddShow("show", "tv_channel: news\ntv_image: two", "Hola\nAdiós");
    SwitchOn();
    // The times add up to 1.4, 1.7, 3.2 and 6.2 s. "Hola" gives way after the minimum reading time
    // of 1.5 s, and the stills change on a clock of their own, going from c back to b.
    const std::tuple<double, const char*, const char*> moments[] = {
        {1.4, "Hola", "b"}, {0.3, "Adiós", "b"}, {1.5, "Adiós", "c"}, {3, "Adiós", "b"}};
    for (const auto& [seconds, caption, still] : moments) {
        Run(seconds);
        EXPECT_EQ(std::pair(Caption(), Still()), (std::pair<std::string, std::string>(caption, still)));
    }
    // The full width of the square is used but two thirds of its height, so the picture is cropped
    // rather than stretched.
    EXPECT_THAT(Screen().GetVector("_ImageFit").y, testing::FloatEq(1 / 1.5f)) << "a square covers the screen";
    EXPECT_EQ(Screen().GetVector("_ImageFit").x, 1);
}

TEST_F(TvProgrammeTest, AFaultyShowIsReportedAndTheNextOnePlays) {
    AddShow("a_good", "tv_channel: news\ntv_image: one", "Bien");
    const std::tuple<const char*, const char*, const char*, const char*> cases[] = {
        {"b1", "tv_image: one", "Hola", "TV node 'b1' belongs to no channel"},
        {"b2", "tv_channel: news", "<<end>>", "TV node 'b2' produced no content"},
        {"b3", "tv_channel: news\ntv_image: other", "Hola", "No TV images are mapped to key (other)"},
        {"b4", "tv_channel: news\ntv_image: flawed", "Hola", "Failed to load TV images for key (flawed)"},
        {"b5", "tv_channel: news", "> Sí\n> No", "TV"}};
    for (const auto& [name, headers, lines, error] : cases) AddShow(name, headers, lines);

    SwitchOn();
    // Each press reaches the next faulty show, and TakeErrors empties the log so that an error
    // can't count for a later case.
    for (const auto& [name, headers, lines, error] : cases) {
        Press(PaginationDirection::Right);
        EXPECT_THAT(Log.TakeErrors(), testing::Contains(HasSubstr(error))) << name;
    }
    // One broken address spoils the whole set: d and e are not kept, and the good show's still is
    // gone as well. The next press wraps round to it and loads it again.
    EXPECT_EQ(Get<TvStillLoader>().Held(), 0);
    Press(PaginationDirection::Right);
    EXPECT_EQ(Caption(), "Bien");
    EXPECT_EQ(Still(), "a");
}

TEST_F(TvProgrammeTest, WithNothingOnAMessageShowsAndAnyActionLeaves) {
    EXPECT_EQ(Still(), "off");
    SwitchOn();
    EXPECT_THAT(Caption(), HasSubstr("Nothing on"));
    EXPECT_TRUE(Document().HasClass("tv-message"));
    // No show can be turned to, so an arrow ends the visit just as the back button would.
    Press(PaginationDirection::Left);
    RunUntil([&] { return !IsVisiting(); });
    EXPECT_EQ(Still(), "off");
}

TEST_F(TvProgrammeTest, RestingStillsThatFailToLoadAreTriedAgainAndOthersAreKept) {
    AddShow("b", "tv_channel: news\ntv_image: one");
    Publish(NarrelProjectRegistryChangedSignal{});
    // Loaded also counts stills that have since been released, so 1 proves that the second notice
    // loaded nothing anew.
    EXPECT_EQ(Get<TvStillLoader>().Loaded.size(), 1u);

    AddShow("a", "tv_channel: news\ntv_image: flawed");
    Publish(NarrelProjectRegistryChangedSignal{});
    EXPECT_THAT(Log.TakeErrors(),
                testing::AllOf(testing::SizeIs(2), testing::Each(HasSubstr("resting TV stills for 'kivomart'"))));
    EXPECT_EQ(Still(), "off");
}

}  // namespace
