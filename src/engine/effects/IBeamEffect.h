#pragma once

namespace engine {

/// The visual of a beam. The owner of the beam deals its damage and sets how far the visual may reach.
class IBeamEffect {
public:
    virtual ~IBeamEffect() = default;
    virtual float MaxRange() = 0; ///< metres
    virtual void SetMaxRange(float metres) = 0;
};

}
