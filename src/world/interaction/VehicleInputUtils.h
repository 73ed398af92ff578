#pragma once
#include "engine/core/Ref.h"

namespace App {

enum class VehicleType : int32_t;
class IButtonAction;

/// The buttons that fire the weapons of vehicles, by their names in the weapons.
struct VehicleInputUtils {
    /// Nothing when this kind of vehicle has no such button.
    static engine::Ref<IButtonAction> GetVehicleInputButton(VehicleType vehicleType, std::string_view buttonName);
    /// It is held.
    static bool GetWeaponButton(VehicleType vehicleType, std::string_view buttonName);
};

}
