#pragma once

namespace engine {

/// Along one axis, in canvas units; -1 when unspecified.
struct LayoutSize {
    float min = -1, preferred = -1;
    float flexible = -1; ///< fraction of the room that is left
};

/// What groups and fitters ask an element's components; axis 0 is the width, 1 the height.
struct ILayoutPart {
    virtual ~ILayoutPart() = default;
    virtual LayoutSize Measure(int axis) const = 0;
};

/// Arranges something in every layout pass, first along axis 0, then along 1: what groups do, and components of the
/// game with rules of their own.
struct ILayoutController {
    virtual ~ILayoutController() = default;
    virtual void Arrange(int axis) = 0;
};

}
