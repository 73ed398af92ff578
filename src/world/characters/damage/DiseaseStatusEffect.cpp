/*
 * Makes the target choke in a randomly picked way and picks anew after 2 to 4 seconds.
 * `SetRandomChoke` sets the timer and the choke, and `OnUpdate` passes the choke on to the
 * animator handler.
 */
#include "world/characters/damage/DiseaseStatusEffect.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::DiseaseStatusEffect) {
    ENGINE_FIELD(m_MaleSounds);
    ENGINE_FIELD(m_FemaleSounds);
}

namespace App {

void DiseaseStatusEffect::OnActivate(const engine::Ref<IAttackableObject>& target) {
    NegativeStatusEffect::OnActivate(target);
    SetRandomChoke();
}

void DiseaseStatusEffect::OnDeactivate() {
    // Others choke until they are knocked down; the player would be stuck until then.
    if (m_AnimatorHandler && AgentExtensions::IsPlayer(AgentTarget())) m_AnimatorHandler->SetChoke(0);
    NegativeStatusEffect::OnDeactivate();
}

void DiseaseStatusEffect::SetRandomChoke() {
    m_Timer = engine::Random::Range(2.0f, 4.0f);
    m_Choke = engine::Random::Range(101, 108);
    const auto enemy = AgentTarget().As<EnemyAgent>();
    // Timer and choke are already set here, so a target that is no enemy, or has no audio, still
    // chokes but without a sound.
    if (!enemy || !enemy->Audio()) return;
    // An enemy without settings gets the male sounds.
    const bool isFemale = enemy->Settings() && enemy->Settings()->sex == Sex::Female;
    enemy->Audio()->PlayOneShot(GetRandomElement(isFemale ? m_FemaleSounds : m_MaleSounds));
}

void DiseaseStatusEffect::OnUpdate(float deltaTime) {
    NegativeStatusEffect::OnUpdate(deltaTime);
    // Sent in each update, not only on a change. A choke picked below reaches the animator in the
    // next one.
    if (m_AnimatorHandler) m_AnimatorHandler->SetChoke(m_Choke);
    m_Timer -= deltaTime;
    if (m_Timer <= 0) SetRandomChoke();
}

}
