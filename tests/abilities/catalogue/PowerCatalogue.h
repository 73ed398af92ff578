// The test that every power goes through. One source in each sub-folder includes it and instantiates it for a family.
#pragma once
#include "abilities/catalogue/PowerCase.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/crime/CrimeManager.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlayerRespawner.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/Projectile.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/projectiles/explosions/Explosion.h"
#include "world/vehicles/VehicleComponents.h"

namespace {

using namespace engine;
using namespace support;

/// What a power may change on a body and has to give back.
std::string DescribeBody(const Ref<Sceneling>& root) {
    // Plain text makes two states comparable with == and lets a failed EXPECT_EQ show which line
    // differs.
    std::ostringstream text;
    text << "scale " << root->LocalScale().x << (App::BodyHold::IsHeld(root) ? " held" : "");
    List<Ref<Body>> bodies;
    root->FindAllInChildren(bodies, true);
    // Counts only the root's own body and the tagged ragdoll parts, so other bodies hanging below
    // it do not disturb the comparison. Drag is added just for agents.
    for (const auto& body : bodies)
        if (body->Sceneling() == root || body->Sceneling()->Tag() == Name("RagdollPart"))
            text << '\n'
                 << body->Sceneling()->Name() << ": gravity " << body->UsesGravity() << " frozen "
                 << int(body->Frozen())
                 << (root->FindComponent<App::Agent>() ? " drag " + std::to_string(body->Drag()) : "");
    // Material names reveal a skin that was swapped and not put back; an empty slot still gets its
    // line, so the order stays comparable.
    if (const auto skin = root->FindInChildren<SkinnedRenderer>(true))
        for (const auto& material : skin->Materials()) text << '\n' << (material ? material->Name() : "");
    return text.str();
}

/// What has been taken out of a pool and is in the world.
std::vector<std::string> PooledObjectsInUse() {
    std::vector<std::string> paths;
    // The list argument serves both to choose the type and as the buffer to fill. An object found
    // under two types is listed twice, which does no harm as long as the baseline is counted the
    // same way.
    const auto note = [&]<class T>(List<Ref<T>> found) {
        Scenes::FindAll(found);
        for (const auto& each : found)
            if (!each->template FindComponent<App::VehicleComponents>()) paths.push_back(each->Sceneling()->Path());
    };
    note(List<Ref<App::GameplayEffect>>());
    note(List<Ref<App::Poolable>>());
    note(List<Ref<App::Projectile>>());
    note(List<Ref<App::Explosion>>());
    return paths;
}

// Runs one row through SetScene, Begin, End and ExpectEverythingGivenBack, in that order. SetScene
// records the fresh victim's state, and the last step compares against it; person, car and power
// are shared with the stage and replaced along the way.
class PowerCatalogue : public PowerStage, public testing::WithParamInterface<PowerCase> {
protected:
    /// A fresh victim and car, a rested hero, and the crosshair where the row wants it.
    void SetScene() {
        const PowerCase& row = GetParam();
        if (person && person->IsSpawned()) person->Despawn();
        DespawnCar();
        hero->Sceneling()->SetPose(Origin, {});
        hero->Health()->HealToMaximum();
        // There is no power before the first slotting; later scenes must wait out the cooldown of
        // the previous use.
        if (power) EXPECT_TRUE(StepUntil([&] { return !power->IsCooldown(); }, 100));
        person = SpawnVictim(row.personAt);
        car = SpawnCar(row.carAt);
        // Recorded before prepare and the power can touch the victim; any later and a change would
        // pass for his normal state.
        m_Whole = DescribeBody(person->Sceneling());
        m_Parent = person->Sceneling()->Parent();
        if (row.prepare) row.prepare(*this);
        // A failed ASSERT only returns from SetScene, so callers that need a complete scene wrap
        // it in ASSERT_NO_FATAL_FAILURE.
        ASSERT_TRUE(Slot(row.id));
        // For the ground the crosshair goes 0.8 nearer to the hero than the victim's feet: with
        // him at z 9 it is on 8.2. Aim::Nothing leaves it alone.
        if (row.aim == PowerCase::Aim::Person)
            LookAt(person->Position() + Vector3::Up * 1.1f);
        else if (row.aim == PowerCase::Aim::Ground)
            LookAt(person->Position() + Vector3::Back * 0.8f);
        else if (row.aim == PowerCase::Aim::Car && car)
            LookAt(car->Position() + Vector3::Up * 0.7f);
        StepFrames(3);
        // Comes last, so that neither preparation nor the frames above eat into the energy the
        // test measures from.
        FillEnergy();
    }

    void Begin() {
        if (GetParam().trigger) return GetParam().trigger(*this);
        Hold(PowerKey);
        StepFrames();
        // Powers worked by a held button keep the key down until End; the others get it released
        // after the step.
        if (!power->Settings()->IsButtonPress()) Hold(PowerKey, false);
    }

    /// Lets go of every key, switches off what waits for that, and gives the victims time to land.
    void End() {
        Input::ReleaseAll();
        const bool needsPress = power && power->Settings()->IsManualDeactivation();
        // The wait is bounded, 20 seconds with the default limit, so a power that never stops
        // fails below instead of hanging the test.
        for (float waited = 0; power && power->IsRunning() && waited < GetParam().limit + 10; waited += 0.5f) {
            if (needsPress) Press(PowerKey);
            StepSeconds(0.5f, [&] { ExpectSane(); });
        }
        EXPECT_FALSE(power && power->IsRunning());
        EXPECT_TRUE(StepUntil(
            [&] {
                ExpectSane();
                return !App::BodyHold::IsHeld(person->Sceneling()) && !App::BodyHold::IsHeld(car);
            },
            20));
    }

    // Goes quiet after the first failure, because it runs every frame over every body part and
    // would otherwise flood the report. A despawned victim is skipped.
    void ExpectSane() {
        if (HasNonfatalFailure() || !person->IsSpawned()) return;
        for (const auto& part : person->RagdollHelper()->BodyParts()) {
            EXPECT_TRUE(part.transform->Position().IsFinite());
            EXPECT_LT(part.rigidbody->Velocity().Length(), 150) << part.transform->Name();
        }
    }

    void ExpectEverythingGivenBack() {
        // A kinematic hero is acceptable only while he is a ragdoll; otherwise a power has left
        // him frozen.
        EXPECT_FALSE(hero->Rigidbody()->IsKinematic() && !hero->RagdollHelper()->Ragdolled());
        EXPECT_EQ(hero->PlayerAnimatorHandler()->MagicShield(), 0);
        const auto isGone = [&] { return !person->IsSpawned() || IsPersonDead(); };
        EXPECT_TRUE(StepUntil([&] { return isGone() || !person->RagdollHelper()->Ragdolled(); }, 20))
            << "he never gets up";
        (void)StepUntil([&] { return isGone() || DescribeBody(person->Sceneling()) == m_Whole; }, 15); // flames, frost
        // A victim who is dead or gone has no normal state to return to, so the comparisons below
        // apply to survivors only.
        if (isGone()) return;
        EXPECT_EQ(person->Sceneling()->Parent(), m_Parent);
        EXPECT_TRUE(person->CapsuleCollider()->IsEnabled());
        EXPECT_TRUE(person->Animator()->IsEnabled());
        // Repeats what the wait above looked for and dropped, so that a failure prints both
        // descriptions.
        EXPECT_EQ(DescribeBody(person->Sceneling()), m_Whole);
    }

    std::string m_Whole;
    Ref<Sceneling> m_Parent;
};

TEST_P(PowerCatalogue, WorksAndSurvivesInterruptions) {
    const PowerCase& row = GetParam();
    const FrameRate rate(30);
    // The baseline for the pool check at the end, taken before any scene has been set.
    const size_t inUse = PooledObjectsInUse().size();

    ASSERT_NO_FATAL_FAILURE(SetScene());
    const float before = Energy();
    Begin();
    if (!row.trigger) {
        ASSERT_TRUE(power->IsRunning());
        const auto& settings = power->Settings();
        const float cost = power->GetEnergyConsumation();
        // A button-press power pays nothing up front, the others their full cost; those that
        // consume while active add one frame's share. A cost of 20 without that share gives 20,
        // and 19.7 to 20.3 passes.
        const float due = (settings->IsButtonPress() ? 0 : cost) +
                          (settings->ConsumeEnergyWhenActive() ? cost * float(s_FrameTime) : 0);
        EXPECT_NEAR(before - Energy(), due, 0.3f);
    }
    bool hasWorked = false;
    // Remembers success, so an effect seen in a single frame before the picture still counts. Once
    // it has worked the question is not put again, which matters for questions that deal damage.
    const auto watch = [&] {
        ExpectSane();
        return hasWorked = hasWorked || row.effect(*this);
    };
    StepSeconds(row.pictureAt, watch);
    Pictures(std::string("power-") + row.id, row.personAt.z);
    if (row.follow) row.follow(*this);
    EXPECT_TRUE(StepUntil(watch, row.limit)) << "no effect";
    End();
    ExpectEverythingGivenBack();

    {
        SCOPED_TRACE("the victim despawns, and his body serves somebody else");
        ASSERT_NO_FATAL_FAILURE(SetScene());
        Begin();
        StepSeconds(row.pictureAt);
        const auto body = person;
        if (person->IsSpawned()) person->Despawn();
        DespawnCar();
        EXPECT_FALSE(App::BodyHold::IsHeld(body->Sceneling()));
        Input::ReleaseAll();
        // Spawns up to eight people, at x -40, -38 and so on to -26, until the pool hands out the
        // same body again. From here person is the newcomer, and End checks him.
        for (int tries = 0; tries < 8 && !body->IsSpawned(); ++tries)
            person = SpawnVictim({-40 + 2.0f * float(tries), 0, -45});
        End();
        StepSeconds(4);
        // Says something only if the body really was reused: the old power must not hurt its new
        // owner.
        if (person == body && person->IsSpawned()) EXPECT_FALSE(IsPersonHurt());
        ExpectEverythingGivenBack();
        director->GetManager<App::HumanSpawner>()->DespawnAll();
    }
    {
        SCOPED_TRACE("the hero dies");
        director->GetManager<App::PlayerRespawner>()->Deinitialize(); // its screens would stop the clock
        ASSERT_NO_FATAL_FAILURE(SetScene());
        Begin();
        StepSeconds(row.pictureAt / 2);
        hero->Health()->Kill({}, App::DamageTypes::None, 0);
        Input::ReleaseAll();
        StepSeconds(0.5f);
        // He must be alive again before the final checks, which look at his body and animator.
        hero->Respawn(Origin, {});
        End();
        ExpectEverythingGivenBack();
    }
    {
        SCOPED_TRACE("the hero gets into a vehicle");
        ASSERT_NO_FATAL_FAILURE(SetScene());
        Begin();
        StepSeconds(row.pictureAt / 2);
        const Vehicle ride = SpawnVehicle("Vehicle.Hatchback", {-60, 0, -60});
        Seat(hero, ride);
        // The power has to end while the hero is still seated; only then is the vehicle taken
        // away.
        End();
        ride->Despawn();
        StepSeconds(0.5f);
        ExpectEverythingGivenBack();
    }
    {
        SCOPED_TRACE("the pools get back what they lent");
        const FrameRate fast(10);
        director->GetManager<App::HumanSpawner>()->DespawnAll();
        DespawnCar();
        director->GetManager<App::CrimeManager>()->SetCrime(0); // or the army keeps firing
        // Compares numbers, not identities; the paths are printed to show what is still out.
        EXPECT_TRUE(StepUntil([&] { return PooledObjectsInUse().size() <= inUse; }, 40))
            << testing::PrintToString(PooledObjectsInUse());
    }
    // The scene ends in the middle of a cast: the fixture fails on any error.
    SetScene();
    // No End follows, so the teardown meets a power in mid-use, with input possibly still held.
    Begin();
    StepSeconds(row.pictureAt);
}

// GoogleTest allows only letters, digits and underscores here, so the dot goes first and then the
// seven letters of the prefix: "Ability.LaserBeam" becomes "LaserBeam". Names must stay unique
// within a family.
std::string PowerName(const testing::TestParamInfo<PowerCase>& info) {
    std::string name = info.param.id;
    std::erase(name, '.');
    return name.starts_with("Ability") ? name.substr(7) : name;
}

}
