/*
 * Finds the input action that fires a vehicle's weapon by the kind of vehicle and the action's
 * name, and tells whether it is held. The held test goes through the same lookup, so an unknown
 * name reads as not held.
 */
#include "world/interaction/VehicleInputUtils.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/VehicleType.h"

namespace App {

using engine::Ref;

Ref<IButtonAction> VehicleInputUtils::GetVehicleInputButton(VehicleType vehicleType, std::string_view buttonName) {
    const Ref<InputActions> input = ServiceLocator::GetInput();
    if (!input) return {};
    // Goes through the given actions in order and keeps the first whose name matches exactly;
    // without a match the result is empty.
    const auto named = [&](auto&... actions) {
        Ref<IButtonAction> found;
        ((!found && actions.GetName() == buttonName ? void(found = &actions) : void()), ...);
        return found;
    };
    switch (vehicleType) {
    case VehicleType::Helicopter: return named(input->HeliMinigun, input->HeliRockets);
    case VehicleType::Tank: return named(input->TankMinigun, input->TankRockets);
    // These three kinds share one pair of attack actions.
    case VehicleType::Mech:
    case VehicleType::Transformer:
    case VehicleType::Animal: return named(input->MechPrimaryAttack, input->MechSecondaryAttack);
    case VehicleType::Airplane: return named(input->AirplanePrimaryAttack);
    default: return {};
    }
}

bool VehicleInputUtils::GetWeaponButton(VehicleType vehicleType, std::string_view buttonName) {
    const Ref<IButtonAction> button = GetVehicleInputButton(vehicleType, buttonName);
    return button && button->GetButton();
}

}
