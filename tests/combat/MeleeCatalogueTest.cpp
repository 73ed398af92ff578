/*
 * Tries the melee weapons on people, animals, vehicles and props, and checks damage, falls,
 * infections and lost limbs. A table pairs weapons with the effect expected of them, and the broad
 * tests walk through it, so a new row is tried on people, cars and signs at once. Swing makes one
 * tap and follows the controller from idle through the attack and out again; tests about timing,
 * running or a held button drive the input themselves. Victims are despawned between passes, as
 * the next one needs the place.
 */
#include "Arena.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/records/GunType.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/combat/melee/LimbController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/props/BreakableItem.h"
#include "world/props/DestroyableVegetation.h"
#include "world/weapons/melee/CrazyVaccineController.h"

namespace {

// What a hit has to do. Wounds only costs health, Fells also leaves a ragdoll, Throws moreover
// carries somebody standing over a metre away, and Infects sets a choke value without costing any
// health.
enum class Effect { Wounds, Fells, Throws, Infects };

struct MeleeCase {
    const char* name;
    GunType type;
    Effect effect;
};

// One word serves as text and as enumerator, so the name in traces and pictures cannot differ from
// the weapon: Bat with Fells becomes "Bat", GunType::Bat, Effect::Fells.
#define MELEE_CASE(type, effect) \
    MeleeCase { #type, GunType::type, Effect::effect }
const MeleeCase MeleeCases[] = {
    MELEE_CASE(Bat, Fells),
    MELEE_CASE(Knife, Wounds),
    MELEE_CASE(DoubleKnives, Wounds),
    MELEE_CASE(Sword, Fells),
    MELEE_CASE(Chainsaw, Fells),
    MELEE_CASE(LeperJab, Infects),
    MELEE_CASE(CrazyVaccine, Infects),
    MELEE_CASE(DoubleKatana, Wounds),
    MELEE_CASE(SlappingSword, Throws),
    MELEE_CASE(SpineHammer, Wounds),
    MELEE_CASE(Tentacle, Fells),
    MELEE_CASE(SledgeHammer, Throws),
    MELEE_CASE(WolwerineClaws, Wounds),
    MELEE_CASE(DeathSword, Fells),
    MELEE_CASE(DevilsHammer, Throws),
};

class Melee : public Arena {
protected:
    static constexpr float Tough = 5000; ///< hit points that survive any swing

    /// One tap of the attack button, until the swing is over.
    void Swing(const std::string& picture = {}) {
        const auto controller = hero->MeleeWeaponController();
        // The last swing has to be over first, or its attack state could pass for that of the new
        // one.
        EXPECT_TRUE(StepUntil([&] { return controller->IsInIdleState(); }, 2));
        Press(Attack, 0.01f);
        EXPECT_TRUE(StepUntil([&] { return controller->IsInAttackState(); }, 0.5f));
        // The pause is made with or without a picture, so a picture does not shift the timing of
        // the swing.
        StepSeconds(0.28f);
        if (!picture.empty()) Portrait(picture);
        EXPECT_TRUE(StepUntil([&] { return !controller->IsInAttackState(); }, 2));
    }

    /// He comes out of the pool as he went in.
    void ExpectWholeAfterRecycling(const Ref<EnemyAgent>& victim) {
        // The same reference is read afterwards, so lost health, a ragdoll, shrunken bones or
        // gravity left switched off by the last fight would show.
        Recycle(victim, {5, 0, 5});
        StepSeconds(0.3f);
        EXPECT_EQ(Lost(victim->Health()), 0);
        EXPECT_FALSE(victim->RagdollHelper()->Ragdolled());
        EXPECT_TRUE(victim->PlayerAnimatorHandler()->GroundedState().Running());
        for (const auto& part : victim->RagdollHelper()->BodyParts()) {
            EXPECT_EQ(part.transform->LocalScale(), Vector3::One) << part.transform->Name();
            EXPECT_TRUE(part.rigidbody->UsesGravity());
        }
        victim->Despawn();
    }
};

TEST_F(Melee, EveryWeaponDoesItsWorkOnSomebodyStandingAndLying) {
    for (const MeleeCase& each : MeleeCases) {
        SCOPED_TRACE(each.name);
        const auto weapon = Draw(each.type);
        ASSERT_TRUE(weapon);
        EXPECT_FALSE(weapon->Settings()->m_Icon.Get() == nullptr);
        for (const bool lies : {false, true}) {
            SCOPED_TRACE(lies ? "lying" : "standing");
            ResetHero();
            if (!lies) Portrait(std::string("idle_") + each.name);
            const auto victim = Dummy({0.4f, 0, lies ? 1.0f : 1.4f}, Tough);
            if (lies) RagdollHelper::TryDoRagdoll(victim->Sceneling(), true);
            // Somebody felled needs time to come to rest, and the tentacle gets the same 1.3 s;
            // otherwise a moment is enough.
            StepSeconds(lies || each.type == GunType::Tentacle ? 1.3f : 0.1f);
            const auto hips = victim->RagdollHelper()->hipsBone;
            // A ragdoll does not lie exactly where the dummy stood, so the hero is moved to 1.1 m
            // in front of its hips, at ground height.
            if (lies) hero->SetPosition(Vector3{hips->Position().x, Origin.y, hips->Position().z - 1.1f});
            // Place and damage are read before the swing, because the hit moves the body and
            // changes the health that GetDamage is given.
            const Vector3 before = hips->Position();
            const float damage = weapon->GetDamage(victim->Health());
            Swing(std::string(lies ? "ground_" : "swing_") + each.name);

            if (each.effect == Effect::Infects) {
                EXPECT_NE(victim->PlayerAnimatorHandler()->Choke(), 0);
                EXPECT_EQ(Lost(victim->Health()), 0);
            } else if (victim->IsAlive()) { // a blade may take the head
                // At least one full hit, but less than two and a half. At 40 a hit, 40 to just
                // under 100 may be lost.
                EXPECT_GE(Lost(victim->Health()), damage);
                EXPECT_LT(Lost(victim->Health()), damage * 2.5f) << "not once for each body part";
            }
            if (each.effect == Effect::Fells || each.effect == Effect::Throws)
                EXPECT_TRUE(victim->RagdollHelper()->VeryRagdolled());
            // Only the way over the ground counts, so a body that merely drops has not been
            // thrown.
            if (each.effect == Effect::Throws && !lies) EXPECT_GT((hips->Position() - before).Flat().Length(), 1);
            ExpectWholeAfterRecycling(victim);
        }
    }
}

TEST_F(Melee, EveryWeaponButTheJabsReachesAWolf) {
    const auto spawner = director->GetManager<FarmingAnimalsSpawner>();
    const Vector3 place = Origin + Vector3{0, 0, 1.4f};
    for (const MeleeCase& each : MeleeCases) {
        if (each.effect == Effect::Infects) continue;
        Draw(each.type);
        ResetHero();
        // What the last wolf did to the hero must not carry over into the next fight.
        hero->Health()->ResetHealth(1);
        Ref<Agent> wolf;
        // The animal arrives through the callback once the runlet has got that far. Until then
        // wolf is empty, so the test steps until it is set.
        spawner->StartRunlet(spawner->SpawnAnimal("Animal.Wolf", 0, place, {}, [&](const auto& animal) {
            animal->Spawn(place, {}, true);
            wolf = animal;
        }));
        ASSERT_TRUE(StepUntil([&] { return bool(wolf); }));
        // The button stays down because the wolf is free to move, and one tap could miss it.
        Hold(Attack);
        EXPECT_TRUE(StepUntil([&] { return wolf->Health()->GetCurrentHealth() < 1; }, 5)) << each.name;
        Hold(Attack, false);
        wolf->Despawn();
    }
}

TEST_F(Melee, EveryWeaponButTheJabsDamagesCarsAndBreaksProps) {
    Vector3 spot{-24, 0, -6}; // moves on, away from the splinters
    for (const MeleeCase& each : MeleeCases) {
        SCOPED_TRACE(each.name);
        const bool isBlow = each.effect != Effect::Infects;
        Draw(each.type);
        // The addition takes place inside the call, so the car and the sign below are placed from
        // the new spot as well; the first weapon already starts at x = -21.
        ResetHero(spot += Vector3{3, 0, 0});
        const auto car = SpawnVehicle("Vehicle.Car", spot + Vector3{0, 0.1f, 1.9f}, 90);
        car->Rigidbody()->SetMaxAngularSpeed(0); // a hammer also spins it at random
        StepSeconds(0.3f);
        const Vector3 parked = car->Position();
        Swing(std::string("car_") + each.name);
        // The jabs run through the same steps, but they must leave the car and the sign whole.
        EXPECT_EQ(Lost(car->FindComponent<Health>()) > 0, isBlow);
        EXPECT_LT(Distance(car->Position(), parked), 0.4f);
        car->Despawn();

        ResetHero(spot + Vector3{0, 0, 8});
        // The sign stands 0.9 m in front of the hero, who has been moved 8 m away from where the
        // car was.
        const auto sign = Place("Assets/vehicles/street/road_sign.blueprint.json", spot + Vector3{0, 0, 8.9f});
        StepSeconds(0.3f);
        const auto prop = sign->FindComponent<BreakableItem>();
        // The sign was placed by the test, so it is registered with the director by hand.
        director->Register(prop.As<IGameplayObject>());
        for (int swing = 0; swing < 3 && !prop->IsBroken(); ++swing) Swing(); // a pole is easy to miss
        EXPECT_EQ(prop->IsBroken(), isBlow);
        sign->DestroyNow();
    }
}

TEST_F(Melee, OnlyABluntWeaponKnocksSomebodyOffHisBicycle) {
    for (const GunType type : {GunType::Knife, GunType::Bat}) {
        SCOPED_TRACE(int(type));
        Draw(type);
        ResetHero();
        // The bicycle stands across his path just over a metre away. The rider appears behind it
        // and is then seated.
        const auto bicycle = SpawnVehicle("Vehicle.CityBicycle", {0, 0.1f, 1.05f}, 90);
        const auto rider = Dummy({0, 0, 4}, Tough);
        Seat(rider, bicycle);
        ASSERT_TRUE(rider->GetVehicle());
        bicycle->FindComponent<engine::NavAgent>()->SetStopped(true); // or he sets off, out of reach
        Swing("rider");
        // The knife has to leave him in the saddle and the bat has to knock him off, while the
        // bicycle takes damage from both.
        EXPECT_EQ(bool(rider->GetVehicle()), type == GunType::Knife);
        EXPECT_GT(Lost(bicycle->FindComponent<Health>()), 0);
        rider->Despawn();
        bicycle->Despawn();
    }
}

TEST_F(Melee, BatAndChainsawSmashCrates) {
    Vector3 spot;
    for (const GunType type : {GunType::Bat, GunType::Chainsaw}) {
        Draw(type);
        ResetHero(spot += Vector3{10, 0, 0});
        const auto crate = Place("Assets/templates/breakable/crate.blueprint.json", spot + Vector3{0, 0, 1});
        director->Register(crate->FindComponent<DestroyableVegetation>().As<IGameplayObject>());
        StepSeconds(0.3f);
        // The reference turns false once the crate is destroyed; that ends the loop early and is
        // also the result checked below.
        for (int swing = 0; swing < 6 && crate; ++swing) Swing();
        Portrait("crate");
        EXPECT_FALSE(crate) << int(type);
    }
}

TEST_F(Melee, SwingHitsOnceAtAnyFrameRateAlsoOutOfARun) {
    const auto bat = Draw(GunType::Bat);
    for (const int rate : FrameRates) {
        SCOPED_TRACE(rate);
        const FrameRate frames(rate);
        ResetHero();
        engine::Scenes::Find<ThirdPersonCamera>()->SetRotation({}); // the last fight has turned it
        const auto victim = Dummy({0, 0, 5}, Tough);
        Hold(KeyCode::W);
        // He starts 5 m away and taps when less than 1.8 m is left, with the key still down, so
        // the swing begins out of the run.
        EXPECT_TRUE(StepUntil([&] { return Distance(hero->Position(), victim->Position()) < 1.8f; }, 3));
        Press(Attack, 0.01f);
        Hold(KeyCode::W, false);
        StepSeconds(1.2f);
        // Equality rules out both a blow missed between two long frames and one counted twice over
        // many short ones.
        EXPECT_EQ(Lost(victim->Health()), bat->GetDamage(victim->Health()));
        victim->Despawn();
    }
}

TEST_F(Melee, ASwingHitsAfterAMinuteOfWalking) {
    const auto bat = Draw(GunType::Bat);
    // Fifteen rounds of four legs of one second make the minute, with a turn at every corner.
    for (int round = 0; round < 15; ++round)
        for (const KeyCode key : {KeyCode::W, KeyCode::D, KeyCode::S, KeyCode::A}) Press(key, 1);
    // After the walk his place and facing are no longer those of the start, so the spot 1.1 m
    // ahead is taken in his own space, then made relative to Origin, as Dummy expects.
    const auto victim = Dummy(hero->Sceneling()->PointToWorld({0, 0, 1.1f}) - Origin, Tough);
    Swing();
    EXPECT_EQ(Lost(victim->Health()), bat->GetDamage(victim->Health()));
}

TEST_F(Melee, APressInASwingTurnsHimInFullView) {
    Draw(GunType::Sword);
    ResetHero();
    const auto camera = engine::Scenes::Find<ThirdPersonCamera>();
    camera->SetRotation({});
    StepSeconds(0.3f);
    Press(Attack, 0.01f);
    ASSERT_TRUE(StepUntil([&] { return hero->MeleeWeaponController()->IsInAttackState(); }, 0.5f));
    // The view turns by 150 degrees while the swing is running; the press that follows has to
    // bring him round after it.
    camera->SetRotation(engine::Quaternion::Euler(0, 150, 0));
    StepSeconds(0.1f);
    const auto hand = hero->Animator()->Bone(engine::HumanBone::LeftHand);
    Vector3 last = hand->Position();
    float furthest = 0; // metres in a frame
    Hold(Attack);
    // Keeps the longest way the left hand went from one call to the next. A hand 0.5 m from his
    // axis would jump about 0.97 m if he snapped round by 150 degrees at once, far over the 0.35
    // allowed.
    StepSeconds(0.3f, [&] {
        furthest = std::max(furthest, Distance(last, hand->Position()));
        last = hand->Position();
    });
    Hold(Attack, false);
    // Over 90 of the 150 degrees have to be done by now, so a turn that is smooth but too slow
    // fails too.
    EXPECT_GT(Angle(hero->Sceneling()->Forward(), Vector3::Forward), 90);
    EXPECT_LT(furthest, 0.35f);
}

TEST_F(Melee, NoSwingPassesSomebodyAtArmsLength) {
    // Three weapons, four places and three tries make 36 fights, each with a fresh victim, since a
    // miss may come only now and then.
    for (const GunType type : {GunType::DoubleKnives, GunType::Knife, GunType::Bat})
        for (const Vector3 place : {Vector3{0, 0, 0.55f}, {0.2f, 0, 0.7f}, {-0.2f, 0, 0.9f}, {0.3f, 0, 1.5f}})
            for (int swing = 0; swing < 3; ++swing) {
                SCOPED_TRACE(engine::Format("{0} at {1}", int(type), place.z));
                Draw(type);
                ResetHero();
                const auto victim = Dummy(place, Tough, 180, "Gangster.Rico");
                StepSeconds(0.3f);
                Press(Attack, 0.05f);
                StepSeconds(1.1f);
                EXPECT_GT(Lost(victim->Health()), 0);
                victim->Despawn();
            }
}

TEST_F(Melee, ASwingReachesWhoStandsAsFarAwayAsItsWeaponFindsHim) {
    // The second number is the distance in metres at which the weapon still has to bring him to
    // his victim.
    const std::pair<GunType, float> weapons[]{
        {GunType::Knife, 4},    {GunType::DoubleKnives, 4}, {GunType::LeperJab, 4}, {GunType::Sword, 3},
        {GunType::Chainsaw, 3}, {GunType::SledgeHammer, 3}, {GunType::Spear, 5},    {GunType::Bat, 2.5f}};
    for (const auto& [type, reach] : weapons) {
        Draw(type);
        for (const int rate : {10, 144})
            for (const float yaw : {0.0f, 130.0f}) {
                SCOPED_TRACE(engine::Format("{0} at {1} frames a second, {2} degrees", int(type), rate, yaw));
                const FrameRate frames(rate);
                ResetHero();
                // Stands 15 cm inside the reach, turned about the hero by yaw: 2.85 m away for the
                // sword, and at 130 degrees well behind his shoulder.
                const auto victim = Dummy(Quaternion::Euler(0, yaw, 0) * Vector3{0, 0, reach - 0.15f}, Tough);
                StepSeconds(0.3f);
                Press(Attack, 0.01f);
                float nearest = reach;
                StepSeconds(1.1f, [&] {
                    // Only a victim on his feet counts: a felled body may end up closer without
                    // the hero having run into it.
                    if (!victim->RagdollHelper()->Ragdolled())
                        nearest = std::min(nearest, Distance(victim->Position(), hero->Position()));
                });
                EXPECT_GT(nearest, 0.7f) << "he stops before him";
                // The leper jab costs no health at first, so a choke value counts as a hit as
                // well.
                EXPECT_TRUE(Lost(victim->Health()) > 0 || victim->PlayerAnimatorHandler()->Choke() != 0);
                victim->Despawn();
            }
    }
}

TEST_F(Melee, ChainsawCutsLimbsOffSomebodyWhoLies) {
    Draw(GunType::Chainsaw);
    const auto victim = Dummy({0, 0, 1.2f}, Tough);
    // A body part below half its scale has been cut off.
    const auto isMaimed = [&] {
        return std::ranges::any_of(victim->RagdollHelper()->BodyParts(),
                                   [](const auto& part) { return part.transform->LocalScale().x < 0.5f; });
    };
    Hold(Attack);
    EXPECT_TRUE(StepUntil(isMaimed, 4));
}

TEST_F(Melee, WhomTheChainsawHasCutStaysOnTheGround) {
    Draw(GunType::Chainsaw);
    for (int i = 0; i < 12; ++i) {
        SCOPED_TRACE(i);
        ResetHero();
        // Each pass takes another place and facing. For i = 7 that is 0 m aside, 1.4 m away and
        // 180 degrees; the three offsets and four distances pair up differently in all 12 passes.
        const auto victim =
            Dummy({0.3f * float(i % 3 - 1), 0, 1.1f + 0.1f * float(i % 4)}, 150, 120 + 30.0f * float(i % 5));
        StepSeconds(0.2f);
        Hold(Attack);
        EXPECT_TRUE(StepUntil([&] { return !victim->IsAlive(); }, 6));
        // The saw keeps running for a moment after his death, so the body is cut while it falls or
        // lies.
        StepSeconds(0.4f);
        Hold(Attack, false);
        StepSeconds(2);
        const auto hips = victim->RagdollHelper()->hipsBone;
        // The height after two seconds of rest is the measure; three seconds later the hips may be
        // at most 3 cm above it.
        const float lying = hips->Position().y;
        StepSeconds(3);
        EXPECT_LT(hips->Position().y, lying + 0.03f) << "the limbs must not lift the body";
        victim->Despawn();
    }
}

TEST_F(Melee, LeprosyDropsLimbsAndKills) {
    const FrameRate frames(30);
    Draw(GunType::LeperJab);
    const auto victim = Dummy();
    Swing();
    EXPECT_TRUE(StepUntil([&] { return !victim->IsAlive(); }, 14.5f));
    const auto limbs = victim->LimbController;
    using enum HumanBone;
    // A bone that can no longer be cut is taken as one already gone, and at least one of the five
    // has to be.
    EXPECT_TRUE(std::ranges::any_of(std::array{LeftLowerArm, RightLowerArm, LeftLowerLeg, RightLowerLeg, Head},
                                    [&](HumanBone bone) { return !limbs->IsPossibleCutBone(bone); }));
}

TEST_F(Melee, VaccineFitsEndWithTheirDamageButNotOnARecycledVictim) {
    using enum CrazyVaccine::ActionType;
    const FrameRate frames(10);
    // Places a new controller for each infection and activates it directly, without a jab, so that
    // the test can choose the fit.
    const auto infect = [&](const Ref<EnemyAgent>& victim, CrazyVaccine::ActionType fit) {
        Place("Assets/weapons/melee/VaccineFit.blueprint.json", {})
            ->FindComponent<CrazyVaccineController>()
            ->Activate(victim->Sceneling(), fit, hero->Sceneling());
    };
    // The number is the whole damage of a fit, so health is compared only once the choke value is
    // back at 0.
    for (const auto [fit, damage] : {std::pair{Dance, 10}, {Choke, 75}, {Bees, 75}, {Flee, 20}, {Vomit, 40}}) {
        const auto victim = Dummy({0, 0, 4});
        infect(victim, fit);
        EXPECT_TRUE(StepUntil([&] { return victim->PlayerAnimatorHandler()->Choke() == 0; }, 14.5f));
        EXPECT_EQ(Lost(victim->Health()), damage);
        victim->Despawn();
    }
    const auto victim = Dummy({0, 0, 4});
    infect(victim, Vomit);
    // Recycled with the fit under way. The old fit knows the same person, so in the seconds that
    // follow it must neither leave its effect on him nor cost him health.
    Recycle(victim, {0, 0, 4});
    EXPECT_FALSE(victim->Sceneling()->FindDeep("vomit"));
    StepSeconds(4);
    EXPECT_EQ(Lost(victim->Health()), 0);
}

TEST_F(Melee, SwitchingOrDyingInMidSwingLeavesNothingInTheHands) {
    for (const GunType type : {GunType::DoubleKatana, GunType::Tentacle}) {
        Draw(type);
        Press(Attack, 0.3f);
        // Comes 0.3 s into the swing, when a weapon with a second part for the other hand could
        // leave that part behind.
        hero->WeaponInventory()->SwitchToUnarmed(GunType::Unknown);
        StepSeconds(0.5f);
        EXPECT_FALSE(hero->Sceneling()->FindInChildren<WeaponBase>(true));
        EXPECT_FALSE(hero->Sceneling()->FindDeep("offHand"));
        EXPECT_TRUE(hero->PlayerAnimatorHandler()->GroundedState().Running());
    }
    Draw(GunType::Bat);
    const auto victim = Dummy();
    // He dies right after the tap, before the blow has landed; the victim must be unhurt a second
    // later.
    Press(Attack, 0.05f);
    hero->Health()->Kill({}, DamageTypes::None, 0);
    StepSeconds(1);
    EXPECT_EQ(Lost(victim->Health()), 0);
}

}
