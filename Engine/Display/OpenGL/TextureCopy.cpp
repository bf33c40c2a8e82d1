/*
 * Keeps a texture on the graphics card, either filled from a picture or drawn into. Bind creates
 * the storage at first use, uploads the areas changed since the last revision, and sets filter and
 * wrapping only when they differ. For drawing, BeginDrawing makes the framebuffers once and binds
 * them; with multisampling the drawing goes to a separate buffer, and Finish must run before the
 * texture shows it.
 */
#include "Display/OpenGL/TextureCopy.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

std::size_t TextureCopy::Bind(const Texture& texture) {
    const bool isNew = !Name;
    if (isNew) glGenTextures(1, &Name);
    glBindTexture(GL_TEXTURE_2D, Name);
    if (isNew) Allocate(texture);
    // The contents of a texture that is drawn into come from the card, so there is no picture to
    // send.
    const auto bytes = _revision == texture.Revision() || texture.IsDrawnInto() ? 0 : Update(texture, isNew);
    if (isNew || _filter != texture.Filter || _wrap != texture.Wrap || _mipmaps != texture.Mipmaps) SetLook(texture);
    return bytes;
}

std::size_t TextureCopy::Update(const Texture& texture, bool isNew) {
    // Runs before the revision and the changes are read, so that what it alters there is part of
    // this upload.
    if (texture.Complete) texture.Complete();
    const auto changes = texture.TakeChangesSince(std::exchange(_revision, texture.Revision()));
    const PixelArea all{0, 0, texture.Width(), texture.Height()};
    std::size_t bytes = 0;
    for (const auto& area : isNew || !changes ? std::span(&all, 1) : *changes) bytes += Upload(texture, area);
    // The smaller levels are made from the largest and would show the old picture. On the first
    // upload _mipmaps is still false, and SetLook makes them.
    if (_mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    return bytes;
}

void TextureCopy::Allocate(const Texture& texture) const {
    if (texture.IsDepth()) {
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, texture.Width(), texture.Height());
        // Lets a sampler2DShadow return the result of a depth comparison instead of the depth.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        return;
    }
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    if (texture.IsDrawnInto()) return;
    // Our pixels have blue first, and their rows run downwards.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
}

std::size_t TextureCopy::Upload(const Texture& texture, const PixelArea& area) {
    const auto width = std::size_t(area.Width);
    std::vector<std::uint32_t> upwards(width * std::size_t(area.Height));
    for (int row = 0; row < area.Height; ++row) {
        const auto* from = texture.GetPicture().Pixels.data() + std::ptrdiff_t(texture.Width()) * (area.Y + row) + area.X;
        // The first row goes last, since OpenGL counts rows from the bottom: of 3 rows, row 0
        // lands in row 2.
        std::copy_n(from, width, upwards.data() + width * std::size_t(area.Height - 1 - row));
    }
    // In a texture 100 high, an area at Y 10 with height 20 begins at row 70 from the bottom.
    const int lowest = texture.Height() - area.Y - area.Height;
    glTexSubImage2D(GL_TEXTURE_2D, 0, area.X, lowest, area.Width, area.Height, GL_RGBA, GL_UNSIGNED_BYTE, upwards.data());
    return upwards.size() * sizeof upwards[0];
}

void TextureCopy::SetLook(const Texture& texture) {
    // Must come while _mipmaps still has its old value. A mipmap filter without the smaller levels
    // would leave the texture incomplete.
    if (texture.Mipmaps && !_mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    _filter = texture.Filter;
    _wrap = texture.Wrap;
    _mipmaps = texture.Mipmaps;
    const GLint filter = _filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    const GLint wrap = _wrap == TextureWrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
    // With mipmaps, even Point blends when the texture is shrunk; it stays sharp only when
    // enlarged.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, _mipmaps ? GL_LINEAR_MIPMAP_LINEAR : filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

void TextureCopy::BeginDrawing(const Texture& texture, int samples) {
    // The number of samples counts only this first time; later calls keep the frames as they are.
    if (!_drawnFrame) MakeFrames(texture, samples);
    glBindFramebuffer(GL_FRAMEBUFFER, _drawnFrame);
    // Without a second frame the drawing is in the texture already, and Finish has nothing to do.
    _isFinished = !_finishedFrame;
}

void TextureCopy::MakeFrames(const Texture& texture, int samples) {
    // The texture needs its storage before it can be attached.
    Bind(texture);
    glGenFramebuffers(1, &_drawnFrame);
    if (texture.IsDepth()) {
        glBindFramebuffer(GL_FRAMEBUFFER, _drawnFrame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, Name, 0);
        constexpr GLenum nothing = GL_NONE;
        // A depth texture has no color attachment, so color output is turned off.
        glDrawBuffers(1, &nothing);
        return CheckFrame();
    }
    if (samples > 0) glGenFramebuffers(1, &_finishedFrame);
    // With samples this is the new second frame; without, it is the drawn one, and the texture is
    // attached to it directly.
    glBindFramebuffer(GL_FRAMEBUFFER, FinishedFrame());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Name, 0);

    const auto attach = [&](GLuint& buffer, GLenum format, GLenum place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        // Color and depth must have the same number of samples to be complete together. With 0
        // samples this is ordinary storage.
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, texture.Width(), texture.Height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    glBindFramebuffer(GL_FRAMEBUFFER, _drawnFrame);
    if (samples > 0) attach(_samples, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(_depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
    CheckFrame();
}

void TextureCopy::CheckFrame() {
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("The graphics card can't draw into a texture of this size");
}

bool TextureCopy::Finish(const Texture& texture) {
    if (_isFinished) return false;
    _isFinished = true;
    const int width = texture.Width(), height = texture.Height();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _drawnFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _finishedFrame);
    // Averages the samples into the texture. Resolving can't scale, so both rectangles are the
    // same.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    return true;
}

void TextureCopy::Free() const {
    // OpenGL skips names that are 0, so frames never made need no test.
    glDeleteTextures(1, &Name);
    glDeleteRenderbuffers(1, &_samples);
    glDeleteRenderbuffers(1, &_depth);
    glDeleteFramebuffers(1, &_drawnFrame);
    glDeleteFramebuffers(1, &_finishedFrame);
}
