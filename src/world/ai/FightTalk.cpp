/*
 * Chooses between two sets of speech lines by the fighter's health and passes the set to Speech
 * together with the pause.
 */
#include "world/ai/FightTalk.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"

namespace App {

void TalkInFight(const engine::Ref<engine::Sceneling>& fighter) {
    static constexpr int Boasts[]{70889, 70890, 70891, 70892, 70893, 70898, 70899,
                                  70875, 70876, 70877, 70878, 70915, 71248},
        Pleas[]{70895, 70896, 70897, 70905, 70906, 70907, 70908, 70916, 70917, 70918, 70919};
    constexpr double Silence = 90; // seconds until he repeats himself
    const auto health = fighter->FindComponent<Health>();
    const bool isWeary = health && health->GetCurrentHealth() < 0.5f;
    // The arrays differ in length, so the cast to a span gives both branches one type.
    Speech::SayNext(fighter, isWeary ? std::span<const int>(Pleas) : Boasts, Silence);
}

}
