#pragma once
#include <algorithm>
#include <ranges>
#include <vector>

// Keeps the latest values, up to a fixed number. Without room it keeps none.
template <class T>
class CircularBuffer {
public:
    explicit CircularBuffer(int capacity) : _buffer(std::max(capacity, 0)) {}
    CircularBuffer(int capacity, const T& startValue) : _buffer(std::max(capacity, 0), startValue), _count(Capacity()) {}

    int Count() const { return _count; }
    int GetLast() const { return GetSafeIndex(_next - 1); }  // where the newest value lies
    int GetSafeIndex(int index) const {
        return index < 0 ? index + Capacity() : index >= Capacity() ? index - Capacity() : index;
    }

    void Add(const T& value) {
        if (_buffer.empty()) return;
        _buffer[_next] = value;
        _next = GetSafeIndex(_next + 1);
        _count = std::min(_count + 1, Capacity());
    }
    void Clear() { _next = _count = 0; }

    // From the oldest to the newest, and back.
    auto Values() const { return Walk(_next - _count, 1); }
    auto Reverse() const { return Walk(_next - 1, -1); }

private:
    int Capacity() const { return int(_buffer.size()); }
    auto Walk(int first, int step) const {
        return std::views::iota(0, _count) |
               std::views::transform([=, this](int k) { return _buffer[GetSafeIndex(first + k * step)]; });
    }

    std::vector<T> _buffer;
    int _next = 0, _count = 0;
};
