#pragma once
#include <memory>
#include <string_view>

// Resources that exist only in an editor. The module has none, so whoever asks must do without.
struct KivoEditorResources {
    template <class T>
    static std::shared_ptr<T> Load(std::string_view /*path*/) {
        return nullptr;
    }
    template <class T>
    static std::shared_ptr<T> LoadByGUID(std::string_view /*guid*/) {
        return nullptr;
    }
};
