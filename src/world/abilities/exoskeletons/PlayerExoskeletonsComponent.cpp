/*
 * Keeps one exoskeleton on a character: fetches it from the cache or has it loaded, hangs it on a
 * holder of the body and takes it off again. `Equip` first runs `Unequip`, then reaches `Wear`
 * either directly or from the load callback. `Wear` and `Unequip` call the hooks through which the
 * player's version puts his weapon away and stops his controller. `OnInitialize` has to come
 * first, since `Equip` accepts just the items listed there.
 */
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "world/abilities/exoskeletons/ExoskeletonBase.h"
#include "world/abilities/exoskeletons/ExoskeletonController.h"
#include "world/abilities/exoskeletons/ExoskeletonManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::ExoskeletonComponentBase) {}
ENGINE_DESCRIBE(App::PlayerExoskeletonsComponent) {}

namespace App {

using engine::List;
using engine::Ref;

void ExoskeletonComponentBase::OnInitialize(const Ref<Agent>& agent) {
    m_ExoskeletonManager = gameplayDirector ? gameplayDirector->GetManager<ExoskeletonManager>() : nullptr;
    agent->Sceneling()->FindAllInChildren(m_AvailableHolders, true);
    GetAvailableExoskeletons(m_AvailableExoskeletons);
    // With settings for A, B and C but holders for A and C, B is dropped. `ConfigureExoskeleton`
    // relies on this when it takes the first holder.
    m_AvailableExoskeletons.RemoveAll([&](const Item& item) {
        return !m_AvailableHolders.Find(
            [&](const Ref<ExoskeletonHolder>& holder) { return holder->ExoskeletonID() == item->ID(); });
    });
}

void ExoskeletonComponentBase::OnDeinitialize() {
    // A load still under way then finds a different number and despawns what arrives.
    ++m_Request;
    m_IsEquipping = false;
    m_CurrentExoskeleton = {};
    m_AvailableHolders.Clear();
    m_AvailableExoskeletons.Clear();
}

void ExoskeletonComponentBase::Equip(const Item& settings, bool arm, Callback doneCallback) {
    if (m_CurrentExoskeleton && m_CurrentExoskeleton->Settings() == settings) return;
    // Comes before the checks below, so asking for an unavailable item still takes off the worn
    // one. It also raises `m_Request`, hence the capture further down: from 4 it goes to 5, the
    // callback keeps 5, and another `Unequip` makes it 6 and the load unwanted.
    Unequip();
    if (!m_ExoskeletonManager || !m_AvailableExoskeletons.Contains(settings)) return;
    m_IsEquipping = true;
    if (const auto cached = m_ExoskeletonManager->GetExoskeletonFromCache(settings))
        return Wear(cached, arm, doneCallback);
    m_ExoskeletonManager->CreateWeaponAsync(
        settings, [self = Ref(this), request = m_Request, arm, doneCallback](const Ref<ExoskeletonBase>& loaded) {
            // The component may be gone by now, so `self` is tested before its number is read. A
            // wanted load that fails clears the flag without calling `doneCallback`.
            const bool isWanted = self && self->m_Request == request;
            if (isWanted && loaded)
                self->Wear(loaded, arm, doneCallback);
            else if (isWanted)
                self->m_IsEquipping = false;
            else if (loaded)
                loaded->Despawn();
        });
}

// The order matters: `Arm` reads `m_CurrentExoskeleton`, so that is set first, and `OnEquipped`
// runs before arming. `IsEquipping` still answers true inside the hook and the callback.
void ExoskeletonComponentBase::Wear(const Ref<ExoskeletonBase>& exoskeleton, bool arm, const Callback& doneCallback) {
    ConfigureExoskeleton(exoskeleton);
    m_CurrentExoskeleton = exoskeleton;
    exoskeleton->AssignExoskeleton(owner);
    OnEquipped(exoskeleton);
    if (arm) Arm();
    OnInstantiateExoskeleton(exoskeleton);
    if (doneCallback) doneCallback(exoskeleton);
    m_IsEquipping = false;
}

void ExoskeletonComponentBase::ConfigureExoskeleton(const Ref<ExoskeletonBase>& exoskeleton) {
    List<Ref<ExoskeletonHolder>> holders;
    GetHolders(exoskeleton->Settings()->ID(), holders);
    const auto object = exoskeleton->Sceneling();
    object->SetParent(holders.First()->Sceneling(), false);
    // Resets position and rotation relative to the holder but keeps the exoskeleton's own scale.
    object->SetLocalPose({}, {}, object->LocalScale());
}

void ExoskeletonComponentBase::OnInstantiateExoskeleton(const Ref<ExoskeletonBase>& exoskeleton) {
    const auto player = owner.As<PlayerAgent>();
    if (!player || !player->ExoskeletonController()) return;
    player->ExoskeletonController()->SetExoskeleton(exoskeleton);
    player->ExoskeletonController()->Run();
}

void ExoskeletonComponentBase::Unequip() {
    ++m_Request;
    m_IsEquipping = false;
    // The hooks and `Disarm` need the exoskeleton while it is being taken off, so the member is
    // emptied last and this copy serves until then.
    const Ref<ExoskeletonBase> current = m_CurrentExoskeleton;
    if (!current) return;
    OnUnequipping(current);
    Disarm();
    current->Despawn();
    OnUnequipped(current);
    m_CurrentExoskeleton = {};
}

void ExoskeletonComponentBase::Arm() {
    if (!m_CurrentExoskeleton || m_CurrentExoskeleton->IsArmed()) return;
    SetActiveCurrentExoskeleton(true);
    m_CurrentExoskeleton->Arm();
}

void ExoskeletonComponentBase::Disarm() {
    if (!m_CurrentExoskeleton || !m_CurrentExoskeleton->IsArmed()) return;
    SetActiveCurrentExoskeleton(false);
    m_CurrentExoskeleton->Disarm();
}

void ExoskeletonComponentBase::SetActiveCurrentExoskeleton(bool isActive) {
    if (!m_CurrentExoskeleton) return;
    m_CurrentExoskeleton->Sceneling()->SetActive(isActive);
    List<Ref<ExoskeletonHolder>> holders;
    GetHolders(m_CurrentExoskeleton->Settings()->ID(), holders);
    // The exoskeleton hangs on the first holder, but the others with its ID are switched too.
    for (const auto& holder : holders) holder->Sceneling()->SetActive(isActive);
}

// Appends to `result` without clearing it, and skips holders that are gone.
void ExoskeletonComponentBase::GetHolders(std::string_view exoskeletonID, List<Ref<ExoskeletonHolder>>& result) const {
    for (const auto& holder : m_AvailableHolders)
        if (holder && holder->ExoskeletonID() == exoskeletonID) result.Add(holder);
}

bool ExoskeletonComponentBase::CheckHumanOwner() const { return humanOwner && humanOwner->PlayerAnimatorHandler(); }
std::string ExoskeletonComponentBase::Name() const {
    return m_CurrentExoskeleton ? m_CurrentExoskeleton->Settings()->Name() : std::string();
}

void PlayerExoskeletonsComponent::GetAvailableExoskeletons(List<Item>& list) {
    // By reference, because the address is kept: it must be that of the catalogue's entry, not of
    // a loop copy.
    for (ExoskeletonSettingsItem& item : SettingsManager::ExoskeletonSettings()->Items()) list.Add(&item);
}

void PlayerExoskeletonsComponent::OnEquipped(const Ref<ExoskeletonBase>&) {
    if (owner->WeaponsComponent) owner->WeaponsComponent->UnequipWeapon();
}

void PlayerExoskeletonsComponent::OnUnequipping(const Ref<ExoskeletonBase>&) {
    // `Unequip` calls this before `Disarm` and `Despawn`, so the controller stops while its
    // exoskeleton still exists.
    if (const auto player = owner.As<PlayerAgent>(); player && player->ExoskeletonController())
        player->ExoskeletonController()->ForceStop();
}

}
