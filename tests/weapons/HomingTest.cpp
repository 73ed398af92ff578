/*
 * Fires salvos while the hero looks 2 above a target and expects the target to be hit all the
 * same. FireSalvoBeside draws, loads, aims and pulls the trigger once, and ExpectSalvoFinds adds
 * the wait for damage. The train test waits on its own terms, since a hit on any wagon will do.
 */
#include "Armoury.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "world/vehicles/trains/SplinoTrainManager.h"

namespace {

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

class QuadLauncher : public Armoury {
protected:
    using Armoury::Armoury;

    /// One salvo, aimed beside the target.
    void ExpectSalvoFinds(const Ref<Health>& target, const char* picture) {
        FireSalvoBeside(target, picture);
        // A target that the salvo has destroyed counts as found, and testing for that first keeps
        // the health from being read through an empty reference.
        EXPECT_TRUE(StepUntil([&] { return !target || target->GetCurrentHealth() < 1; }, 6)) << picture;
    }
    void FireSalvoBeside(const Ref<Health>& target, const char* picture) {
        const auto launcher = Draw("M202");
        launcher->SetAmmoReserve(8);
        // With nothing loaded, the single press below would launch nothing.
        ASSERT_TRUE(StepUntil([&] { return launcher->GetAmmo() > 0; }, 4));
        LookAt(target->Position() + Vector3::Up * 2);
        StepSeconds(0.5f);
        Screenshot(picture);
        Press(Trigger);
    }
};

TEST_F(QuadLauncher, FindsAnimalsAndHelicopters) {
    const auto spawner = director->GetManager<FarmingAnimalsSpawner>();
    const Vector3 place = Origin + Vector3{0, 0, 25};
    Ref<Animal> cow;
    // The cow arrives through the callback, so the reference stays empty until then and the test
    // has to step on before using it.
    spawner->StartRunlet(spawner->SpawnAnimal("Animal.Cow", 0, place, {},
                                              [&](const auto& animal) { (cow = animal)->Spawn(place, {}, true); }));
    ASSERT_TRUE(StepUntil([&] { return bool(cow); }, 10));
    ExpectSalvoFinds(cow->Health(), "homing_cow");

    director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false); // no police on the ground
    // Goes 30 percent past the threshold: one of 100 would give 130.
    director->GetManager<CrimeManager>()->SetCrime(1.3f * director->GetManager<CrimeManager>()->Threshold(2));
    ASSERT_TRUE(StepUntil([] { return bool(engine::Scenes::Find<HelicopterAI>()); }, 3));
    const auto hunter = engine::Scenes::Find<HelicopterAI>();
    hunter->FindComponent<HelicopterAIConfig>()->rocketsPerMinute = 0; // a hit shoves the hero aside while he aims
    ASSERT_TRUE(StepUntil([&] { return Distance(hunter->Position(), hero->Position()) < 60; }, 45));
    ExpectSalvoFinds(hunter->Health(), "homing_helicopter");
}

class QuadLauncherInTheCity : public QuadLauncher {
protected:
    // Only the scene settings differ from the base fixture, passed on through the constructor it
    // inherits from Armoury.
    QuadLauncherInTheCity() : QuadLauncher("SceneSettings.City") {}
};

TEST_F(QuadLauncherInTheCity, FindsTheDoorsOfATrain) {
    hero->SetPosition({502, 27.3f, 600}); // a platform
    StepSeconds(2);
    const auto& wagons = director->GetManager<SplinoTrainManager>()->Cars();
    FireSalvoBeside(wagons[1]->Health, "homing_train");
    const auto isHit = [](const auto& wagon) { return wagon->Health->GetCurrentHealth() < 1; };
    EXPECT_TRUE(StepUntil([&] { return std::ranges::any_of(wagons, isHit); }, 6));
}

}
