/*
 * Keeps the armour points in step with a saved value and spends them before damage reaches the hit
 * points. Changes go both ways: a save of the property sets the points and the mesh through
 * `SetCurrentArmor`, and `AbsorbDamage` writes what remains back and saves it.
 */
#include "world/characters/damage/Armor.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/Agent.h"
#include "world/weapons/IDamageBlocker.h"

ENGINE_DESCRIBE(App::Armor) {
    ENGINE_FIELD(armorMesh);
    ENGINE_FIELD(damageCapacity);
}

namespace App {

void Armor::OnInitialize(const engine::Ref<Agent>& owner) {
    AgentComponent::OnInitialize(owner);
    m_Saved = &gameplayDirector->Saves()->playerSave.Armor;
    damageBlocker = FindComponent<IDamageBlocker>();
    m_Saved->PropertySavedEvent.AddUnique(this, &Armor::OnArmorSaved);
    SetCurrentArmor(m_Saved->Value());
}

void Armor::OnDeinitialize() {
    AgentComponent::OnDeinitialize();
    if (m_Saved) m_Saved->PropertySavedEvent.Remove(this, &Armor::OnArmorSaved);
}

void Armor::OnArmorSaved(SavePropertyBase&) { SetCurrentArmor(m_Saved->Value()); }

void Armor::SwapMesh(const engine::Ref<engine::Sceneling>& mesh) {
    if (mesh == armorMesh) return;
    // Read before the old mesh is hidden, since the new one takes over this state.
    const bool wasShown = armorMesh && armorMesh->IsActiveSelf();
    if (armorMesh) armorMesh->SetActive(false);
    armorMesh = mesh;
    armorMesh->SetActive(wasShown);
}

void Armor::SetCurrentArmor(float armor) {
    constexpr float Used = 0.001f; // less is a rounding rest
    m_CurrentArmor = armor < Used ? 0 : armor;
    armorMesh->SetActive(m_CurrentArmor > 0);
}

float Armor::AbsorbDamage(float damage) {
    if (damageBlocker && damageBlocker->IsDamageBlocked(damage)) return 0;
    if (m_CurrentArmor <= 0) return damage;
    // With 0.5 points at 200 each, 150 damage leaves 50 and empties the armour; 40 damage gives
    // -60, so 0.3 points remain and 0 is returned.
    const float left = damage - m_CurrentArmor * damageCapacity;
    SetCurrentArmor(left >= 0 ? 0 : m_CurrentArmor - damage / damageCapacity);
    m_Saved->SetValue(m_CurrentArmor);
    m_Saved->Save();
    return std::max(0.0f, left);
}

}
