#pragma once
#include "world/characters/damage/StatusEffect.h"

namespace engine {
class AudioClip;
}

namespace App {

/// Its victim chokes, each time in another way; NPCs are also heard.
class DiseaseStatusEffect final : public NegativeStatusEffect {
    ENGINE_TYPE(DiseaseStatusEffect)
private:
    void OnActivate(const engine::Ref<IAttackableObject>& target) override;
    void OnDeactivate() override;
    void OnUpdate(float deltaTime) override;
    void SetRandomChoke();

    engine::List<engine::Held<engine::AudioClip>> m_MaleSounds, m_FemaleSounds;
    int m_Choke = 0;   ///< of the animator
    float m_Timer = 0; ///< seconds until the next
};

}
