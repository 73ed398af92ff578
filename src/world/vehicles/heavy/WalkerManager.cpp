/*
 * Takes a walker over for a pilot and gives it back. Activation with a flag does the takeover: it
 * records the owner, starts the idle sound and switches the controller on, and Deactivate reverses
 * this. On a transformable vehicle, two callbacks registered by Initialize follow the effect. The
 * first switches the controller off and marks the walker as morphing; the second reports to the
 * driver found through Owner, which must still be set by then.
 */
#include "world/vehicles/heavy/WalkerManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/interaction/VehicleInputUtils.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/CabinDrivers.h"
#include "world/weapons/mounted/WeaponController.h"

ENGINE_DESCRIBE(App::TransformerSounds) {
    ENGINE_FIELD(Engine);
    ENGINE_FIELD(FootSteps);
    ENGINE_FIELD(Effects);
    ENGINE_FIELD(Idle);
    ENGINE_FIELD(FootStepClips);
    ENGINE_FIELD(EnterVehicleAudioClip);
    ENGINE_FIELD(ExitVehicleAudioClip);
}
ENGINE_DESCRIBE(App::WalkerManager) { ENGINE_FIELD(m_WeaponButtonMappingInfos); }

namespace App {

using engine::Ref;

void WalkerManager::Activate(const Object& owner, bool isEnterInTransform) {
    const auto sounds = FindInChildren<TransformerSounds>(true);
    if (!isEnterInTransform && sounds->EnterVehicleAudioClip)
        sounds->Effects->PlayOneShot(sounds->EnterVehicleAudioClip);
    sounds->Idle->Play();
    Owner = owner;
    // A mark left over from an earlier change of form would make the next Deactivate leave the
    // controller on.
    m_IsMorphing = false;
    owner->SetLocalScale(AbstractVehicleDriver::MinPlayerScale);
    SetControllerActive(true);
    Initialize(owner, vehicle);
    if (DriverOf(owner)->IsPlayer()) ServiceLocator::SendMessage(MessageID::Vehicle::Enter, this);
}

void WalkerManager::Deactivate(bool isExitInTransform) {
    // A repeated call ends here, so the exit sound isn't played twice and the controller isn't
    // switched off again.
    if (!Owner) return;
    const auto sounds = FindInChildren<TransformerSounds>(true);
    if (!isExitInTransform && sounds->ExitVehicleAudioClip) sounds->Effects->PlayOneShot(sounds->ExitVehicleAudioClip);
    sounds->Idle->Stop();
    // Reads the mark and clears it in one go. If a transformation is under way,
    // OnPlayTransformEffect has already switched the controller off.
    if (!std::exchange(m_IsMorphing, false)) SetControllerActive(false);
    Owner = {}; // his driver gives him his size back
}

const AttackButtonMappingInfo* WalkerManager::FindPressedFireButton_Internal() const {
    return m_WeaponButtonMappingInfos.Find([&](const AttackButtonMappingInfo& mapping) {
        return VehicleInputUtils::GetWeaponButton(DriverType(), mapping.ButtonName());
    });
}

Ref<TransformableObject> WalkerManager::TransformableObject() const {
    return FindComponent<App::TransformableObject>();
}

void WalkerManager::Initialize(const Object& owner, const Ref<VehicleComponents>& hub) {
    // The callbacks capture this manager, so it has to outlive their use by the transformable
    // object.
    if (const auto transformable = TransformableObject())
        transformable->Initialize([this](const std::string& vehicleID) { OnPlayTransformEffect(vehicleID); },
                                  [this] { OnPlayEffectEnd(); }, hub, owner);
}

void WalkerManager::Activate(const Object& owner, const Ref<VehicleComponents>& hub, const TransformableSettings&) {
    const auto driver = DriverOf(owner);
    driver->SetTransformableDriver(true, true, hub);
    driver->ActivateDriver(true);
}

void WalkerManager::OnPlayTransformEffect(const std::string&) {
    SetControllerActive(false);
    SetActive(false);
    m_IsMorphing = true;
}

void WalkerManager::OnPlayEffectEnd() { DriverOf(Owner)->SetTransformableDriver(false, true, {}); }

}
