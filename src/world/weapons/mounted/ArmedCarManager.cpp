/*
 * Follows the car's mode on each update, enabling the gun handle in player mode alone and reading
 * the weapon button only then.
 */
#include "world/weapons/mounted/ArmedCarManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/weapons/mounted/PlayerGunHandle.h"
#include "world/weapons/mounted/WeaponController.h"

ENGINE_DESCRIBE(App::ArmedCarManager) {
    ENGINE_FIELD(m_GunHandle);
    ENGINE_FIELD(m_Weapons);
}

namespace App {

void ArmedCarManager::SetInControl(bool isInControl) {
    m_IsActive = isInControl;
    m_GunHandle->SetEnabled(isInControl); // and with it the weapon list
}

void ArmedCarManager::Update(float) {
    // Has to run before the button is tested, so that a press in the update after the player
    // leaves no longer switches weapons.
    SetInControl(vehicle->vehicleModesHandler->Mode() == VehicleMode::Player);
    if (m_IsActive && ServiceLocator::GetInput()->TankRockets.GetButtonDown()) m_Weapons->SwitchWeapon();
}

}
