/*
 * Maims, inflates, topples and infects people, and checks what becomes of their bodies. Most tests
 * call the victim's own controllers instead of having the hero swing a weapon, then step the
 * simulation and read bone scales, life and animator state. The people come from a pool, so
 * whatever was done to a body has to be undone when it despawns.
 */
#include "Arena.h"
#include "engine/physics/Collider.h"
#include "engine/render/SkinnedRenderer.h"
#include "foundation/records/GunType.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/HitZone.h"
#include "world/combat/melee/LimbController.h"
#include "world/combat/melee/MeleeWeaponController.h"

namespace {

class Limbs : public Arena {
protected:
    // A cut limb stays in the skeleton, shrunk: its scale is near 1 when whole and near 0 when
    // gone, and 0.5 tells them apart.
    static bool IsOn(const Ref<EnemyAgent>& person, HumanBone bone) {
        return person->Animator()->Bone(bone)->LocalScale().x > 0.5f;
    }
    void Cut(const Ref<EnemyAgent>& person, HumanBone bone) {
        person->LimbController->CutBonePart(bone, hero->Sceneling(), DamageTypes::Punch, true, true);
    }
};

TEST_F(Limbs, CutsMaimOrKillAndThePoolGivesBackAWholePerson) {
    using enum HumanBone;
    // The bone asked for is not always the one that goes: an upper arm comes off at the lower arm,
    // the neck takes the head along. LastBone stands for no cut at all, as with the hand.
    const struct {
        HumanBone asked, cut;
        bool kills, crawls;
    } cases[] = {
        {RightUpperArm, RightLowerArm, false, false},
        {LeftLowerLeg, LeftLowerLeg, false, true},
        {Neck, Head, true, false},
        {LeftHand, LastBone, false, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(int(each.asked));
        const auto victim = Dummy({0, 0, 3});
        Cut(victim, each.asked);
        StepSeconds(0.7f);
        Portrait("limb_" + std::to_string(int(each.asked)), {2.5f, 1.5f, 2.5f}, victim);
        // Of the five bones just the cut one may be missing; where cut is LastBone, none equals it
        // and all must be there.
        for (const HumanBone bone : {LeftLowerArm, RightLowerArm, LeftLowerLeg, RightLowerLeg, Head})
            EXPECT_EQ(IsOn(victim, bone), bone != each.cut);
        EXPECT_EQ(victim->IsAlive(), !each.kills);
        EXPECT_EQ(victim->PlayerAnimatorHandler()->Crawl(), each.crawls);
        // Of these cases only the lost right lower arm leaves him unable to shoot.
        EXPECT_EQ(victim->LimbController->CanShot(), each.cut != RightLowerArm);

        // Those who survived the cut are killed too, so that each case ends as a ragdoll that has
        // to come to rest near its place.
        victim->Health()->Kill({}, DamageTypes::None, 0);
        StepSeconds(3);
        const auto hips = victim->RagdollHelper()->hipsBone;
        EXPECT_LT(Distance(hips->Position(), Origin + Vector3{0, 0, 3}), 2.5f)
            << "a stump must not throw the ragdoll about";
        EXPECT_LT(hips->FindComponent<engine::Body>()->Velocity().Length(), 0.3f);
        victim->Despawn();
        // Read after the despawn: the next user of this body must find the limb back.
        EXPECT_TRUE(each.cut == LastBone || IsOn(victim, each.cut));
    }
}

TEST_F(Limbs, InflatedVictimBurstsAndDespawnsTwentySecondsLater) {
    const FrameRate frames(10);
    const auto victim = Dummy({0, 0, 3});
    const auto body = victim->Sceneling()->FindChild("Body");
    // Three puffs of 0.3, 0.9 together, must leave him whole; the fourth, making 1.2, bursts him.
    for (const bool bursts : {false, false, false, true})
        EXPECT_EQ(victim->LimbController->InflateToDead(0.3f, hero->Sceneling()), bursts);
    EXPECT_FALSE(victim->IsAlive());
    // The burst hides the body, and the despawn has to show it again and bring the chest back to
    // its normal scale.
    EXPECT_FALSE(body->IsActiveSelf());
    EXPECT_TRUE(StepUntil([&] { return !victim->IsSpawned(); }, 20.5f));
    EXPECT_TRUE(body->IsActiveSelf());
    EXPECT_EQ(victim->Animator()->Bone(HumanBone::Chest)->LocalScale(), Vector3::One);
}

TEST_F(Limbs, SomebodyWhoLiesIsHitThroughHisBodyParts) {
    const auto victim = Dummy({0, 0, 3});
    victim->RagdollHelper()->SetRagdolled(true);
    StepSeconds(1.2f);
    const Vector3 hips = victim->RagdollHelper()->hipsBone->Position();
    // From 2 m above the hips the ray of 3 m reaches 1 m below them. Triggers are left out, so it
    // has to meet a solid collider.
    const auto hit = engine::Physics::CastRay(hips + Vector3::Up * 2, Vector3::Down, 3, {.hitsTriggers = false});
    const auto zone = hit.collider->FindComponent<BodyPartHitZone>();
    ASSERT_TRUE(zone);
    EXPECT_NE(zone->Bone, HumanBone::LastBone);
    zone->Hit(HitData::GetHitData({},
                                  SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(GunType::Pistol),
                                  hero->Sceneling(), true, hit, Vector3::Down));
    EXPECT_GT(Lost(victim->Health()), 0);
}

TEST_F(Limbs, KnockedOutVictimFallsAndGetsUp) {
    const auto victim = Dummy({0, 0, 3});
    hero->MeleeWeaponController()->TryDoKOFall(victim->PlayerAnimatorHandler());
    StepSeconds(1.2f);
    // The head less than half a metre above the ground shows that he really lies, before the wait
    // for him to get up.
    EXPECT_LT(victim->Animator()->Bone(HumanBone::Head)->Position().y - Origin.y, 0.5f);
    EXPECT_TRUE(StepUntil([&] { return victim->PlayerAnimatorHandler()->GroundedState().Running(); }));
    EXPECT_FALSE(victim->PlayerAnimatorHandler()->KOPhase());
}

TEST_F(Limbs, EveryChokeValueHasItsReaction) {
    const FrameRate frames(30);
    // Lasts keeps its value until it is reset, Ends returns to 0 by itself, and Kills does so with
    // the victim dead.
    enum Ending { Lasts, Ends, Kills };
    const struct {
        int choke;
        const char* state;
        Ending ending;
    } cases[] = {
        {101, "DeadlyChoke", Kills},    {107, "HarmlessChoke", Ends}, {201, "HeadInflation", Lasts},
        {301, "Srv_Bees_Death", Lasts}, {401, "Disease", Lasts},      {552, "Dance", Kills},
        {601, "RemoteHit", Ends},       {703, "Leper", Ends},         {801, "VaccineFit", Lasts},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.state);
        const auto victim = Dummy({0, 0, 3});
        const auto animator = victim->PlayerAnimatorHandler();
        animator->SetChoke(each.choke);
        StepSeconds(0.5f);
        EXPECT_TRUE(victim->Animator()->CurrentState().Is(each.state));
        // For a lasting reaction the wait of 3 s has to run out in vain; the others get 10 s to
        // finish.
        EXPECT_EQ(StepUntil([&] { return animator->Choke() == 0; }, each.ending == Lasts ? 3 : 10),
                  each.ending != Lasts);
        EXPECT_EQ(victim->IsAlive(), each.ending != Kills);
        // Stops the lasting ones by hand; a survivor must then be back on his feet within a
        // second.
        animator->SetChoke(0);
        if (victim->IsAlive()) EXPECT_TRUE(StepUntil([&] { return animator->GroundedState().Running(); }, 1));
        victim->Despawn();
    }
}

}
