/*
 * Checks how an item picture gets from a catalog entry to a decoded texture: descriptors pick a
 * URL, the loader asks the file cache or downloads, and the decoder turns the bytes into a
 * Texture. The fixture serves pictures from a route of its own and counts the requests, so a test
 * can tell a cached load from a new download. Cache files are written after a load has returned,
 * which is why tests wait for them with RunUntil. Failures come back as null, and their reasons
 * are read from the log.
 */
#include "Content/ContentServerResponse.h"
#include "Display/Sprite.h"
#include "Display/Texture.h"
#include "Inventory/Art/RemoteInventorySpriteCatalog.h"
#include "Inventory/Art/SpriteFileCache.h"
#include "Inventory/IInventorySpriteRegistry.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Loop/ThreadPool.h"
#include "Storage/Files.h"
#include "Storage/Folders.h"

#include <atomic>

namespace {

namespace fs = std::filesystem;
using testing::Contains;
using testing::ElementsAre;
using testing::StartsWith;

TEST(RemoteInventorySpriteCatalog, FallsBackToPicturesWithFewerDescriptors) {
    KeptLog log;
    RemoteInventorySpriteCatalog catalog;
    // Descriptors are compared without regard to case, spaces or a trailing comma, so "color=red
    // ," repeats "Color=Red". The first entry stays and the repeat is logged.
    catalog.SetEntries(
        {{"Hat", "", "plain"}, {"hat", "Color=Red", "red"}, {"hat", "color=red ,", "again"}, {"ball", "color=red", "ball"}});
    EXPECT_THAT(log.TakeErrors(), ElementsAre("Duplicate sprite entry (color=red) for item (hat)"));
    // No entry knows size, so the lookup drops it and finds color=red. With blue, the next line
    // falls back to the entry without descriptors.
    EXPECT_EQ(catalog.TryResolveUrl("HAT", {{"color", "red"}, {"size", "big"}}), "red");
    EXPECT_EQ(catalog.TryResolveUrl("hat", {{"color", "blue"}}), "plain");
    // The fallback only drops descriptors and never adds them: a ball without a color does not
    // match the red one.
    EXPECT_EQ(catalog.TryResolveUrl("ball", {}), std::nullopt);
}

// Builds the 16 bytes before the blocks: four of signature, three block sizes, then width, height
// and a depth of 1 in three bytes each, lowest first. The cast to char keeps the low eight bits,
// so 16385 becomes 1, 64, 0.
std::string AstcHeader(int blockWidth, int blockHeight, int blockDepth, int width, int height) {
    std::string header = "\x13\xab\xa1\x5c";
    for (const int byte : {blockWidth, blockHeight, blockDepth, width, width >> 8, 0, height, height >> 8, 0, 1, 0, 0})
        header += char(byte);
    return header;
}

struct ItemArtTest : WorldFixture {
    ItemArtTest() {
        // The request is counted before the name is looked up, so a 404 counts as a download too.
        Backend.Routes().Add("GET", "/pictures/{0}", Caller::Anybody, [this](const BackendCall& call) {
            ++Downloads;
            const auto found = Served.find(call.Arguments[0]);
            return found == Served.end() ? BackendAnswer(404) : BackendAnswer(200, found->second);
        });
        Launch();
        // Drops whatever the launch logged, since several tests compare the log exactly.
        Log.TakeErrors();
    }
    std::string Url(const std::string& name) const { return Backend.HttpOrigin() + "/pictures/" + name; }
    Task<InventorySpriteHandle> Load(const std::string& name, CancelToken token = {}) {
        return Get<IRemoteSpriteLoader>().LoadAsync(Url(name), std::move(token));
    }
    // The cast to a reference throws if another cache class is registered, so a test cannot go on
    // with the wrong one.
    SpriteFileCache& Cache() const { return dynamic_cast<SpriteFileCache&>(Get<ISpriteFileCache>()); }
    std::shared_ptr<Texture> Decode(const std::string& bytes) { return Await(Get<ITextureDecoder>().DecodeAsync(bytes)); }

    const std::string Png = ReadFile("Assets/Backend/Art/Items/bread.png").value();
    // Built from Png, so it has to be declared after it. "cut" arrives with status 200 but ends in
    // mid-picture, and "empty" arrives without a body.
    const std::map<std::string, std::string> Served{{"bread", Png}, {"cut", Png.substr(0, 200)}, {"empty", ""}};
    std::atomic<int> Downloads = 0;
};

TEST_F(ItemArtTest, OneLoadServesAllWhoWaitAndGoesWithItsLastHolder) {
    CancelSource impatient;
    std::vector loads{Load("bread", impatient), Load("bread"), Load("bread")};
    // Cancelling gives up one caller's wait only: it gets null, while the other two share the
    // sprite of the same download.
    impatient.Cancel();
    EXPECT_EQ(Await(loads[0]), nullptr);
    auto sprite = Await(loads[1]);
    ASSERT_NE(sprite, nullptr);
    EXPECT_EQ(Await(loads[2]), sprite);
    EXPECT_EQ(Await(Load("bread")), sprite);

    const std::weak_ptr texture = sprite->Texture();
    // The finished tasks hold the sprite as well, so they must go before the texture can expire.
    loads.clear();
    sprite.reset();
    Step();
    EXPECT_TRUE(texture.expired());

    // The file has to be there before the next load, or that load could download again and spoil
    // the count of 1.
    RunUntil([&] { return fs::exists(Cache().PathFor(Url("bread"))); });
    EXPECT_NE(Await(Load("bread")), nullptr);
    EXPECT_EQ(Downloads, 1);
}

TEST_F(ItemArtTest, EveryItemOfTheDayHasItsPicture) {
    auto& sprites = Get<IInventorySpriteRegistry>();
    for (const auto& [key, item] : Get<InventoryBank>().Items())
        EXPECT_NE(Await(sprites.ResolveSpriteAsync(key, {})), nullptr) << key;
    const auto red = Await(sprites.ResolveSpriteAsync("flower", {{"color", "red"}}, {}));
    EXPECT_NE(Await(sprites.ResolveSpriteAsync("flower", {{"color", "blue"}}, {})), red);
    // The encoded slashes spell a way up to Art/Items/bread.png, which must not yield a sprite.
    EXPECT_EQ(Await(Load("..%2FArt%2FItems/bread.png")), nullptr);
}

TEST_F(ItemArtTest, WhatIsNoPictureIsLoggedAndNotKept) {
    for (const auto& [name, message] : {std::pair("missing", "Failed to download sprite (" + Url("missing") + "): "),
                                        {"cut", "Failed to decode sprite (" + Url("cut") + ")"},
                                        {"empty", "Downloaded sprite (" + Url("empty") + ") had no body"}}) {
        EXPECT_EQ(Await(Load(name)), nullptr);
        EXPECT_THAT(Log.TakeErrors(), Contains(StartsWith(message)));
    }
    // Nothing remembers the failure: "cut" is requested a second time, which makes four downloads
    // with the three of the loop.
    EXPECT_EQ(Await(Load("cut")), nullptr);
    EXPECT_EQ(Downloads, 4);
    EXPECT_FALSE(fs::exists(Cache().PathFor(Url("cut"))));

    // The repeated "cut" has logged again, and the check below accepts one message only.
    Log.TakeErrors();
    EXPECT_EQ(Await(Get<IRemoteSpriteLoader>().LoadAsync("file:///etc/hostname", {})), nullptr);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(testing::EndsWith("neither http nor https")));
}

TEST_F(ItemArtTest, ASpoiltCacheFileIsReplaced) {
    const auto file = Cache().PathFor(Url("bread"));
    WriteFile(file, Png.substr(0, 100));
    // A partial file left over from an earlier write must not keep the new one from being stored.
    WriteFile(file.string() + ".part", "left by a crash");
    EXPECT_NE(Await(Load("bread")), nullptr);
    EXPECT_THAT(Log.TakeErrors(), Contains("Cached sprite (" + Url("bread") + ") did not decode, downloading it again"));
    RunUntil([&] { return ReadFile(file) == Png; });
}

TEST_F(ItemArtTest, TheFirstWriteEvictsWhatWasUsedLongestAgo) {
    // The files are stamped eight, seven and six hours back, so "read again" starts out as the
    // oldest.
    auto time = fs::file_time_type::clock::now() - std::chrono::hours(9);
    for (const char* url : {"read again", "old", "new"}) {
        WriteFile(Cache().PathFor(url), "");
        // Three thirds fill the budget without real content, so the small picture written below
        // pushes the total over it.
        fs::resize_file(Cache().PathFor(url), SpriteFileCache::BudgetBytes / 3);
        fs::last_write_time(Cache().PathFor(url), time += std::chrono::hours(1));
    }
    // Reading must renew the time of the file. That leaves "old" as the oldest, and removing this
    // one file makes enough room.
    EXPECT_TRUE(Await(Cache().ReadAsync("read again")));
    Cache().Write("newest", Png);
    RunUntil([&] { return !fs::exists(Cache().PathFor("old")); });
    for (const char* url : {"read again", "new", "newest"}) EXPECT_TRUE(fs::exists(Cache().PathFor(url))) << url;
}

TEST_F(ItemArtTest, AstcBlocksBecomePixels) {
    // Blocks of one color each: opaque red, then blue at half its strength.
    const std::string solid = "\xfc\xfd\xff\xff\xff\xff\xff\xff";
    // The lengths are given because the data holds zero bytes, at which a plain literal would end.
    const std::string red("\xff\xff\0\0\0\0\xff\xff", 8), blue("\0\0\0\0\xff\xff\x80\x80", 8);
    // A picture of 3x7 in 5x5 blocks needs one column of two blocks: rows 0 to 4 come from the red
    // one, rows 5 and 6 from the blue one.
    const auto texture = Decode(AstcHeader(5, 5, 1, 3, 7) + solid + red + solid + blue);
    ASSERT_NE(texture, nullptr);
    EXPECT_EQ(texture->GetPicture().At(2, 4), 0xffff0000);
    // The color is multiplied by its alpha: full blue at alpha 0x80 is stored as 0x80.
    EXPECT_EQ(texture->GetPicture().At(2, 6), 0x80000080);
}

TEST_F(ItemArtTest, BadHeadersAreRefused) {
    Picture(16385, 1).Save(Files.Path + "/wide.png");
    const std::string astc = "Could not read an ASTC artifact: ", png = "Could not decode an artifact as PNG";
    // The signature decides which decoder reports: 15 bytes that carry it are a short ASTC file,
    // while three bytes of it go to the PNG decoder. For 64x64 in 5x5 blocks, 13 by 13 blocks of
    // 16 bytes make 2704, so even one byte too many is refused.
    const std::pair<std::string, std::string> cases[] = {
        {AstcHeader(4, 4, 1, 1, 1).substr(0, 15), astc + "the file is shorter than an .astc header"},
        {AstcHeader(8, 8, 2, 9, 9), astc + "9x9x1 in 8x8x2 blocks is not a 2D image"},
        {AstcHeader(6, 5, 1, 9, 9), astc + "6x5 blocks have no Engio texture format"},
        {AstcHeader(4, 4, 1, 16385, 1), astc + "invalid size 16385x1"},
        {AstcHeader(4, 4, 1, 1, 0), astc + "invalid size 1x0"},
        {AstcHeader(5, 5, 1, 64, 64) + std::string(2705, 'x'),
         astc + "the file holds 2705 bytes of blocks, expected 2704 for 64x64"},
        {"\x13\xab\xa1", png},
        {ReadFile(Files.Path + "/wide.png").value(), png}};
    for (const auto& [bytes, message] : cases) {
        EXPECT_EQ(Decode(bytes), nullptr) << message;
        EXPECT_THAT(Log.TakeErrors(), ElementsAre(message));
    }
}

}  // namespace
