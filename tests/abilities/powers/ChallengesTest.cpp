/*
 * Casts the powers of six case tables at a person and at a car, and checks that each reports
 * progress on the challenge that belongs to it. A subscriber gathers the reported deeds in a set,
 * and Cast steps the stage until the wanted deed is in that set or time runs out. Up to four
 * attempts vary the target's health and the aim.
 */
#include "abilities/catalogue/PowerCases.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"

namespace {

using namespace App;
using namespace support;
using engine::Payload, engine::Vector3;

class PowerChallenges : public PowerStage {
protected:
    struct Try {
        bool isWeak, isAimedAtBody;
    };
    // Makes one attempt and asserts nothing, since a later one may still succeed. The target that
    // is not wanted stands at Elsewhere, out of the way, and both are removed at the end so that
    // the next attempt meets fresh ones.
    void Cast(const PowerCase& row, bool isPerson, Try how, const std::function<bool()>& isDone) {
        constexpr Vector3 Elsewhere{-30, 0, -30};
        hero->Sceneling()->SetPose(Origin, {});
        hero->Health()->HealToMaximum();
        (void)StepUntil([&] { return !power->IsRunning() && !power->IsCooldown(); }, 60);
        person = SpawnVictim(isPerson ? row.personAt : Elsewhere);
        car = SpawnCar(isPerson ? Elsewhere : row.personAt + Vector3{0, 0, 1}, 90);
        const auto health = isPerson ? person->Health() : car->FindComponent<Health>();
        // Takes 97 of every 100 points of health, so that even a slight hit can finish the target.
        if (how.isWeak) health->ApplyDamage(health->MaxHealth() * 0.97f, DamageTypes::Internal, {}, {}, 0);
        const Vector3 feet = isPerson ? person->Position() : car->Position();
        if (row.aim != PowerCase::Aim::Nothing) {
            const FrameRate steadyHand(60);
            // Either the body, 0.8 above the feet, or the ground on the hero's side of it. A
            // person 14 ahead is then aimed at 13.2 ahead; a car gets twice that gap.
            LookAt(feet + (how.isAimedAtBody ? Vector3::Up * 0.8f : Vector3::Back * (isPerson ? 0.8f : 1.6f)));
            StepSeconds(0.1f);
        }
        FillEnergy();
        Press(PowerKey);
        (void)StepUntil(isDone, 12);
        person->Despawn();
        DespawnCar();
    }
};

TEST_F(PowerChallenges, CanAllBeDone) {
    const FrameRate rate(30);
    std::set<ChallengeType> deeds;
    ServiceLocator::SubscribeMessage(
        MessageID::Challenges::AddProgress, hero.Get(),
        [&](const Payload&, const Payload& deed) { deeds.insert(*deed.Value<ChallengeType>()); });
    using namespace power_cases;
    for (const PowerCases* family : {&Earth, &Fire, &Water, &Gravity, &Travel, &Magic})
        for (const PowerCase& row : *family)
            for (const bool isPerson : {true, false}) {
                // Slot also puts the power in place, so it must come before the deed is worked out
                // from `power` below.
                if (row.trigger || !Slot(row.id)) continue;
                const ChallengeType deed = ChallengeTypeExt::ToAbilityChallengeType(power, isPerson);
                // A deed without an entry in the challenge settings is not asked for.
                if (!SettingsManager::ChallengeSettings()->Find(engine::EnumText(deed))) continue;
                // The set lasts for the whole test, so a deed that an earlier cast has reported
                // needs no further attempt.
                const auto isDone = [&] { return deeds.contains(deed); };
                // Acid counts for the healthy, and what the last power has left on the ground may keep the next one
                // from it.
                for (const Try how : {Try{true, false}, {true, true}, {false, false}, {true, false}})
                    if (!isDone()) Cast(row, isPerson, how, isDone);
                EXPECT_TRUE(isDone()) << engine::EnumText(deed);
            }
}

}
