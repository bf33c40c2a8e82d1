#pragma once
#include "Latchery/Text/DateTime.h"

#include <optional>
#include <string>
#include <string_view>

// How a language and region write numbers and dates.
class Culture {
public:
    // The system's, unless another has been set. Each thread has its own.
    static Culture& Current();
    explicit Culture(std::string name);  // "de_DE"

    std::u16string NegativeSign, GroupSeparator, DecimalSeparator;

    std::optional<float> ParseNumber(std::string_view text) const;
    // The format is one of the letters g, f, d, D, t, T and G (from short date with short time to short date with long time),
    // or a pattern such as "dddd dd/MM/yyyy HH:mm".
    std::string Format(DateTime time, std::string_view format) const;

private:
    std::string _name;
};
