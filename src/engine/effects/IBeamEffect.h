#pragma once

namespace engine {

/// The visual of a beam. Whoever owns the beam deals its damage and tells the visual how far it may reach.
class IBeamEffect {
public:
    virtual ~IBeamEffect() = default;
    virtual float MaxRange() = 0; ///< metres
    virtual void SetMaxRange(float metres) = 0;
};

}
