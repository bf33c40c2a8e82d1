#pragma once
#include "Assets/Asset.h"
#include "Display/Sprite.h"
#include "Latchery/Providers/BaseFieldProvider.h"

enum class GalleryField { Score, Goal, HasWon, IsPlaying, Color, Portrait, Deadline };

// Makes up the data that the gallery shows: a score that the message "Score" raises, and the levels of the equalizers below.
class GallerySamples final : public BaseFieldProvider<int, GalleryField> {
public:
    FieldValue GetFieldValue(GalleryField field) const override;
    FieldValue GetEditorPreview(GalleryField field) const override { return GetFieldValue(field); }
    using BaseFieldProvider::GetFieldValue;

protected:
    void OnCreated() override;
    void OnSceneMessage(std::string_view method, const std::string&) override;

private:
    std::vector<Asset<Sprite>> _portraits;
    DateTime _deadline;

public:
    using Serialised = Members<GallerySamples, &GallerySamples::_portraits>;
};
