#pragma once
#include <functional>
#include <utility>

// Keeps music and ambience lowered until it is disposed. Dropping it isn't enough.
class [[nodiscard]] DuckHandle {
public:
    DuckHandle() = default;
    explicit DuckHandle(std::function<void()> release) : _release(std::move(release)) {}
    DuckHandle(DuckHandle&& other) noexcept : _release(std::exchange(other._release, {})) {}
    DuckHandle& operator=(DuckHandle&& other) noexcept {
        Dispose();
        _release = std::exchange(other._release, {});
        return *this;
    }

    void Dispose() {
        if (const auto release = std::exchange(_release, {})) release();
    }

private:
    std::function<void()> _release;
};

// Lowers music and ambience for as long as anybody asks for it.
class IAudioDuckingManager {
public:
    virtual ~IAudioDuckingManager() = default;
    virtual DuckHandle Duck() = 0;
};
