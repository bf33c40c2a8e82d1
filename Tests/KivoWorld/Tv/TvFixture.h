// A yard with the mart's TV and the world's interface. Shows are written by the test, and their stills need no backend.
#pragma once
#include "Display/Renderer.h"
#include "Display/Sprite.h"
#include "Display/Texture.h"
#include "Elements/Document.h"
#include "Elements/LabelElement.h"
#include "Inventory/IInventorySpriteRegistry.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "KivoWorld/Support/ScriptProject.h"
#include "Scene/SceneObject.h"
#include "Tv/TvDialogueBehaviour.h"
#include "Tv/TvScreenStage.h"
#include "UI/Components/MenuTopBar.h"
#include "UI/Components/PaginationControls.h"

// A still is a square whose texture is named after its address. The address "broken" gives none.
struct TvStillLoader final : Living, IRemoteSpriteLoader {
    Task<InventorySpriteHandle> LoadAsync(std::string url, CancelToken) override {
        if (url == "broken") co_return nullptr;
        const auto texture = std::make_shared<Texture>(Picture(4, 4));
        texture->Name = url;
        auto still = std::make_shared<Sprite>(texture);
        Loaded.push_back(still);
        co_return still;
    }
    long Held() const { return std::ranges::count(Loaded, false, &std::weak_ptr<Sprite>::expired); }

    std::vector<std::weak_ptr<Sprite>> Loaded;
};

struct TvFixture : WorldFixture {
    TvFixture() {
        Backend.ServeFolders({"EveryDay"});
        UseInterface();
    }

    void LaunchWithTv() {
        Overrides = [more = Overrides](Scope& world) {
            world.Register<TvStillLoader>().As<IRemoteSpriteLoader>();
            if (more) more(world);
        };
        Launch();
        Get<ITvImageCatalog>().SetEntries({{"one", {"a"}}, {"two", {"b", "c"}}, {"flawed", {"d", "broken", "e"}}});
        Tv = Spawn(R"({"template": "World/Templates/Props/Television.json", "rotation": [0, 180, 0]})");
        Step(2);
    }

    // Each show is a project of its own. Its lines have no voices.
    void AddShow(const std::string& name, const std::string& headers, const std::string& lines = "Hola") {
        const auto script = "[" + name + "]\ntv: kivomart\ntags: entry_point\n" + headers + "\n\n" + lines + "\n";
        Get<INarrelProjectRegistry>().Add(ScriptProject(name, script));
    }

    void Ask() { Tv->Find<TvDialogueBehaviour>()->OnInteract(); }
    void SwitchOn() {
        Ask();
        RunUntil([&] { return IsVisiting() && !Document().HasClass("tv-content-hidden"); });
    }
    void SwitchOff() {
        Document().Find<MenuTopBar>("tv-top-bar")->BackClicked.Raise();
        RunUntil([&] { return !IsVisiting(); });
    }
    void Press(PaginationDirection direction) {
        Controls().Pressed.Raise(direction);
        Step(3);
    }

    Element& Document() { return FindObject("TvScreen")->Find<::Document>()->Root(); }
    bool IsVisiting() { return Document().IsShown(); }
    PaginationControls& Controls() { return *Document().Find<PaginationControls>("tv-pagination-controls"); }
    std::string Caption() { return Document().Find<LabelElement>("tv-caption")->Text(); }
    const Material& Screen() { return *FindObject("Screen")->Find<Renderer>()->GetMaterial(); }
    // "black" during a visit without a still, and "off" for the cabinet's own material.
    std::string Still() {
        const auto texture = Screen().GetTexture("_BaseMap");
        return !texture ? "off" : texture->Name.empty() ? "black" : texture->Name;
    }

    Ref<SceneObject> Tv;
};
