// A scroll view whose content can be dragged past its edges only so far.
#pragma once
#include "Canvas/ScrollView.h"

class LimitedElasticScrollRect final : public ScrollView {
protected:
    void SetContentAnchoredPosition(Vector2 position) override;

private:
    float _maxOverscroll = 80;  // units of the viewport

public:
    using Serialised = Extends<LimitedElasticScrollRect, ScrollView, &LimitedElasticScrollRect::_maxOverscroll>;
};
