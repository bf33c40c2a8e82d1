/*
 * Remembers copied text, and shares it with the system once SDL's video part is up.
 */
#include "Input/Clipboard.h"

#include <SDL.h>

void Clipboard::Copy(std::string text) {
    _text = std::move(text);
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(_text.c_str());
}
