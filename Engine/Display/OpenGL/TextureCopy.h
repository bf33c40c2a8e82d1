#pragma once
#include "Display/Texture.h"

#include <GLES3/gl3.h>

struct TextureCopy {
    GLuint Name = 0;

    // Binds it to the active texture unit, uploading what has changed. Returns the number of bytes uploaded.
    std::size_t Bind(const Texture& texture);

    // For render targets. Finish resolves a multisampled one into its texture.
    void BeginDrawing(const Texture& texture, int samples);
    bool Finish(const Texture& texture);  // true if it resolved, which binds another framebuffer
    GLuint Frame() const { return _drawnFrame; }
    GLuint FinishedFrame() const { return _finishedFrame ? _finishedFrame : _drawnFrame; }

    void Free() const;

private:
    void Allocate(const Texture& texture) const;
    std::size_t Update(const Texture& texture, bool isNew);
    static std::size_t Upload(const Texture& texture, const PixelArea& area);
    void SetLook(const Texture& texture);
    void MakeFrames(const Texture& texture, int samples);
    static void CheckFrame();

    long _revision = 0;
    TextureFilter _filter{};
    TextureWrap _wrap{};
    bool _mipmaps = false;
    GLuint _samples = 0, _depth = 0, _drawnFrame = 0, _finishedFrame = 0;
    bool _isFinished = true;
};
