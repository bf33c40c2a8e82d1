/*
 * Loads small text assets from a temporary folder and from a local backend to check how loads are
 * shared, cancelled, failed and redirected. Note stands in for a real asset type: it counts its
 * loads and keeps the thread it was made on. The fixture sets this count to zero, as it is static
 * and would carry over from test to test.
 */
#include "Assets/AssetLoader.h"
#include "Backend/BackendFixture.h"
#include "Loop/ThreadPool.h"
#include "Storage/Folders.h"
#include "Support/TemporaryFolder.h"
#include "Web/WebClient.h"

#include <gmock/gmock.h>

namespace {

struct Note {
    static std::shared_ptr<Note> Load(Assets& assets, const std::string& path) {
        // Runs on a pool thread, hence the atomic counter.
        ++Loads;
        return std::make_shared<Note>(assets.ReadBytes(path), std::this_thread::get_id());
    }
    inline static std::atomic<int> Loads = 0;

    std::string Text;
    std::thread::id Thread;
};

class AssetLoaderTest : public BackendFixture {
protected:
    AssetLoaderTest() {
        Note::Loads = 0;
        _files.Write("Note.txt", "from the file");
        Backend.Routes().Add("GET", "/Note.txt", Caller::Anybody,
                             [](const BackendCall&) { return BackendAnswer(200, "from the web"); });
    }

    Task<std::shared_ptr<Note>> Load(std::string location, CancelToken token = Uncancellable) {
        return _loader->Load(AssetReference<Note>(std::move(location)), token);
    }
    std::string FailureOf(std::string location) {
        return Await([load = Load(std::move(location))](this auto) -> Task<std::string> {
            try {
                co_await load;
            } catch (const AssetError& error) { co_return error.what(); }
            co_return "";
        }());
    }

    TemporaryFolder _files;
    Assets _assets{_files.Path};
    Folders _folders{_files.Path, _files.Path + "/Cache"};
    ThreadPool _pool{Loop};
    WebClient _web{Loop};
    std::shared_ptr<AssetLoader> _loader = MakeAlone<AssetLoader>(_assets, _pool, _web, _folders);
};

TEST_F(AssetLoaderTest, OneLoadOffTheMainThreadServesAllAndOutlivesWhoCancels) {
    CancelSource impatient;
    const auto abandoned = Load("Note.txt", impatient);
    // Optional, so that the test can drop this task at a moment of its choice further down.
    std::optional wanted = Load("Note.txt");
    impatient.Cancel();
    auto note = Await(*wanted);
    EXPECT_EQ(note->Text, "from the file");
    EXPECT_NE(note->Thread, std::this_thread::get_id());
    // Done without a step of the loop, because the note is still held and is handed out again.
    EXPECT_TRUE(Load("Note.txt").IsDone());
    EXPECT_EQ(Note::Loads, 1);
    RunUntil([&] { return abandoned.IsCancelled(); });

    // Lets go of the test's own reference. The note then lives as long as the task does and no
    // longer, so the loader must not be holding it.
    const std::weak_ptr<Note> watched = std::exchange(note, nullptr);
    EXPECT_FALSE(watched.expired()) << "the task holds it";
    wanted.reset();
    EXPECT_TRUE(watched.expired());
}

TEST_F(AssetLoaderTest, AFailureNamesTheLocationAndIsNotRemembered) {
    EXPECT_THAT(FailureOf("Late.txt"), testing::HasSubstr("Late.txt"));
    // The file appears after the failure. A remembered failure would make the second load fail as
    // well.
    _files.Write("Late.txt", "here now");
    EXPECT_EQ(Await(Load("Late.txt"))->Text, "here now");
    EXPECT_THAT(FailureOf(Backend.HttpOrigin() + "/Missing.txt"), testing::HasSubstr("/Missing.txt"));
}

TEST_F(AssetLoaderTest, AUrlIsDownloadedUnlessTheTransformFindsAFile) {
    // The fixture adds no route for Prefetched.txt, so that load has to come from the file the
    // transform names. Other locations pass through unchanged.
    _loader->TransformLocation = [&](const AssetLocation& location) {
        return location.Id.ends_with("Prefetched.txt") ? _files.Path + "/Note.txt" : location.Id;
    };
    EXPECT_EQ(Await(Load(Backend.HttpOrigin() + "/Note.txt"))->Text, "from the web");
    EXPECT_EQ(Await(Load(Backend.HttpOrigin() + "/Prefetched.txt"))->Text, "from the file");
}

}  // namespace
