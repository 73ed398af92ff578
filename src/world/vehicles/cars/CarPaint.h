#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace App {

/// The paintwork of a car whose model comes in several colours.
class CarPaint : public VehicleComponent {
    ENGINE_TYPE(CarPaint)
public:
    static constexpr int ShopColor = -1;
    /// One of the model's colours, or the one it has in the shop.
    virtual int Color() const = 0;
    /// Until the next spawn.
    virtual void SetColor(int color) = 0;
};

}
