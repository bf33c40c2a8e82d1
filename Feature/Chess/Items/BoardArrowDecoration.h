// An arrow from one square to another.
#pragma once
#include "Board/BoardArrowPath.h"
#include "Board/BoardArrowView.h"
#include "Items/BoardDecoration.h"

// Carries the authored data of an arrow: the view that draws it and the settings of its two ends.
// It only hands them out.
class BoardArrowDecoration final : public BoardDecoration {
public:
    // Needs _view to be set, as it returns a reference.
    BoardArrowView& View() const { return *_view; }
    const BoardArrowEndpoint& Tail() const { return _tail; }
    const BoardArrowEndpoint& Head() const { return _head; }

private:
    Ref<BoardArrowView> _view;
    // Default for the tail; the serialised value can replace it, as with the head.
    BoardArrowEndpoint _tail{BoardArrowEndpointMode::CenterRadius, 0.3f};
    BoardArrowEndpoint _head{BoardArrowEndpointMode::CenterRadius, 0.1f};

public:
    using Serialised = Extends<BoardArrowDecoration, BoardDecoration, &BoardArrowDecoration::_view, &BoardArrowDecoration::_tail,
                               &BoardArrowDecoration::_head>;
};
