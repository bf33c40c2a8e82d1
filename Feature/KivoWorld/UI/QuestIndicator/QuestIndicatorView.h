#pragma once
#include "Maths/Vector.h"
#include "Messaging/Event.h"
#include "Npc/NpcKey.h"
#include "Scene/Component.h"
#include "Tasks/Lifetime.h"
#include "Tasks/Task.h"
#include "UI/Markers/EdgeSlide.h"
#include "UI/QuestIndicator/EdgePlaces.h"

#include <array>

class Element;
class FreeArea;
class ImageElement;
class Panel;
struct NpcRegistry;
struct QuestEntry;

// How far inside the free area an indicator stops.
struct OffscreenInsets {
    float Left = 40, Right = 40, Top = 40, Bottom = 40;
};

// The document of an indicator: a bubble over the character, or their portrait at the edge of the screen that points to them.
// Placing it moves the root, which needs no layout.
class QuestIndicatorView final : public Component {
public:
    static constexpr std::string_view NewClass = "indicator--new";

    Event<NpcKey> IndicatorTapped;

    void Construct(EdgePlaces& edgePlaces, FreeArea& freeArea) {
        _edgePlaces = &edgePlaces;
        _freeArea = &freeArea;
    }
    void Initialize();
    void Deinitialize();
    void BindQuest(const QuestEntry& quest, const NpcRegistry& registry);
    // The class is a constant, or empty.
    void Bind(NpcKey npcKey, std::string_view styleClass, bool canShowOffscreen, const NpcRegistry& registry);
    void SetHidden(bool isHidden);
    void SetScreenPosition(Vector2 point, const OffscreenInsets& insets, bool cameraSupportsOffscreen);
    Panel* GetPanel() const;

private:
    Element& Root() const;
    void ShowState(std::string_view styleClass, std::string_view directionClass);
    void RefreshTyping();
    Task<> TypeAsync(CancelToken token);
    void SetDotsInvisible(bool areInvisible);

    std::shared_ptr<Element> _indicator, _card;
    std::array<std::shared_ptr<Element>, 2> _bubbles;  // of which one is shown at a time
    std::shared_ptr<ImageElement> _icon;
    std::array<std::shared_ptr<Element>, 3> _dots;

    EdgePlaces* _edgePlaces = nullptr;
    FreeArea* _freeArea = nullptr;
    EdgeSlide _slide{{32, 56}};  // so that a bubble is whole or gone
    NpcKey _npcKey = NpcKey::None;
    std::string_view _styleClass;
    std::string_view _directionClass;  // empty while on screen
    bool _canShowOffscreen = false, _animateActiveIndicator = false, _isHidden = false, _isTyping = false;
    Lifetime _use{*this}, _typing{*this};
};
