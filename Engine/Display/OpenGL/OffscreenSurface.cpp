/*
 * Gives OpenGL ES 3 a context without a window, through EGL's surfaceless platform. No EGL surface
 * is ever attached, so drawing has to go into framebuffer objects. The constructor either ends
 * with a context or throws; MakeCurrent must come before OpenGL calls.
 */
#include "Display/Surface.h"

#include <stdexcept>

#include <EGL/egl.h>
#include <EGL/eglext.h>

OffscreenSurface::OffscreenSurface(int width, int height) : _width(width), _height(height) {
    _display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (!_display || !eglInitialize(_display, nullptr, nullptr))
        throw std::runtime_error("OpenGL ES can't be used off screen here");

    const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    eglBindAPI(EGL_OPENGL_ES_API);
    if (eglChooseConfig(_display, wanted, &config, 1, &count) && count > 0)
        _context = eglCreateContext(_display, config, EGL_NO_CONTEXT, version);
    if (!_context) throw std::runtime_error("There is no OpenGL ES 3 for drawing off screen");
}

// The display connection itself is shared by the whole process and stays.
OffscreenSurface::~OffscreenSurface() {
    // EGL puts off destroying a context while it is current, so it is released first.
    if (eglGetCurrentContext() == _context) eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(_display, _context);
}

void OffscreenSurface::MakeCurrent() {
    // Switching contexts flushes the one before, so a needless switch is avoided.
    if (eglGetCurrentContext() != _context) eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _context);
}
