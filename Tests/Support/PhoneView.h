#pragma once
#include <cstdint>
#include <vector>

// A phone's view: an OpenGL ES 3 context that shows its pixels, and that the system may take away with all that is in it.
class PhoneView {
public:
    PhoneView(int width, int height);
    ~PhoneView();
    PhoneView(const PhoneView&) = delete;

    void MakeCurrent();
    int ContextNumber() const { return _context ? _contexts : 0; }
    void LoseContext();
    void MakeContext();

    // How many textures, buffers and so on there are.
    int Resources();
    // What is shown, from the lower left corner.
    std::vector<std::uint32_t> Pixels();

private:
    const int _width, _height;
    void* _display = nullptr;
    void* _config = nullptr;
    void* _surface = nullptr;
    void* _context = nullptr;
    int _contexts = 0;
};
