/*
 * Checks staged street scenes whose people hold fixed places and props: they scatter when shot at,
 * struck or run into, and the scene is restored later, once the hero looks elsewhere. Begin
 * restarts the game, places a scene and waits until its places are filled; the tests then disturb
 * it and follow the number of assigned places down to 0 and, in two of them, back to 4.
 */
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "support/Vehicles.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/characters/damage/Health.h"
#include "world/player/CharacterControl.h"

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

namespace {

class StreetScenes : public VehicleGround, public testing::WithParamInterface<int> {
protected:
    /// At that quality. In "Removal" two carry a sofa on which a third sleeps, and a fourth knows better.
    void Begin(int quality, const char* name = "Removal", int people = 4) {
        // Set before the restart, so the new scene comes up with that quality.
        director->Saves()->settingsSave.graphicQuality = quality;
        Restart();
        director->HumanSpawner()->SetCanSpawn(false); // nobody else disturbs them
        scene = Place(("Assets/street_scenes/" + std::string(name) + ".blueprint.json").c_str(), {0, 0, 12});
        scene->FindAllInChildren(places);
        ASSERT_EQ(places.Count(), people);
        ASSERT_TRUE(StepUntil([&] { return CountPeople() == people; }, 2));
        StepSeconds(3);
        Screenshot("street_scene");
        // Counted again after 3 quiet seconds, to show that they stay. A failed ASSERT only leaves
        // Begin, which is why callers wrap it in ASSERT_NO_FATAL_FAILURE.
        ASSERT_EQ(CountPeople(), people);
    }
    int CountPeople() const {
        return int(std::ranges::count_if(places, [](const auto& place) { return place->IsAssigned(); }));
    }
    Ref<EnemyAgent> At(int place) const { return places[place]->Member().Owner.As<EnemyAgent>(); }

    Ref<engine::Sceneling> scene;
    engine::List<Ref<StreetActivityPoint>> places;
};

}

TEST_P(StreetScenes, FleeFromAShotAndAreWholeAgainLater) {
    ASSERT_NO_FATAL_FAILURE(Begin(GetParam()));
    std::vector<Ref<EnemyAgent>> people;
    // The agents are noted before the shot, as the places no longer lead to them once they have
    // fled.
    for (int i = 0; i < 4; ++i) people.push_back(At(i));
    NoiseData noise(NoiseType::WeaponShot, hero->Position(), hero);
    ServiceLocator::SendMessage(MessageID::Noise::Occurred, hero, &noise);
    std::array<Vector3, 4> last;
    const auto run = [&] { // the others step off what they sit on
        for (const size_t i : {0, 1}) {
            const Vector3 now = people[i]->Position();
            // Zero stands for no earlier position, so the first frame is not judged. After that a
            // move of 0.2 m or more in one frame counts as a jump, unless the agent is already
            // back in the pool.
            if (last[i] != Vector3::Zero && people[i]->IsSpawned()) EXPECT_LT(Distance(now, last[i]), 0.2f) << i;
            last[i] = now;
        }
    };
    EXPECT_TRUE(StepUntil([&] { return run(), CountPeople() == 0; }, 1));
    EXPECT_TRUE(StepUntil(
        [&] {
            run();
            return std::ranges::all_of(people, [&](const auto& one) {
                return !one->IsSpawned() || Distance(one->Position(), scene->Position()) > 8;
            });
        },
        20));
    Screenshot("street_scene_empty");
    {
        // Fear lasts long, so these seconds are stepped in coarse frames of a tenth; the block
        // ends the slow rate before the timed check below.
        const FrameRate slow(10);
        StepSeconds(FearData::Duration);
    }
    EXPECT_EQ(CountPeople(), 0) << "while he looks, nobody appears";
    LookAt(hero->Position() - Vector3{0, 0, 20});
    EXPECT_TRUE(StepUntil([&] { return CountPeople() == 4; }, 5));
}
INSTANTIATE_TEST_SUITE_P(LowestAndHighestQuality, StreetScenes, testing::Values(0, 3));

// A plain TEST_F has no parameter, so GetParam cannot be used here and the quality is given
// directly.
TEST_F(StreetScenes, RunWhenOneOfThemIsStruckAndDropWhatTheyCarry) {
    ASSERT_NO_FATAL_FAILURE(Begin(0));
    const Ref<engine::Sceneling> sofa = scene->FindChild("removal_load0");
    const float height = sofa->Position().y;
    At(0)->Health()->ApplyDamageFromPlayer(5, DamageTypes::Punch);
    EXPECT_TRUE(StepUntil([&] { return CountPeople() == 0; }, 3));
    // The sofa is carried above their heads' reach of the ground; sinking by 1.5 m means that it
    // fell and was not just lowered a little.
    EXPECT_TRUE(StepUntil([&] { return sofa->Position().y < height - 1.5f; }, 3));
}

TEST_F(StreetScenes, AVehicleKnocksTheirThingsOverAndTheyLeave) {
    ASSERT_NO_FATAL_FAILURE(Begin(0, "Meeting", 4));
    const Ref<engine::Sceneling> board = scene->FindChild("meeting_standing1"),
                                 shape = scene->FindChild("meeting_0/meeting_0_still");
    const Vector3 side = board->Position() - scene->Position(), near = hero->Position();
    for (const float away : {0, 45}) { // from there they are still shapes
        SCOPED_TRACE(away);
        hero->SetPositionAndRotation(near - Vector3{0, 0, away}, {}, false);
        LookAt(scene->Position());
        StepSeconds(1);
        // Starts 3 m to the side and 3 m before the board, turned by -45 degrees to face it. That
        // is about 4.2 m, so at 10 m/s the car arrives in under half a second.
        const auto car = SpawnVehicle("Vehicle.Hatchback", {side.x + 3, 0, 12 + side.z - 3}, -45);
        car->Rigidbody()->SetVelocity(car->Sceneling()->Forward() * 10);
        EXPECT_TRUE(StepUntil([&] { return !board->IsActive(); }, 2));
        EXPECT_GT(Speed(car), 6) << "it gives way";
        EXPECT_TRUE(StepUntil([&] { return CountPeople() == 0 && !shape->IsActive(); }, 2));
        car->Despawn();
        hero->SetPositionAndRotation(near, {}, false);
        // The hero is back near the scene but looks the other way, since people and things do not
        // reappear before his eyes.
        LookAt(near - Vector3{0, 0, 20});
        EXPECT_TRUE(StepUntil([&] { return board->IsActive() && CountPeople() == 4; }, FearData::Duration + 5));
    }
}

TEST_F(StreetScenes, TheirThingsCarryWhoeverLandsOnThem) {
    const auto crate = Place("Assets/street_scenes/Dice.blueprint.json", {0, 0, 12})->Position();
    hero->SetPositionAndRotation(crate + Vector3::Up * 0.9f, {}, false); // it reaches to his knees
    StepSeconds(1);
    EXPECT_TRUE(hero->CharacterControl()->Grounded());
    // Being grounded would also be true on the street beside it; the height shows that he stands
    // on the things themselves.
    EXPECT_GT(hero->Position().y, crate.y + 0.5f);
}
