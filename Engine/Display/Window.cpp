/*
 * Opens a window with an OpenGL ES 3 context through SDL and turns SDL's events into calls on
 * Input. Mouse positions in window points and finger positions as fractions of the window both
 * become pixels from the lower left corner. Listen empties the event queue at each call. On the
 * way it notes when the window was exposed, which HasLostPicture reports once, and a request to
 * quit, which it returns.
 */
#include "Display/Window.h"

#include "Input/Input.h"

#include <algorithm>
#include <stdexcept>

#include <SDL.h>

namespace {

SDL_Window* ToSdl(void* window) { return static_cast<SDL_Window*>(window); }

// Lowers ASCII letters only, so "Space" becomes "space", while the bytes of other letters in UTF-8
// stay as they are.
std::string KeyName(const SDL_KeyboardEvent& event) {
    std::string name = SDL_GetKeyName(event.keysym.sym);
    std::ranges::transform(name, name.begin(),
                           [](char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + 32) : letter; });
    return name;
}

// SDL numbers the left, middle and right buttons 1, 2 and 3, and side buttons from 4. Without this
// test ToButton would take those for the left one.
bool IsSideButton(const SDL_Event& event) { return event.button.button > SDL_BUTTON_RIGHT; }

MouseButton ToButton(int button) {
    if (button == SDL_BUTTON_RIGHT) return MouseButton::Right;
    return button == SDL_BUTTON_MIDDLE ? MouseButton::Middle : MouseButton::Left;
}

}  // namespace

Window::Window(const std::string& title, int width, int height) {
    // With these two off, SDL doesn't invent mouse events for touches or touches for the mouse,
    // which would make one press arrive twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(std::string("No window: ") + SDL_GetError());
    // What is left when no desktop is found: a window that nobody could see.
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
        throw std::runtime_error("No window: there is no display");
    // The attributes have to be set before the window is created, or they don't count for it.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    constexpr Uint32 style = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, style);
    if (_window) _context = SDL_GL_CreateContext(ToSdl(_window));
    // Without a window the context stays null as well, so one test covers both failures.
    if (!_context) throw std::runtime_error(std::string("No window with OpenGL ES 3: ") + SDL_GetError());
    // Asks that Present wait for the screen's refresh.
    SDL_GL_SetSwapInterval(1);
}

Window::~Window() {
    SDL_GL_DeleteContext(_context);
    SDL_DestroyWindow(ToSdl(_window));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::MakeCurrent() {
    if (SDL_GL_GetCurrentContext() != _context) SDL_GL_MakeCurrent(ToSdl(_window), _context);
}

glm::ivec2 Window::Pixels() const {
    glm::ivec2 size(0);
    SDL_GL_GetDrawableSize(ToSdl(_window), &size.x, &size.y);
    return size;
}

void Window::Present() { SDL_GL_SwapWindow(ToSdl(_window)); }

// The window counts points from its top left corner; a point can be several pixels wide.
Vector2 Window::ToPixels(float x, float y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(ToSdl(_window), &width, &height);
    const auto pixels = Vector2(Pixels());
    // In a window 600 points high with 2 pixels to a point, a y of 100 becomes 1200 - 200 = 1000.
    return {x * pixels.x / float(width), pixels.y - y * pixels.y / float(height)};
}

bool Window::Listen(Input& input) {
    const auto touch = [&](const SDL_Event& event) {
        const auto pixels = Vector2(Pixels());
        // Fingers come as fractions from 0 to 1, counted from the top, so the size in points isn't
        // needed.
        return Vector2(event.tfinger.x * pixels.x, (1 - event.tfinger.y) * pixels.y);
    };
    const auto button = [&](const SDL_Event& event) { return ToPixels(float(event.button.x), float(event.button.y)); };
    bool isOpen = true;
    for (SDL_Event event; SDL_PollEvent(&event);) {
        // Has a meaning for finger events only; the other cases leave it alone.
        const int finger = int(event.tfinger.fingerId);
        switch (event.type) {
            case SDL_QUIT:
                // The loop goes on, so that events queued behind this one are still forwarded.
                isOpen = false;
                break;
            case SDL_WINDOWEVENT:
                // Added to what is there, so that a later window event doesn't wipe out an
                // exposure.
                _hasLostPicture |= event.window.event == SDL_WINDOWEVENT_EXPOSED;
                break;
            case SDL_FINGERDOWN:
                input.FingerDown(finger, touch(event));
                break;
            case SDL_FINGERMOTION:
                input.FingerMove(finger, touch(event));
                break;
            case SDL_FINGERUP:
                input.FingerUp(finger, touch(event));
                break;
            case SDL_MOUSEMOTION:
                input.MouseMove(ToPixels(float(event.motion.x), float(event.motion.y)));
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (!IsSideButton(event)) input.MouseDown(ToButton(event.button.button), button(event));
                break;
            case SDL_MOUSEBUTTONUP:
                if (!IsSideButton(event)) input.MouseUp(ToButton(event.button.button), button(event));
                break;
            case SDL_MOUSEWHEEL:
                input.TurnWheel(event.wheel.preciseY);
                break;
            case SDL_KEYDOWN:
                input.KeyDown(KeyName(event.key));
                break;
            case SDL_KEYUP:
                input.KeyUp(KeyName(event.key));
                break;
            case SDL_TEXTINPUT:
                input.Type(event.text.text);
                break;
            default:
                break;
        }
    }
    return isOpen;
}
