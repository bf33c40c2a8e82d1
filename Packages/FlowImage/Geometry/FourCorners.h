#pragma once
#include "FlowImage/Geometry/PlaneMaths.h"
#include "Records/Members.h"

#include <vector>

// The settings of a shape's corners. If it is symmetric, those of the bottom left serve all four.
template <class Config>
struct FourCorners {
    bool Symmetric = false;
    Config BottomLeft, TopLeft, TopRight, BottomRight;

    auto& operator[](this auto& self, int corner) {
        return *std::array{&self.BottomLeft, &self.TopLeft, &self.TopRight, &self.BottomRight}[CheckedCorner(corner)];
    }
    auto& GetEffectiveCornerConfig(this auto& self, int corner) {
        auto& own = self[corner];
        return self.Symmetric ? self.BottomLeft : own;
    }

    // A list of one stands for a symmetric shape. Corners beyond a list keep their settings.
    std::vector<Config> ToList() const {
        return Symmetric ? std::vector{BottomLeft} : std::vector{BottomLeft, TopLeft, TopRight, BottomRight};
    }
    void FromList(const std::vector<Config>& list) {
        Symmetric = list.size() == 1;
        for (int corner = 0; corner < std::min(int(list.size()), 4); ++corner) (*this)[corner] = list[corner];
    }

    using Serialised = Members<FourCorners, &FourCorners::Symmetric, &FourCorners::BottomLeft, &FourCorners::TopLeft,
                               &FourCorners::TopRight, &FourCorners::BottomRight>;
    static constexpr Wire WireNames[] = {{"Symmetric", "lockAll", OlderName}};
};
