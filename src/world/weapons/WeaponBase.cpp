/*
 * Runs a weapon's life cycle and answers questions about its settings, owner and damage.
 * Initialize comes first, because it collects the parts and the off-hand model that the later
 * steps drive. Assigning, arming, disarming and removing then call the subclass hook before they
 * pass the event on to the parts. The owner and the player flag, set on assignment or through
 * SetOwner, decide who is credited with damage and which layers the shots may hit.
 */
#include "world/weapons/WeaponBase.h"
#include "engine/core/Describe.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/WeaponPart.h"

ENGINE_DESCRIBE(App::WeaponBase) {
    ENGINE_FIELD(m_WeaponSettingsID);
    ENGINE_FIELD(m_ArmSound);
}

namespace App {

using engine::Ref;

void WeaponBase::Initialize(const Ref<WeaponSettingsItem>& settings, const Ref<App::GameplayDirector>& director,
                            ReturnToCache returnToCache) {
    if (m_IsInitialized) return;
    if (settings) m_WeaponSettings = settings;
    m_GameplayDirector = director;
    if (director) m_VirtualTarget = director->VirtualTarget();
    m_RetrurnToCache = std::move(returnToCache);
    m_OffHandWeapon = FindInChildren<App::OffHandWeapon>(true);
    m_AudioSource = FindComponent<engine::AudioSource>();
    DisarmOffHand();
    Sceneling()->FindAllInChildren(m_WeaponParts);
    for (const auto& part : m_WeaponParts) part->Initialize(this);
    OnInitialize();
    // Set last, so OnUpdate and OnFixedUpdate stay off until the parts and the subclass are ready.
    // The parts come before OnInitialize, which can therefore count on them being initialised.
    m_IsInitialized = true;
}

void WeaponBase::Deinitialize() {
    for (const auto& part : m_WeaponParts)
        if (part) part->Deinitialize();
    // Destroyed separately, as it may hang elsewhere than below this object; Despawn is what
    // brings it back.
    if (m_OffHandWeapon) m_OffHandWeapon->Sceneling()->Destroy();
    m_OffHandWeapon = {};
    OnDeinitialize();
}

// The owner must not be empty. The fields are set before the hook and the parts are told, so both
// can already ask for the owner.
void WeaponBase::AssignWeapon(const Ref<Agent>& owner) {
    m_AgentOwner = owner;
    m_Owner = owner->Sceneling();
    m_IsPlayerOwner = AgentExtensions::IsPlayer(owner);
    OnWeaponAssigned(owner);
    for (const auto& part : m_WeaponParts) part->WeaponAssigned(owner);
}

// An empty owner clears the player flag, and a vehicle sets it to the opposite of enemy. Another
// kind of object leaves it alone, so the value from AssignWeapon survives.
void WeaponBase::SetOwner_Internal(const Ref<engine::Sceneling>& owner) {
    m_Owner = owner;
    if (!owner)
        m_IsPlayerOwner = false;
    else if (const auto isEnemy = IsEnemyVehicle(owner))
        m_IsPlayerOwner = !*isEnemy;
}

std::optional<bool> WeaponBase::IsEnemyVehicle(const Ref<engine::Sceneling>& object) {
    const auto vehicle = object ? object->FindComponent<VehicleComponents>() : nullptr;
    if (!vehicle) return {};
    const auto settings = vehicle->Settings();
    // A vehicle without settings yields false, not an empty value, so SetOwner_Internal counts its
    // weapon as the player's.
    return settings && VehicleCategoryExt::IsEnemyVehicle(settings->Category());
}

void WeaponBase::Arm() {
    OnArm();
    for (const auto& part : m_WeaponParts) part->WeaponArm();
    ArmOffHand();
    PlaySound(m_ArmSound);
    // IsArmed() still answers false inside OnArm and the parts' callbacks; in Disarm it still
    // answers true there.
    m_IsArmed = true;
}

void WeaponBase::Disarm() {
    OnDisarm();
    for (const auto& part : m_WeaponParts) part->WeaponDisarm();
    DisarmOffHand();
    m_IsArmed = false;
}

void WeaponBase::ArmOffHand() {
    if (m_OffHandWeapon) m_OffHandWeapon->Sceneling()->SetActive(true);
}

void WeaponBase::DisarmOffHand() {
    if (m_OffHandWeapon) m_OffHandWeapon->Sceneling()->SetActive(false);
}

void WeaponBase::RemoveWeapon() {
    OnWeaponRemoved();
    for (const auto& part : m_WeaponParts) part->WeaponRemoved();
    // Cleared last, so that OnWeaponRemoved and the parts can still reach the agent. The owner
    // object is kept here; Despawn clears it.
    m_AgentOwner = {};
}

void WeaponBase::Despawn() {
    if (m_OffHandWeapon) m_OffHandWeapon->Sceneling()->SetParent(Sceneling());
    RemoveWeapon();
    m_IsArmed = false;
    m_Owner = {};
    // Has to stay the last step, since the weapon may be gone once the cache has it.
    if (m_RetrurnToCache) m_RetrurnToCache(this);
}

void WeaponBase::ActivatePreview() {
    OnActivatePreviewMode();
    m_IsPreviewMode = true;
}

void WeaponBase::DeactivatePreview() {
    OnDeactivatePreviewMode();
    m_IsPreviewMode = false;
}

Ref<WeaponSettingsItem> WeaponBase::Settings() const {
    // The first call does the lookup, and the flag keeps later ones from repeating it. With an
    // empty id the record from Initialize stands.
    if (!m_IsInitializeSettings && !m_WeaponSettingsID.empty()) {
        m_WeaponSettings = SettingsManager::WeaponSettings()->Find(m_WeaponSettingsID);
        m_IsInitializeSettings = true;
    }
    return m_WeaponSettings;
}

const HumanDamageSettigns& WeaponBase::HumanDamageSettings() const { return Settings()->m_WeaponDamage.m_HumanDamage; }
const DamageSettings& WeaponBase::VehicleDamageSettings() const { return Settings()->m_WeaponDamage.m_VehicleDamage; }
GunType WeaponBase::GetGunType() const { return Settings()->m_GunType; }
std::string WeaponBase::GetGunName() const { return LocalizationManager::GetLocalizedText(Settings()->m_NameID); }
float WeaponBase::CrimeMultiplier() const { return Settings()->m_WeaponDamage.m_CrimeMultiplier; }

engine::LayerMask WeaponBase::GetLayerMask() const {
    return m_IsPlayerOwner ? LayerMasks::TargetsOfProjectiles : LayerMasks::TargetsOfEnemyProjectiles;
}

float WeaponBase::GetDamage(const Ref<Health>& health) const {
    return WeaponDamageHelper::GetDamage(Settings(), health);
}

DamageTypes WeaponBase::GetDamageType(const Ref<Health>& health) const {
    return WeaponDamageHelper::GetDamageType(Settings(), health);
}

void WeaponBase::ApplyDamage(const Ref<Health>& health, float damage) const {
    WeaponDamageHelper::ApplyDamage(health, Settings(), m_Owner, damage);
}

void WeaponBase::PlaySound(const engine::Held<engine::AudioClip>& clip) const { PlayOneShotSafe(m_AudioSource, clip); }

void WeaponBase::OnFrame(float deltaTime) {
    if (m_IsInitialized && !m_IsPreviewMode) OnUpdate(deltaTime);
}

void WeaponBase::OnPhysicsStep(float step) {
    if (m_IsInitialized && !m_IsPreviewMode) OnFixedUpdate(step);
}

}
