#pragma once
#include "Display/Renderer.h"
#include "Maths/Bounds.h"

#include <functional>

// Marks a prop or a character that may fade away while it hides the subject of a close-up. It fades the meshes on its object and
// below, except those that belong to a blocker further down.
class NpcOcclusionBlocker final : public Component {
public:
    static constexpr std::string_view FadeKeyword = "_OCCLUSION_FADE_ON";
    // Gives the dissolving copy of a material.
    using ToFadeMaterial = std::function<std::shared_ptr<Material>(const std::shared_ptr<Material>&)>;

    // Whether it stands in the way to the subject's foot, middle, top or either cheek.
    bool Hides(const Vector3& cameraPosition, const Bounds& subjectBounds) const;
    bool StandsIn(const Bounds& space) const;
    // Whether it stands in the picture, and so much nearer than the subject that it looks like a giant.
    bool LoomsBefore(const Vector3& cameraPosition, const Vector3& subject) const;

    bool IsWanderer() const { return _isWanderer; }

    float Fade() const { return _fade; }  // 0 is shown, 1 is gone
    void SetFade(float fade, const ToFadeMaterial& toFadeMaterial);
    void ClearFade();

protected:
    void OnCreated() override;
    void OnDisabled() override { ClearFade(); }

private:
    enum class PartFade { Stays, Dissolves, FadesColor, SwitchesOff };
    struct Part {
        Ref<Renderer> Target;
        PartFade Kind = PartFade::Stays;
        std::vector<std::shared_ptr<Material>> Faded;  // the materials that dissolving copies stand in for
        bool CastsShadow = false;                      // at rest
    };

    // Asks it of the bounds of each part that is shown, or would be without the fade.
    bool IsTrueOfAnyPart(const std::function<bool(const Bounds&)>& test) const;
    static PartFade Classify(const Renderer& renderer);
    void BeginFade();
    void ShowFade(Part& part, Renderer& renderer, const ToFadeMaterial& toFadeMaterial) const;

    bool _includeParticles = false;
    bool _isWanderer = false;  // it may walk into the picture later
    std::vector<Part> _parts;
    float _fade = 0;

public:
    using Serialised = Members<NpcOcclusionBlocker, &NpcOcclusionBlocker::_includeParticles, &NpcOcclusionBlocker::_isWanderer>;
};
