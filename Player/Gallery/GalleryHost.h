#pragma once
#include "Host/ActivityHost.h"
#include "Tasks/Lifetime.h"

class Scene;
class Scenes;

// Shows the scene "Gallery", in which the sequencer, the procedural image and the data binding are at work.
// It belongs to the desktop host: the module runs no activity meanwhile.
class GalleryHost final : public ActivityHost {
public:
    using ActivityHost::ActivityHost;

    void ShowOwnScene(Engine& engine, std::function<void()> onShown) override;
    void HideOwnScene() override;

private:
    Task<> Load(std::function<void()> onShown);

    Scenes* _scenes = nullptr;
    std::shared_ptr<Scene> _scene;
    Lifetime _showing{*this};
};
