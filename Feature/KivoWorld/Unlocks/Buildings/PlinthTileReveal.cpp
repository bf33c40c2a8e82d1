/*
 * Plays a wave of tiles that grow, hang and drop onto the grass. Begin measures the grid, computes
 * when each tile lands and gives the grass and plinths their reveal materials; Update then passes
 * on the elapsed time and lists the tiles in flight, until Stop restores the renderers. The
 * materials get the grid, wave and timing through a shared property block, while the tiles use
 * _landTimes, so a change to the timing formula has to be made for both.
 */
#include "Unlocks/Buildings/PlinthTileReveal.h"

#include "Maths/Numbers.h"
#include "Runtime/Engine.h"
#include "Tasks/Finally.h"
#include "Tweens/Ease.h"
#include "Unlocks/Buildings/PlinthTileMesh.h"

namespace {

constexpr PropertyName RevealGrid = "_PlinthRevealGrid", RevealCells = "_PlinthRevealCells", RevealWave = "_PlinthRevealWave",
                       RevealTiming = "_PlinthRevealTiming";
// Those of the R2 low-discrepancy sequence, which looks random and is easy to repeat in a shader.
constexpr Vector2 JitterWeights{0.7548777f, 0.5698403f};

}  // namespace

Task<> PlinthTileReveal::PlayAsync(CancelToken token) {
    Stop();
    const Finally end([this, wave = ++_waveNumber] {
        // A later call has raised the number, so the end of an earlier one does not stop the new
        // wave.
        if (wave == _waveNumber) Stop();
    });
    Begin();
    co_await WaitUntil([this] { return Elapsed() >= _glowDuration + _lastLandTime; }, token);
}

void PlinthTileReveal::Begin() {
    // Set before anything is changed, because Stop does nothing without it and would not undo a
    // Begin that failed halfway.
    _isRevealing = true;
    MeasureGrid();
    if (!_tiles) {
        _tiles = Object().Add<InstancedRenderer>();
        _tiles->SetMesh(BuildTileMesh(_cellSize.x, _cellSize.y, _cellSize.x * _tileCornerRadius));
        _tiles->SetMaterial(_tileGlowMaterial.Share());
    }

    const Vector2 origin(WaveOrigin().x, WaveOrigin().z);
    _block.SetVector(RevealGrid, {_gridMin, _cellSize});
    _block.SetVector(RevealCells, {_columns, _rows, 0, 0});
    _block.SetVector(RevealWave, {origin, SecondsPerMetre(), _jitter});
    CacheLandTimes(origin);

    Dress(*_grass, _grassRevealMaterial);
    // After Dress, which has to record the original shadow setting first.
    _grass->SetCastsShadow(false);
    for (const auto& plinth : _plinthRenderers) Dress(*plinth, _plinthRevealMaterial);

    _startTime = GetEngine().Get<Clocks>().Game();
    // Gives the dressed renderers their values at once instead of leaving them without until the
    // first Update.
    WriteTiming();
    SetEnabled(true);
}

void PlinthTileReveal::Stop() {
    // Makes a repeated call harmless, as when PlayAsync stops a wave that isn't running.
    if (!std::exchange(_isRevealing, false)) return;
    SetEnabled(false);
    if (_tiles) _tiles->Instances.clear();
    for (const auto& [renderer, restMaterials, restCastsShadow] : std::exchange(_dressed, {})) {
        if (!renderer) continue;
        renderer->SetMaterials(restMaterials);
        renderer->SetCastsShadow(restCastsShadow);
        renderer->SetBlock({});
    }
}

void PlinthTileReveal::MeasureGrid() {
    const Bounds bounds = _grass->WorldBounds();
    const Vector2 size(bounds.Size().x, bounds.Size().z);
    // Whole cells have to fill the grass, so the tile size is only a wish: 3.2 across with tiles
    // of 0.5 gives 6 columns of about 0.533. At least one keeps the division below valid.
    _columns = std::max(1, RoundToInt(size.x / _tileSize));
    _rows = std::max(1, RoundToInt(size.y / _tileSize));
    _gridMin = {bounds.Min.x, bounds.Min.z};
    _cellSize = size / Vector2(_columns, _rows);
    _landY = bounds.Max.y;
}

void PlinthTileReveal::CacheLandTimes(const Vector2& origin) {
    _landTimes.clear();
    for (int row = 0; row < _rows; ++row) {
        for (int column = 0; column < _columns; ++column) {
            // A repeatable delay from zero up to _jitter. Column 1 in row 1 sums to 1.324718, of
            // which the fraction 0.324718 counts.
            const float lateness = _jitter * glm::fract(Dot(JitterWeights, Vector2(column, row)));
            // Includes the flight, so a tile right at the origin with no lateness takes off at
            // zero. The order is row by row, as Update reads it.
            _landTimes.push_back(FlightDuration() + Distance(CentreOf(column, row), origin) * SecondsPerMetre() + lateness);
        }
    }
    _lastLandTime = std::ranges::max(_landTimes);
}

void PlinthTileReveal::Dress(Renderer& renderer, const Asset<Material>& material) {
    _dressed.push_back({renderer, renderer.Materials(), renderer.CastsShadow()});
    // One entry for each material slot, so every part of the mesh shows the reveal.
    renderer.SetMaterials(std::vector(std::size_t(renderer.MaterialCount()), material.Share()));
}

float PlinthTileReveal::Elapsed() const { return float(GetEngine().Get<Clocks>().Game() - _startTime); }

void PlinthTileReveal::WriteTiming() {
    _block.SetVector(RevealTiming, {Elapsed(), FlightDuration(), _glowDuration, 0});
    for (const auto& dressed : _dressed)
        if (dressed.Renderer) dressed.Renderer->SetBlock(_block);
}

void PlinthTileReveal::Update() {
    WriteTiming();
    auto& instances = _tiles->Instances;
    instances.clear();
    const float elapsed = Elapsed();
    for (int cell = 0; cell < _columns * _rows; ++cell) {
        // Time since take-off: a tile that lands at 2 after a flight of 0.8 starts at 1.2, and is
        // drawn only from then until it lands.
        const float age = elapsed - (_landTimes[cell] - FlightDuration());
        if (age >= 0 && age < FlightDuration())
            instances.push_back(GetTileMatrix(CentreOf(cell % _columns, cell / _columns), age));
    }
}

Matrix4 PlinthTileReveal::GetTileMatrix(const Vector2& centre, float age) const {
    const float size = age < _growDuration ? Eased(Ease::OutBack, age / _growDuration) : 1;
    // Negative while the tile grows and hangs, which keeps it at full height until the hold is
    // over.
    const float dropAge = age - _growDuration - _glowHold;
    const float fallen = dropAge > 0 ? Eased(Ease::InQuad, dropAge / _dropDuration) : 0;
    // The mesh is centred on its origin, so half the thickness puts a fallen tile's underside on
    // top of the grass. Before the drop it floats _growHeight higher.
    const float y = _landY + _tileThickness / 2 + _growHeight * (1 - fallen);
    return Placed({centre.x, y, centre.y}, NoRotation, {size, size * _tileThickness, size});
}
