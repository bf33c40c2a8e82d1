// Viewers that write a color, a number or a flag into an element of their object.
#pragma once
#include "Latchery/Viewers/FieldViewer.h"

// Of a graphic; white for a value that is no color.
class FieldGraphicColor final : public FieldViewer {
public:
    void Refresh(bool isEditor) override;

private:
    void PopulateUsedFields() override { AddUsedField(_colorField); }

    FieldKey _colorField;

public:
    using Serialised = Extends<FieldGraphicColor, FieldViewer, &FieldGraphicColor::_colorField>;
};

// The fill amount of an image: the value, divided by the maximum if there is one.
class FieldImageFill final : public FieldViewer {
public:
    void Refresh(bool isEditor) override;

private:
    void PopulateUsedFields() override;

    FieldKey _valueField, _maxValueField;
    bool _reverse = false;

public:
    using Serialised = Extends<FieldImageFill, FieldViewer, &FieldImageFill::_valueField, &FieldImageFill::_maxValueField,
                               &FieldImageFill::_reverse>;
};

// A slider's value and maximum. Either field can be left out.
class FieldSlider final : public FieldViewer {
public:
    void Refresh(bool isEditor) override;

private:
    void PopulateUsedFields() override;

    FieldKey _valueField, _maxField;

public:
    using Serialised = Extends<FieldSlider, FieldViewer, &FieldSlider::_valueField, &FieldSlider::_maxField>;
};

class AbstractFlagViewer : public FieldViewer {
protected:
    bool ReadFlag(bool isEditor) { return GetFieldValue(_valueField, isEditor).BoolValue() != _invertValue; }

private:
    void PopulateUsedFields() override { AddUsedField(_valueField); }

    FieldKey _valueField;
    bool _invertValue = false;

public:
    using Serialised =
        Extends<AbstractFlagViewer, FieldViewer, &AbstractFlagViewer::_valueField, &AbstractFlagViewer::_invertValue>;
};

// Whether a button or another control can be used.
class FieldInteractable final : public AbstractFlagViewer {
public:
    void Refresh(bool isEditor) override;
};

// Whether a toggle is on.
class FieldToggle final : public AbstractFlagViewer {
public:
    void Refresh(bool isEditor) override;
};
