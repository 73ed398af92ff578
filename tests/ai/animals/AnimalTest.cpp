/*
 * Sets animals down around the hero and checks how they graze, flee, bite, fall, choke, die and
 * come back. Spawn asks the game's own spawner for an animal and waits for it, and Shoot hurts one
 * with a pistol. The tests then step simulated time and compare positions, health and bites.
 * Several provoke an animal with one point of damage in the hero's name, which is enough to make a
 * hunter come for him.
 */
#include "world/ai/machines/animals/Animal.h"
#include "activities/farming/AnimalSaveEntity.h"
#include "engine/assets/Assets.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Blueprint.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "weapons/Armoury.h"
#include "world/ai/machines/animals/AnimalAIController.h"
#include "world/ai/machines/animals/AnimalRagdollHelper.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/mounts/ThrowAwayAttack.h"
#include "world/weapons/special/BeeGun.h"

namespace {

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

class Animals : public Armoury {
protected:
    Ref<Animal> Spawn(const std::string& breed, Vector3 offset, float yaw = 90) {
        const auto spawner = director->GetManager<FarmingAnimalsSpawner>();
        const auto rotation = engine::Quaternion::Euler(0, yaw, 0);
        Ref<Animal> made;
        // The spawner works as a runlet over several frames and hands the animal over in the
        // callback, hence the wait that follows. If it does not come in time, the failure is noted
        // and an empty reference returned.
        spawner->StartRunlet(spawner->SpawnAnimal(breed, 0, Origin + offset, rotation, [&](const auto& animal) {
            (made = animal)->Spawn(Origin + offset, rotation, true);
        }));
        EXPECT_TRUE(StepUntil([&] { return bool(made); }, 60));
        return made;
    }

    void Shoot(const Ref<Animal>& animal) {
        Draw("Pistol");
        // Passed on as a function, so that the aim can follow an animal that moves between shots.
        const auto flank = [&] { return animal->RagdollHelper->pelvis->Position(); };
        LookAt(flank());
        // Health is a fraction here, 1 being unhurt, so the first hit ends the firing.
        ASSERT_TRUE(FireUntil([&] { return animal->Health()->GetCurrentHealth() < 1; }, 3, flank));
    }
};

TEST_F(Animals, EveryBreedGrazesAndWandersNearItsHome) {
    std::vector<std::pair<Ref<Animal>, Vector3>> herd;
    for (const auto& breed : SettingsManager::FarmingAnimalsSettings()->Items()) {
        // The size of the herd is the index of the newcomer, which puts the breeds in a row at x =
        // -9, -6.4, -3.8 and so on.
        const auto animal = Spawn(breed.ID(), {float(herd.size()) * 2.6f - 9, 0, 9}, 140);
        herd.emplace_back(animal, animal->Position());
    }
    StepSeconds(3.5f);
    Photo("animals", {0, 2.5f, -1}, {0, 0.6f, 9});
    StepSeconds(18);
    int wanderers = 0;
    for (const auto& [animal, home] : herd) {
        // Adds 1 for each animal that has left its place by more than 0.3 m. Not all have to,
        // since some may be grazing at that moment.
        wanderers += Distance(animal->Position(), home) > 0.3f;
        EXPECT_LT(Distance(animal->Position(), home), 9) << animal->DisplayName();
    }
    EXPECT_GE(wanderers, 6);
}

TEST_F(Animals, ASittingGullFoldsItsWingsBackwards) {
    const auto gull = engine::Assets::Load<engine::Blueprint>("Assets/quests/props/Gull.blueprint.json")->Instantiate();
    StepSeconds(0.5f);
    for (const char* name : {"Left", "Right"}) {
        const auto wing = gull->FindChild(name);
        const Vector3 middle = wing->FindInChildren<engine::Renderer>()->WorldBounds().Center();
        // The vector runs from the wing's pivot to its middle. A negative product with the forward
        // direction means that the wing lies behind its pivot.
        EXPECT_LT(Dot(middle - wing->Position(), gull->Forward()), -0.1f) << name;
    }
}

TEST_F(Animals, ShotScaresTheWholeFlockAway) {
    const auto hit = Spawn("Animal.Sheep", {0, 0, 8}), neighbour = Spawn("Animal.Deer", {4, 0, 9});
    Shoot(hit);
    StepSeconds(1.5f);
    Screenshot("animals-flee");
    StepSeconds(2.5f);
    // They began 8 m and almost 10 m away, so both must have run, the deer without being hit.
    for (const auto& animal : {hit, neighbour}) EXPECT_GT(Distance(animal->Position(), hero->Position()), 17);
    EXPECT_TRUE(StepUntil([&] { return !neighbour->IsScared(); }, 4));
    // Being frightened by a neighbour's wound must not mark it as attacked itself.
    EXPECT_FALSE(neighbour->WasAttacked);
}

TEST_F(Animals, PackTurnsOnWhoeverHurtsOneOfIt) {
    const auto hit = Spawn("Animal.Wolf", {0, 0, 10});
    Spawn("Animal.Wolf", {5, 0, 12});
    Shoot(hit);
    std::set<uint64_t> biters;
    hero->Health()->OnDamage().Add([&](float, DamageTypes type, const Ref<engine::Sceneling>& attacker, float) {
        // A set of ids counts each wolf once, so two bites of the same one do not pass for the
        // pack.
        if (type == DamageTypes::Bite) biters.insert(attacker->Id());
    });
    EXPECT_TRUE(StepUntil([&] { return biters.size() == 2; }, 6));
    Photo("animals-bite", {4, 2, -2}, {0, 0.6f, 0.5f});
}

TEST_F(Animals, KnockedDownAnimalGetsUpAndADeadOneGoesAfterItsDelay) {
    const auto cow = Spawn("Animal.Cow", {0, 0, 6});
    cow->RagdollHelper->ApplyForce({0, 60, 120}, 1);
    StepSeconds(1.5f);
    Photo("animals-ragdoll", {3, 2, 2}, {0, 0.5f, 7});
    ASSERT_TRUE(StepUntil([&] { return !cow->RagdollHelper->Ragdolled(); }, 8));
    StepSeconds(0.5f);
    EXPECT_TRUE(cow->IsGrounded());
    // Measured on its feet, as the mark that the dead body has to sink below later.
    const float standing = cow->RagdollHelper->pelvis->Position().y;
    EXPECT_GT(standing, Origin.y + 0.7f);

    FrameRate fast(10);
    cow->KillAnimal();
    StepSeconds(4);
    EXPECT_LT(cow->RagdollHelper->pelvis->Position().y, standing - 0.15f) << "dead on its feet";
    Photo("animals-dead", {3, 2, 2}, {0, 0.5f, 7});
    // This starts the delayed removal, and the revival comes 15 seconds into it. Ten seconds more
    // make 25, past the 21 allowed for a removal at the end, so a timer still running would have
    // struck by then.
    cow->Despawn(false);
    StepSeconds(15);
    cow->Respawn();
    StepSeconds(10);
    ASSERT_TRUE(cow) << "the revived animal was removed by its old timer";
    EXPECT_TRUE(cow->IsAlive());
    cow->Despawn(false);
    // The reference turns empty once the animal is destroyed.
    EXPECT_TRUE(StepUntil([&] { return !cow; }, 21));
    EXPECT_TRUE(director->GetManager<FarmingAnimalsSpawner>()->SpawnedAnimals().IsEmpty());
}

TEST_F(Animals, OneThatADinosaurThrewWalksOnWhenItGetsUp) {
    const auto cow = Spawn("Animal.Cow", {0, 0, 6});
    const auto dinosaur = SpawnVehicle("Vehicle.TRex", {0, 0.1f, 2});
    dinosaur->FindInChildren<ThrowAwayAttack>()->Attack();
    ASSERT_TRUE(cow->RagdollHelper->Ragdolled());
    ASSERT_TRUE(StepUntil([&] { return !cow->RagdollHelper->Ragdolled(); }, 12));
    const Vector3 place = cow->Position();
    // The goal is 10 m off, and 2 m of progress are enough to show that it steers itself again.
    cow->GoFeed(place + Vector3{10, 0, 0});
    EXPECT_TRUE(StepUntil([&] { return Distance(cow->Position(), place) > 2; }, 6));
}

TEST_F(Animals, AParalysedOneStandsStillAndThenGoesOn) {
    const auto wolf = Spawn("Animal.Wolf", {0, 0, 8}, 180);
    int biteCount = 0;
    hero->Health()->OnDamage().Add(
        [&](float, DamageTypes type, const Ref<engine::Sceneling>&, float) { biteCount += type == DamageTypes::Bite; });
    wolf->Health()->ApplyDamage(1, DamageTypes::Punch, hero->Sceneling(), {}, 0);
    // The first round stops the wolf on its way to the hero, the second while it is biting.
    for (const bool bites : {false, true}) {
        SCOPED_TRACE(bites);
        ASSERT_TRUE(
            StepUntil([&] { return bites ? biteCount > 0 : Distance(wolf->Position(), hero->Position()) < 4; }, 6));
        wolf->FindComponent<IParalyzable>()->Paralyze(3);
        // Bites from before the paralysis must not count against it.
        biteCount = 0;
        const Vector3 place = wolf->Position();
        // Ends just short of the three seconds, so the wolf has to be still for nearly the whole
        // time.
        StepSeconds(2.9f);
        EXPECT_LT(Distance(wolf->Position(), place), 0.01f);
        EXPECT_EQ(biteCount, 0);
    }
    // The count was 0 a moment ago, so this needs a new bite and proves that it has recovered.
    EXPECT_TRUE(StepUntil([&] { return biteCount > 0; }, 5));
}

TEST_F(Animals, OneThatChokedWalksOnAndItsBeesLeave) {
    const auto cow = Spawn("Animal.Cow", {0, 0, 8});
    cow->PlayerAnimatorHandler->SetChoke(101);
    // Still choking after three seconds and free within three more: the fit has to last between
    // three and six.
    StepSeconds(3);
    EXPECT_TRUE(cow->IsChoking());
    ASSERT_TRUE(StepUntil([&] { return !cow->IsChoking(); }, 3));
    const Vector3 place = cow->Position();
    cow->GoFeed(place + Vector3{10, 0, 0});
    EXPECT_TRUE(StepUntil([&] { return Distance(cow->Position(), place) > 2; }, 6));

    Draw("BeeGun");
    const auto flank = [&] { return cow->RagdollHelper->pelvis->Position(); };
    LookAt(flank());
    ASSERT_TRUE(FireUntil([&] { return cow->IsChoking(); }, 5, flank));
    StepSeconds(6.5f);
    EXPECT_TRUE(cow->FindInChildren<Bees>());
    StepSeconds(1);
    // The bees were still there a second earlier. Now both they and the choking must be gone.
    EXPECT_FALSE(cow->FindInChildren<Bees>() || cow->IsChoking());
}

TEST_F(Animals, AnotherHerdComesWhenAllAreDeadAndTheHeroHasBeenAway) {
    // A reference to the spawner's own list, so the counts below follow every arrival and removal.
    const auto& animals = director->GetManager<FarmingAnimalsSpawner>()->SpawnedAnimals();
    const Vector3 pasture = engine::Scenes::FindByName("farmAnimals")->Position();
    const auto visit = [&] {
        hero->SetPosition(pasture + Vector3{0, 0.1f, -14});
        return StepUntil([&] { return animals.Count() == 5; }, 60);
    };
    ASSERT_TRUE(visit());
    // One of them dies while paralysed, and the list can only become empty if that one is removed
    // too.
    animals[0]->FindComponent<IParalyzable>()->Paralyze(1000);
    // Indexing like this relies on the dead staying in the list until their delay is over.
    for (int i = 0; i < 5; ++i) animals[i]->KillAnimal();
    EXPECT_TRUE(StepUntil([&] { return animals.IsEmpty(); }, 22));
    StepSeconds(1);
    EXPECT_TRUE(animals.IsEmpty()) << "before his eyes";
    // Two frames at the far end count as having been away, and the second visit must find five
    // again.
    hero->SetPosition(Origin);
    StepFrames(2);
    EXPECT_TRUE(visit());
}

TEST_F(Animals, LevelScalesStatsAndHungerDecidesThePace) {
    const auto pig = Spawn("Animal.Pig", {0, 0, 6});
    AnimalSaveEntity record("0", "0_0");
    record.level = 10;
    // The pig is given a pointer to a local record, so it has to be detached before the test
    // returns.
    pig->SetSaveEntity(&record);
    EXPECT_FLOAT_EQ(pig->Health()->GetCurrentHealthNumeric(), pig->Settings()->MaxHealth());
    EXPECT_FLOAT_EQ(pig->Damage, pig->Settings()->MaxDamage());
    for (const bool isHungry : {false, true}) {
        record.isHungry = isHungry;
        const Vector3 start = pig->Position();
        // The goal is 20 m away, so neither pace can arrive within the two seconds. More than 5 m
        // in that time means running, which only the hungry one may do.
        pig->GoFeed(start + Vector3{20, 0, 0});
        StepSeconds(2);
        EXPECT_EQ(Distance(pig->Position(), start) > 5, isHungry);
    }
    pig->SetSaveEntity(nullptr);
}

TEST_F(Animals, HuntersBiteWhoeverJogsAway) {
    int bites = 0;
    hero->Health()->OnDamage().Add(
        [&](float, DamageTypes type, const Ref<engine::Sceneling>&, float) { bites += type == DamageTypes::Bite; });
    for (const char* breed : {"Animal.Boar", "Animal.Bear", "Animal.Wolf"}) {
        hero->SetPosition(Origin);
        // The hunter starts 9 m behind the hero, who is turned the other way and then moves off
        // without sprinting.
        const auto hunter = Spawn(breed, {0, 0, -9}, 0);
        hunter->Health()->ApplyDamage(1, DamageTypes::Punch, hero->Sceneling(), {}, 0);
        TurnTowards(Origin + Vector3{0, 1, 60});
        bites = 0;
        support::Hold(engine::KeyCode::W);
        EXPECT_TRUE(StepUntil([&] { return bites > 0; }, 8)) << breed;
        // A key stays down until it is released, and the hero would walk through the next round's
        // set-up.
        support::Hold(engine::KeyCode::W, false);
        hunter->Despawn(false);
        StepSeconds(0.5f);
    }
}

TEST_F(Animals, FasterCarsHurtMore) {
    for (const auto& [kmh, lost] : {std::pair{30, 40}, {55, 60}, {90, 100}}) {
        const auto sheep = Spawn("Animal.Sheep", {0, 0, 12});
        const auto car = SpawnVehicle("Vehicle.Hatchback", {0, 0, 7.5f});
        const float health = sheep->Health()->GetCurrentHealthNumeric();
        // Kilometres per hour become metres per second, so 90 is 25.
        car->FindComponent<engine::Body>()->SetVelocity(Vector3::Forward * (float(kmh) / 3.6f));
        ASSERT_TRUE(StepUntil([&] { return sheep->Health()->GetCurrentHealthNumeric() < health; }, 4)) << kmh;
        EXPECT_NEAR(health - sheep->Health()->GetCurrentHealthNumeric(), lost, 1) << kmh;
        // Both are cleared away, because the next round uses the same two places.
        car->Sceneling()->Destroy();
        sheep->Despawn(false);
        StepSeconds(0.3f);
    }
}

}
