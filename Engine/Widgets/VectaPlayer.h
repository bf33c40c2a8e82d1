// Knows all artboards by name, and keeps the widgets moving.
#pragma once
#include "Tasks/Living.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class Loop;
class VectaArtboard;
class VectaPanel;
class VectaWidget;

class VectaPlayer final : public Living {
public:
    explicit VectaPlayer(Loop& loop);

    // An animation asset has one artboard or several; without a name the first one is meant.
    template <class T>
    void Add(const std::string& asset, const std::string& artboard = "") {
        _artboards[asset].emplace_back(
            artboard, [](const Living& owner) -> std::shared_ptr<VectaArtboard> { return MakeShared<T>(owner); });
    }
    // Null when nobody added it.
    std::shared_ptr<VectaArtboard> Make(const std::string& asset, const std::string& artboard, const Living& owner) const;

    // For widgets and panels while they are active.
    void Join(VectaWidget& widget) { _widgets.push_back(&widget); }
    void Leave(VectaWidget& widget);
    void Join(VectaPanel& panel) { _panels.push_back(&panel); }
    void Leave(VectaPanel& panel) { std::erase(_panels, &panel); }

private:
    using Maker = std::function<std::shared_ptr<VectaArtboard>(const Living& owner)>;
    void Advance(float seconds);
    void Draw();

    std::map<std::string, std::vector<std::pair<std::string, Maker>>> _artboards;
    std::vector<VectaWidget*> _widgets;
    std::vector<VectaWidget*> _advancing;  // scratch list, kept so that an idle frame allocates nothing
    std::vector<VectaPanel*> _panels;
};
