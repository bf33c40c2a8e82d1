/*
 * Feeds made-up values to the gallery's bindings. The score is the provider's own setup value,
 * which messages refill; the other fields are worked out from it on request, apart from the fixed
 * goal and the deadline set at creation.
 */
#include "Gallery/GallerySamples.h"

#include "FlowImage/Cores/AudioEqualizerCore.h"
#include "Runtime/Engine.h"

#include <cmath>

namespace {

constexpr int PointsForATap = 250, WinningScore = 1000;

}  // namespace

void GallerySamples::OnCreated() {
    _deadline = DateTime::From(GetEngine().Get<Loop>().Time().Now() + std::chrono::minutes(10));
    Fill(PointsForATap);

    std::array<float, 16> levels{};
    // The sine swings by 0.4 around 0.6, so the levels stay between 0.2 and 1.
    for (std::size_t band = 0; band < levels.size(); ++band) levels[band] = 0.6f + 0.4f * std::sin(float(band) * 1.1f);
    for (auto* equalizer : Object().FindAllBelow<AudioEqualizerCore>()) equalizer->SetSamples(levels);
}

void GallerySamples::OnSceneMessage(std::string_view method, const std::string&) {
    // A message other than "Score" sets the score back to 0.
    Fill(method == "Score" ? Setup() + PointsForATap : 0);
}

FieldValue GallerySamples::GetFieldValue(GalleryField field) const {
    const int score = Setup();
    switch (field) {
        case GalleryField::Score:
            return score;
        case GalleryField::Goal:
            return WinningScore;
        case GalleryField::HasWon:
            return score >= WinningScore;
        case GalleryField::IsPlaying:
            return score < WinningScore;
        case GalleryField::Color:
            return Mix(Color{1, 0.79f, 0.3f}, Color{0.25f, 0.7f, 0.45f}, float(score) / WinningScore);
        case GalleryField::Portrait:
            // Moves on by one portrait for each tap and wraps: with three of them, a score of 1000
            // gives 4 % 3 = 1, the second.
            return _portraits.empty() ? nullptr : _portraits[score / PointsForATap % _portraits.size()].Share();
        case GalleryField::Deadline:
            return _deadline;
    }
    return {};
}
