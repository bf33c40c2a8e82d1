// Modifiers that make text of times. Those that return a buffer overwrite it with their next value.
#pragma once
#include "Latchery/Modifiers/BaseFieldModifier.h"
#include "Latchery/Text/TimeSpanBinding.h"

// Writes a span, or any other value as that many seconds.
class FieldModifierTimeSpan final : public BaseFieldModifier {
public:
    enum class Rounding { None, Floor, Round, Ceiling };

    static void TimeSpanToCharArray(TimeSpan span, TimeFormat format, CharArray& target);
    bool SupportsType(FieldType type) const override {
        return type == FieldType::Int || type == FieldType::Float || type == FieldType::TimeSpan;
    }

private:
    FieldValue Modify(FieldValue value) override;
    double Rounded(float seconds) const;

    TimeFormat _timeFormat = TimeFormat::Friendly;
    Rounding _rounding = Rounding::None;  // of seconds that came as a number
    std::shared_ptr<CharArray> _charArray = std::make_shared<CharArray>();

public:
    using Serialised =
        Extends<FieldModifierTimeSpan, BaseFieldModifier, &FieldModifierTimeSpan::_timeFormat, &FieldModifierTimeSpan::_rounding>;
};

// Writes the time that is left until a date, anew in every frame.
class FieldModifierCountdown final : public BaseFieldModifier, public IUpdate {
public:
    // Takes the place of the engine's clock, for the whole process.
    static inline std::function<DateTime()> GetNowUtcFunc;

    bool SupportsType(FieldType type) const override { return type == FieldType::DateTime; }
    void Update() override { SetDirty(); }

private:
    FieldValue Modify(FieldValue value) override;

    TimeFormat _timeFormat = TimeFormat::Friendly;
    std::shared_ptr<CharArray> _charArray = std::make_shared<CharArray>();

public:
    using Serialised = Extends<FieldModifierCountdown, BaseFieldModifier, &FieldModifierCountdown::_timeFormat>;
};

// Writes a date in the current culture.
class FieldModifierDateTimeFormatter final : public BaseFieldModifier {
public:
    enum class Format { DateAndTime, DateAndTimeLong, Date, DateLong, Time, TimeFull, Custom };

    bool IsCustomFormat() const { return _format == Format::Custom; }
    bool SupportsType(FieldType type) const override { return type == FieldType::DateTime; }

private:
    FieldValue Modify(FieldValue value) override;

    DateTimeKind _kind = DateTimeKind::Local;
    Format _format = Format::DateAndTime;
    std::string _customFormat = "dddd dd/MM/yyy HH:mm:ss tt";

    using Self = FieldModifierDateTimeFormatter;

public:
    using Serialised = Extends<Self, BaseFieldModifier, &Self::_kind, &Self::_format, &Self::_customFormat>;
};
