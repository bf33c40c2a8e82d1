#pragma once
#include "Canvas/TextLabel.h"
#include "Scene/SceneObject.h"

// Shows one child of its object at a time, under that child's name. The messages "Next" and "Previous" turn the pages.
class GalleryPages final : public Component {
protected:
    void OnStarted() override { Turn(0); }
    void OnSceneMessage(std::string_view method, const std::string&) override { Turn(method == "Previous" ? -1 : 1); }

private:
    void Turn(int pages);

    Ref<TextLabel> _title;
    int _shown = 0;

public:
    using Serialised = Members<GalleryPages, &GalleryPages::_title>;
};
