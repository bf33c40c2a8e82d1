// Loads assets when they are asked for, off the main thread:
//
//     _clip = co_await _loader.Load(music.Clip, Ended());
//     _clip.reset();  // released: the asset leaves memory with its last holder
//
// A stored task holds its asset as well. All who ask for the same asset share one load, which goes on when one of them cancels.
#pragma once
#include "Assets/AssetLocation.h"
#include "Assets/AssetReference.h"
#include "Assets/Assets.h"
#include "Tasks/Living.h"
#include "Tasks/Task.h"

#include <functional>

class ThreadPool;
class WebClient;
struct Folders;

class AssetLoader final : public Living {
public:
    AssetLoader(Assets& assets, ThreadPool& pool, WebClient& web, const Folders& folders);

    // Fails with an error that names the file or the URL. What is in memory already is there at once.
    template <class T>
    Task<std::shared_ptr<T>> Load(AssetReference<T> reference, CancelToken token) {
        const Read read = [](Assets& assets, const std::string& path) -> std::shared_ptr<void> {
            return assets.Load<T>(path, Retain::WhileHeld);
        };
        co_return std::static_pointer_cast<T>(co_await Share({typeid(T), reference.RuntimeKey()}, read, token));
    }

    // While there are more boosts than restores, loads go before the thread pool's other work.
    void BoostPriority() { ++_boosts; }
    void RestorePriority() { --_boosts; }

    // The transform may replace each URL with a local file. A URL that it leaves alone is downloaded.
    std::function<std::string(const AssetLocation&)> TransformLocation;

private:
    using Read = std::function<std::shared_ptr<void>(Assets& assets, const std::string& path)>;
    // Carries a failure as a value, so that a load whose waiters have all cancelled reports nothing.
    struct Loaded {
        std::shared_ptr<void> Asset;
        std::exception_ptr Failure;
    };

    Task<std::shared_ptr<void>> Share(Assets::Key key, Read read, CancelToken token);
    Task<Loaded> Run(Assets::Key key, Read read);
    Task<std::string> Fetch(std::string url);

    Assets& _assets;
    ThreadPool& _pool;
    WebClient& _web;
    const Folders& _folders;
    std::map<Assets::Key, Task<Loaded>> _running;
    std::map<std::string, std::string> _fetched;  // the file of each URL
    int _boosts = 0;
};
