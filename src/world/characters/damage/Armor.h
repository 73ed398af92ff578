#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

class FloatSaveProperty;
class IDamageBlocker;
class SavePropertyBase;

/// The hero's armour: bought, saved in his progress, and used up before his hit points.
class Armor final : public AgentComponent {
    ENGINE_TYPE(Armor)
public:
    /// The damage left for the hit points.
    float AbsorbDamage(float damage);
    /// The new mesh is shown if the old one was.
    void SwapMesh(const engine::Ref<engine::Sceneling>& mesh);
    float CurrentArmor() const { return m_CurrentArmor; } ///< points

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnArmorSaved(SavePropertyBase&);
    void SetCurrentArmor(float armor);

    float m_CurrentArmor = 0;
    engine::Ref<engine::Sceneling> armorMesh; ///< its visible mesh
    float damageCapacity = 200;               ///< hit points for each point
    engine::Ref<FloatSaveProperty> m_Saved;
    engine::Ref<IDamageBlocker> damageBlocker;
};

}
