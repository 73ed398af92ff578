/*
 * Checks damage over time from two sources: a lightning trigger carried by a weapon, and a laser
 * that runs on energy. Both tests step the simulated world themselves and read health, energy and
 * running state between steps, so the order of the waits matters.
 */
#include "engine/physics/Collider.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "weapons/Armoury.h"
#include "world/abilities/LaserEyesController.h"
#include "world/abilities/effects/Beams.h"
#include "world/characters/EnergyScript.h"

namespace {

using namespace engine;
using namespace support;

class RaysTest : public Armoury {};

// The handler heals the victim after every hit so that he lasts the whole second, and it counts
// only hits credited to the hero. Anything from 7 to 11 hits passes.
TEST_F(RaysTest, AnArcDealsItsWeaponsDamageTenTimesASecond) {
    const auto victim = Dummy({0, 0, 4});
    Draw("Pistol");
    int hits = 0;
    victim->Health()->OnDamage().Add(victim.Get(), [&](float, App::DamageTypes, const Ref<Sceneling>& by, float) {
        hits += by == hero->Sceneling();
        victim->Health()->HealToMaximum();
    });
    const auto arc = Sceneling::Create("arc", Weapons()->CurrentWeapon()->Sceneling());
    const auto reach = arc->AddComponent<BoxCollider>();
    reach->SetTrigger(true);
    reach->SetSize({0.3f, 0.3f, 0.3f});
    arc->AddComponent<Body>()->SetKinematic(true);
    arc->AddComponent<App::Lightning>();
    StepSeconds(1, [&] { arc->SetPosition(Hips(victim)); });
    EXPECT_NEAR(hits, 9, 2);
    EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1);
}

TEST_F(RaysTest, LaserEyesBurnUntilTheEnergyIsGoneAndRestBeforeTheyFireAgain) {
    const auto settings = App::SettingsManager::HeroSettings()->Find("Hero.LaserEyes");
    const auto twin = Blueprint::InstantiateAsync(settings->Blueprint().address, director).Now();
    const auto eyes = twin->FindComponent<App::LaserEyesController>();
    const auto burner = twin->FindComponent<App::PlayerAgent>();
    burner->Initialize(director, settings, {});
    burner->Spawn(Origin + Vector3{2, 0, 0}, {}, true);
    const auto victim = Dummy({0, 0, 8});
    LookAt(Hips(victim));

    Hold(Trigger);
    EXPECT_TRUE(StepUntil([&] { return victim->Health()->GetCurrentHealth() < 0.5f; }, 3));
    Screenshot("laser-eyes");
    ASSERT_TRUE(StepUntil([&] { return !eyes->Running(); }, 60));
    EXPECT_LT(burner->EnergyManager()->GetCurrentEnergy(), 0.06f);
    ASSERT_TRUE(StepUntil([&] { return eyes->Running(); }, 60));
    EXPECT_NEAR(burner->EnergyManager()->GetCurrentEnergy(), 0.2f, 0.02f);
}

}
