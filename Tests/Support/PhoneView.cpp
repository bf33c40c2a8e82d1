/*
 * Offers an OpenGL ES context without a window, drawing into an EGL pbuffer. The surface lives as
 * long as the object, while LoseContext and MakeContext can destroy and replace the context on it.
 * Resources and Pixels make the context current themselves before they ask it anything.
 */
#include "Support/PhoneView.h"

#include <stdexcept>

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>

PhoneView::PhoneView(int width, int height)
    : _width(width), _height(height), _display(eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr)) {
    const EGLint wanted[] = {
        EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_RED_SIZE, 8, EGL_ALPHA_SIZE, 8, EGL_NONE};
    const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
    EGLint count = 0;
    eglInitialize(_display, nullptr, nullptr);
    eglChooseConfig(_display, wanted, &_config, 1, &count);
    // Without a matching configuration _surface stays null, and the check below throws for both
    // kinds of failure.
    if (count > 0) _surface = eglCreatePbufferSurface(_display, _config, size);
    if (!_surface) throw std::runtime_error("There is no view to draw into");
    MakeContext();
}

// The display connection itself is shared by the whole process and stays.
PhoneView::~PhoneView() {
    LoseContext();
    eglDestroySurface(_display, _surface);
}

void PhoneView::MakeContext() {
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    eglBindAPI(EGL_OPENGL_ES_API);
    _context = eglCreateContext(_display, _config, EGL_NO_CONTEXT, version);
    // Never counts down, so ContextNumber() goes from 1 to 0 while the context is lost, and to 2
    // with the next one.
    ++_contexts;
}

void PhoneView::LoseContext() {
    // Makes a second call harmless, such as the destructor's after a test has already lost the
    // context.
    if (!_context) return;
    MakeCurrent();
    // The surface outlives the context, so it is filled with magenta: whatever the next context
    // fails to redraw stands out. The default framebuffer and the disabled scissor test let the
    // clear reach every pixel.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(1, 0, 1, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glFinish();
    eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(_display, _context);
    _context = nullptr;
}

void PhoneView::MakeCurrent() { eglMakeCurrent(_display, _surface, _surface, _context); }

int PhoneView::Resources() {
    if (!_context) return 0;
    MakeCurrent();
    int count = 0;
    // Tries the names 1 to 9,999 for each kind. Kinds have names of their own, so texture 1 and
    // buffer 1 count as two.
    for (GLuint name = 1; name < 10'000; ++name)
        for (const auto is : {glIsTexture, glIsBuffer, glIsProgram, glIsRenderbuffer, glIsFramebuffer}) count += is(name);
    return count;
}

std::vector<std::uint32_t> PhoneView::Pixels() {
    std::vector<std::uint32_t> pixels(std::size_t(_width) * std::size_t(_height));
    MakeCurrent();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}
