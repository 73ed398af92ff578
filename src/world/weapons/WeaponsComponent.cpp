/*
 * Takes an agent's current weapon through request, equip, arm, disarm and hand-back. `EquipWeapon`
 * drops the old weapon, then uses a cached instance or starts an asynchronous creation; both ways
 * end in `CompleteEquip`, which hangs the model into a holder, assigns the owner and notifies.
 * `m_Request` ties the steps together: `UnequipWeapon` and `OnDeinitialize` raise it, so a late
 * instance or an interrupted equip can tell that it is outdated. Holder lookups share
 * `m_TempHolders` as scratch space.
 */
#include "world/weapons/WeaponsComponent.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/HumanAgent.h"
#include "world/interaction/Maquette.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponHolder.h"
#include "world/weapons/WeaponPart.h"
#include "world/weapons/WeaponsManager.h"

ENGINE_DESCRIBE(App::WeaponsComponent) {}

namespace App {

using engine::Ref;

namespace {

void HangInto(const Ref<engine::Sceneling>& model, const Ref<WeaponHolder>& holder) {
    model->SetParent(holder->Sceneling(), false);
    model->SetLocalPosition({});
    model->SetLocalRotation({});
}

}

void WeaponsComponent::OnInitialize(const Ref<Agent>&) {
    // Returning here leaves `m_WeaponsManager` empty, which makes `EquipWeapon` stop after its
    // unequip step.
    if (!gameplayDirector || !gameplayDirector->EnableShooting()) return;
    m_WeaponsManager = gameplayDirector->GetManager<WeaponsManager>();
    Sceneling()->FindAllInChildren(m_AvailableHolders, true);
    GetAvailableWeapons(m_AvailableWeapons);
    // Needs the holders collected above. A gun or melee weapon without a main-hand holder is
    // dropped; other kinds stay in the list without one.
    m_AvailableWeapons.RemoveAll([this](const Ref<WeaponSettingsItem>& settings) {
        return IsHandWeapon(settings) && !FindHolder(settings->ID(), false);
    });
    CleanMaquetteObjects();
}

void WeaponsComponent::OnDeinitialize() {
    // Outdates a creation that is still running, whose callback then despawns the instance.
    ++m_Request;
    IsEquipping = false;
    m_WeaponsManager = {};
    m_CurrentWeapon = {};
    m_AvailableWeapons.Clear();
    m_AvailableHolders.Clear();
    m_TempHolders.Clear();
    m_WeaponArmedListeners.Clear();
}

void WeaponsComponent::EquipWeapon(const Ref<WeaponSettingsItem>& settings, bool arm, WeaponCallback done) {
    // `arm` has no effect on this path: asking again for a weapon that is equipped but disarmed
    // leaves it disarmed.
    if (m_CurrentWeapon && m_CurrentWeapon->Settings() == settings) return;
    // Raises `m_Request` even with empty hands, and that is what cancels an earlier pending
    // creation.
    UnequipWeapon();
    if (!settings || !m_WeaponsManager) return;
    if (!FindHolder(settings->ID(), false))
        return engine::Log::Warning("'{0}' has no holder for the weapon '{1}'", Sceneling()->Name(), settings->ID());

    IsEquipping = true;
    if (const auto cached = m_WeaponsManager->GetWeaponFromCache(settings))
        return CompleteEquip(cached, settings, arm, done);
    // The lambda keeps the number that was current at the call. If it holds 5 and another request
    // raises `m_Request` to 6, the instance that arrives for 5 is despawned and `IsEquipping` is
    // left to request 6.
    m_WeaponsManager->CreateWeaponAsync(settings, [self = Ref(this), request = m_Request, settings, arm,
                                                   done = std::move(done)](const Ref<WeaponBase>& weapon) {
        const bool isWanted = self && self->m_Request == request;
        if (isWanted && weapon)
            self->CompleteEquip(weapon, settings, arm, done);
        else if (isWanted)
            self->IsEquipping = false;
        else if (weapon)
            weapon->Despawn();
    });
}

void WeaponsComponent::CompleteEquip(const Ref<WeaponBase>& weapon, const Ref<WeaponSettingsItem>& settings, bool arm,
                                     const WeaponCallback& done) {
    // Remembered before hooks, listeners and `done` run, since each of them may start another
    // request. In that case `IsEquipping` belongs to the newer request, and the message below
    // would announce a weapon that has been replaced.
    const int request = m_Request;
    ConfigureWeapon(weapon);
    m_CurrentWeapon = weapon;
    m_EffectiveWeaponRange = settings->m_Range;
    weapon->AssignWeapon(owner);
    OnWeaponEquipped(weapon);
    if (arm) Arm();
    if (done) done(weapon);
    if (request != m_Request) return; // a callback has asked for another weapon
    IsEquipping = false;
    if (AgentExtensions::IsPlayer(owner)) ServiceLocator::SendMessage(MessageID::Player::WeaponChanged, this, settings);
}

void WeaponsComponent::ConfigureWeapon(const Ref<WeaponBase>& weapon) {
    const std::string& id = weapon->Settings()->ID();
    weapon->Sceneling()->SetActive(false);
    // `HangInto` dereferences the holder, so a main-hand holder must exist; `EquipWeapon` checks
    // this before it asks for an instance. A missing off-hand holder is allowed and leaves that
    // model where it is.
    HangInto(weapon->Sceneling(), FindHolder(id, false));
    if (const auto& offHand = weapon->OffHandWeapon())
        if (const auto holder = FindHolder(id, true)) HangInto(offHand->Sceneling(), holder);
    if (const auto gun = weapon.As<IWeapon>(); gun && IsGun(weapon->GetGunType())) {
        gun->RegisterOnShot({this, &WeaponsComponent::OnWeaponShot});
        gun->RegisterOnReload({this, &WeaponsComponent::OnWeaponReload});
    }
}

void WeaponsComponent::UnequipWeapon() {
    ++m_Request;
    // A local reference, so that the steps below keep working on the same weapon if a hook changes
    // the member. `m_CurrentWeapon` itself stays set until the end because `Disarm` reads it.
    const Ref<WeaponBase> weapon = m_CurrentWeapon;
    if (weapon) OnWeaponUnequipping(weapon);
    IsEquipping = false;
    if (!weapon) return;
    Disarm();
    if (const auto gun = weapon.As<IWeapon>()) {
        // The next owner of a cached gun must not animate this one.
        gun->UnregisterOnShot({this, &WeaponsComponent::OnWeaponShot});
        gun->UnregisterOnReload({this, &WeaponsComponent::OnWeaponReload});
    }
    weapon->Despawn();
    OnWeaponUnequipped(weapon);
    m_CurrentWeapon = {};
    if (AgentExtensions::IsPlayer(owner)) ServiceLocator::SendMessage(MessageID::Player::WeaponChanged, this);
}

void WeaponsComponent::Arm() {
    if (!m_CurrentWeapon || m_CurrentWeapon->IsArmed()) return;
    SetActiveCurrentWeapon(true);
    m_CurrentWeapon->Arm();
    OnWeaponArmed();
    m_WeaponArmedListeners.RaiseReverse();
}

void WeaponsComponent::Disarm() {
    if (!IsWeaponArmed()) return;
    SetActiveCurrentWeapon(false);
    m_CurrentWeapon->Disarm();
    OnWeaponDisarmed();
}

bool WeaponsComponent::IsWeaponArmed() const { return m_CurrentWeapon && m_CurrentWeapon->IsArmed(); }

// Switches the holders along with the model. `GetHolders` does not filter by hand, so main-hand
// and off-hand holders change together.
void WeaponsComponent::SetActiveCurrentWeapon(bool isActive) {
    m_CurrentWeapon->Sceneling()->SetActive(isActive);
    m_TempHolders.Clear();
    GetHolders(m_CurrentWeapon->Settings()->ID(), m_TempHolders);
    for (const auto& holder : m_TempHolders) holder->Sceneling()->SetActive(isActive);
}

// Holders that name the weapon win as a group: `AnyWeapon` holders are considered only when no
// exact match was added. The count is compared with `before` because `into` may already have
// entries; with 2 in the list, one exact match makes 3 and ends the search.
void WeaponsComponent::GetHolders(std::string_view weaponID, engine::List<Ref<WeaponHolder>>& into) const {
    const int before = into.Count();
    for (const std::string_view wanted : {weaponID, WeaponHolder::AnyWeapon}) {
        for (const auto& holder : m_AvailableHolders)
            if (holder && holder->WeaponID() == wanted) into.Add(holder);
        if (into.Count() > before) return;
    }
}

// Overwrites `m_TempHolders`, so it must not be called while that list is being iterated. If a
// weapon has an exact holder for one hand only, the other hand gets none, even where an
// `AnyWeapon` holder would fit.
Ref<WeaponHolder> WeaponsComponent::FindHolder(std::string_view weaponID, bool isOffHand) {
    m_TempHolders.Clear();
    GetHolders(weaponID, m_TempHolders);
    const auto* found =
        m_TempHolders.Find([&](const Ref<WeaponHolder>& holder) { return holder->IsOffHand() == isOffHand; });
    return found ? *found : nullptr;
}

void WeaponsComponent::SetDefaultWeaponHolderValues() {
    for (const auto& holder : m_AvailableHolders)
        if (holder) holder->SetDefaultlValues();
}

void WeaponsComponent::SetCustomWeaponHolderValues(const Ref<WeaponHolder>& holder, engine::Vector3 lookAtPosition) {
    holder->SetLookAtPosition(lookAtPosition);
}

// Destroys all children of every holder, so it has to run before a weapon is hung there.
void WeaponsComponent::CleanMaquetteObjects() {
    for (const auto& holder : m_AvailableHolders) {
        if (const auto marker = holder->FindComponent<Maquette>()) marker->Destroy();
        for (const auto& placeholder : holder->Sceneling()->Children()) placeholder->Destroy();
    }
}

void WeaponsComponent::OnWeaponShot() {
    if (humanOwner && humanOwner->PlayerAnimatorHandler()) humanOwner->PlayerAnimatorHandler()->TriggerShot();
}

void WeaponsComponent::OnWeaponReload() {
    if (humanOwner && humanOwner->PlayerAnimatorHandler()) humanOwner->PlayerAnimatorHandler()->TriggerReload();
}

bool WeaponsComponent::IsHandWeapon(const Ref<WeaponSettingsItem>& settings) {
    return settings && (IsGun(settings->m_GunType) || IsMelee(settings->m_GunType));
}

}
