/*
 * Shows and hides the warning for the boss's active special attack. OnFrame compares the attack on
 * the controller's blackboard with the one seen last; a change ends the old warning and starts the
 * one whose Attack equals the new attack's name, if there is one. While m_Warning is set, its age
 * grows, the mark follows the boss or target, and End clears it once Seconds are over.
 */
#include "world/ai/machines/bosses/BossWarnings.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossAIController.h"

ENGINE_DESCRIBE_ENUM(App::WarningPlace) { type.values = {{"Boss", 0}, {"Target", 1}, {"Way", 2}}; }
ENGINE_DESCRIBE(App::BossWarnings::Warning) {
    ENGINE_FIELD(Attack);
    ENGINE_FIELD(Mark);
    ENGINE_FIELD(Place);
    ENGINE_FIELD(Seconds);
    ENGINE_FIELD(Sound);
}
ENGINE_DESCRIBE(App::BossWarnings) { ENGINE_FIELD(Warnings); }

namespace App {

using engine::Vector3;

void BossWarnings::OnFirstFrame() {
    m_Boss = FindComponent<Boss>();
    m_Controller = FindComponent<BossAIController>();
}

void BossWarnings::OnFrame(float deltaTime) {
    if (!m_Controller || !m_Controller->IsInitialized()) return;
    const ISpecialAttackType* attack = m_Boss->IsAlive() ? m_Controller->Blackboard()->ActiveSpecialAttack() : nullptr;
    // The exchange stores the new attack even when it has no warning, so Begin runs once for each
    // change and not in every frame.
    if (std::exchange(m_Attack, attack) != attack) {
        End();
        if (attack) Begin(*attack);
    }
    m_Age += deltaTime;
    if (m_Warning && m_Age > m_Warning->Seconds) End();
    if (m_Warning) PlaceMark();
}

void BossWarnings::Begin(const ISpecialAttackType& attack) {
    m_Warning = Warnings.Find([name = attack.ToString()](const Warning& warning) { return warning.Attack == name; });
    if (!m_Warning) return;
    m_Age = 0;
    m_Boss->PlayAbilitySound(m_Warning->Sound);
    if (!m_Warning->Mark) return;
    // The mark is placed before it is shown, or it would first appear where the last warning left
    // it.
    PlaceMark();
    m_Warning->Mark->SetActive(true);
}

void BossWarnings::End() {
    if (m_Warning && m_Warning->Mark) m_Warning->Mark->SetActive(false);
    m_Warning = nullptr;
}

void BossWarnings::PlaceMark() {
    constexpr float Clearance = 0.12f; // metres above the ground, which is nearly flat
    const auto& mark = m_Warning->Mark;
    if (!mark) return;
    const auto target = m_Controller->CurrentTarget();
    const Vector3 boss = m_Boss->Position(), aim = target ? target->Position() : boss;
    const bool isWay = m_Warning->Place == WarningPlace::Way;
    // Under a target the mark keeps the boss's height, so one 5 metres up in the air is still
    // marked at the boss's level.
    const Vector3 place = m_Warning->Place == WarningPlace::Target ? Vector3{aim.x, boss.y, aim.z} : boss,
                  way = (aim - boss).Flat();
    mark->SetPose(place + Vector3::Up * Clearance,
                  isWay && way != Vector3::Zero ? engine::Quaternion::Look(way) : engine::Quaternion());
    // After 0.5 of 2 seconds the share is 0.25. A way grows only in length and keeps its full
    // width.
    const float share = std::min(m_Age / m_Warning->Seconds, 1.0f);
    if (mark->ChildCount() > 0) mark->Child(0)->SetLocalScale({isWay ? 1 : share, 1, share});
}

}
