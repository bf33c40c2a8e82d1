#pragma once
#include "Display/InstancedRenderer.h"
#include "Scene/SceneObject.h"
#include "Tasks/Task.h"

// A wave of glowing tiles that pop up over a plot and drop onto it, outwards from an origin. Meanwhile grass and plinth wear
// materials that work out each cell's land time as well: see Shaders/World/PlinthReveal.glsl.
class PlinthTileReveal final : public Component, public IUpdate {
public:
    // Replaces a running wave. However it ends, the renderers are as they were before.
    Task<> PlayAsync(CancelToken token);
    void Stop();

    SceneObject* Grass() const { return _grass ? &_grass->Object() : nullptr; }
    Vector3 WaveOrigin() const { return (_waveOrigin ? _waveOrigin->GetTransform() : GetTransform()).Position(); }

    void Update() override;

protected:
    void OnCreated() override { SetEnabled(_isRevealing); }
    void OnDestroyed() override { Stop(); }

private:
    struct DressedRenderer {
        Ref<::Renderer> Renderer;
        std::vector<std::shared_ptr<Material>> RestMaterials;
        bool RestCastsShadow;
    };

    void Begin();
    void MeasureGrid();
    void CacheLandTimes(const Vector2& origin);
    void Dress(Renderer& renderer, const Asset<Material>& material);
    void WriteTiming();
    Vector2 CentreOf(int column, int row) const { return _gridMin + (Vector2(column, row) + 0.5f) * _cellSize; }
    Matrix4 GetTileMatrix(const Vector2& centre, float age) const;
    float FlightDuration() const { return _growDuration + _glowHold + _dropDuration; }
    float SecondsPerMetre() const { return 1 / std::max(_waveSpeed, 0.01f); }
    float Elapsed() const;

    Ref<Renderer> _grass;  // its bounds are the grid's
    Asset<Material> _grassRevealMaterial;
    std::vector<Ref<Renderer>> _plinthRenderers;
    Asset<Material> _plinthRevealMaterial, _tileGlowMaterial;
    float _tileSize = 0.5f, _tileThickness = 0.1f;
    float _tileCornerRadius = 0.2f;  // as a part of a cell's width
    Ref<SceneObject> _waveOrigin;    // its own object otherwise
    float _waveSpeed = 4;            // metres a second
    float _jitter = 0.12f;           // the most seconds by which a cell is late
    float _growHeight = 1, _growDuration = 0.15f, _glowHold = 0.08f, _dropDuration = 0.14f;
    float _glowDuration = 0.6f;  // after the last landing

    Ref<InstancedRenderer> _tiles;  // made for the first wave
    std::vector<float> _landTimes;  // row by row
    float _lastLandTime = 0;
    std::vector<DressedRenderer> _dressed;
    PropertyBlock _block;
    Vector2 _gridMin{0}, _cellSize{0};  // x and z in the world
    int _columns = 0, _rows = 0;
    float _landY = 0;
    double _startTime = 0;
    bool _isRevealing = false;
    int _waveNumber = 0;

    using Self = PlinthTileReveal;

public:
    using Serialised =
        Members<Self, &Self::_grass, &Self::_grassRevealMaterial, &Self::_plinthRenderers, &Self::_plinthRevealMaterial,
                &Self::_tileGlowMaterial, &Self::_tileSize, &Self::_tileThickness, &Self::_tileCornerRadius, &Self::_waveOrigin,
                &Self::_waveSpeed, &Self::_jitter, &Self::_growHeight, &Self::_growDuration, &Self::_glowHold,
                &Self::_dropDuration, &Self::_glowDuration>;
};
