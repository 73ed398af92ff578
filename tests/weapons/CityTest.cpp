/*
 * Runs in the city scene and checks which guns a new hero owns, which ones lie around to be found,
 * and how dropped guns and the armed truck are come by. Ownership is read from the inventory
 * through Owns, and pickups are taken by setting the hero down on them. The first test collects
 * each gun lying about before it looks at prices, so that order matters.
 */
#include "Armoury.h"
#include "foundation/app/Layers.h"
#include "foundation/records/GunType.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/CollectableGunLoad.h"
#include "world/weapons/CollectableGunLoadFactory.h"
#include "world/weapons/mounted/ArmedCarManager.h"

namespace {

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

class GunsInTheCity : public Armoury {
protected:
    GunsInTheCity() : Armoury("SceneSettings.City") {}

    bool Owns(GunType type) const { return hero->WeaponInventory()->GetAvailableWeapons().Contains(type); }
};

TEST_F(GunsInTheCity, ANewHeroHasOneAndFindsOnlyCheapOnes) {
    EXPECT_TRUE(Owns(GunType::Pistol));
    EXPECT_FALSE(Owns(GunType::MP5) || Owns(GunType::Shotgun));
    EXPECT_EQ(Draw("Pistol")->GetAmmo(), 12);

    engine::List<Ref<CollectableGunLoad>> pickups;
    engine::Scenes::FindAll(pickups, true);
    // Types and positions are copied out first, because a pickup may be gone once the hero has
    // taken it.
    std::vector<std::pair<GunType, Vector3>> places;
    for (const auto& pickup : pickups)
        if (IsGun(pickup->GunType()) && pickup->Sceneling()->Name() != "ammunitionAtHome")
            places.emplace_back(pickup->GunType(), pickup->Sceneling()->Position());
    for (const auto& [type, place] : places) {
        SCOPED_TRACE(testing::Message() << (place - Origin).x << ", " << (place - Origin).z);
        // The ray starts 0.3 metres above the pickup and is 0.5 long, so there must be ground no
        // more than 0.2 below it.
        EXPECT_TRUE(engine::Physics::CastRay(place + Vector3::Up * 0.3f, Vector3::Down, 0.5f, {.hitsTriggers = false}));
        // This ray comes down from 200 metres and stops one metre above the pickup. Anything
        // climbable in between, such as a roof, would mean that the gun is out of the hero's
        // reach.
        EXPECT_FALSE(engine::Physics::CastRay(place + Vector3::Up * 200, Vector3::Down, 199,
                                              {.layers = LayerMasks::Of({Layers::Climbable})}));
        hero->SetPosition(place);
        EXPECT_TRUE(StepUntil([&] { return Owns(type); }, 3));
    }
    // By now he has everything that can be found. Guns without a default price and event items are
    // not judged.
    for (const WeaponSettingsItem& record : SettingsManager::WeaponSettings()->Items())
        if (const auto* price = record.Prices().Item(ShopType::Default);
            price && price->quantity > 3500 && !record.m_IsEventItem)
            EXPECT_FALSE(Owns(record.m_GunType)) << record.ID();
}

TEST_F(GunsInTheCity, ADroppedGunIsPickedUpAndTheGunTruckIsParkedNearby) {
    // The gun goes one metre to the right of this point, too far away to be picked up from where
    // he stands. That he does not own it yet is checked before he moves.
    const Vector3 ahead = hero->Position() + hero->Sceneling()->Forward() * 4;
    director->GetManager<CollectableGunLoadFactory>()->CreateAsync(Record("Minigun"), ahead + Vector3::Right, 180);
    StepSeconds(1);
    Screenshot("dropped_gun");
    EXPECT_FALSE(Owns(GunType::Minigun));
    hero->SetPosition(ahead + Vector3::Right);
    EXPECT_TRUE(StepUntil([&] { return Owns(GunType::Minigun); }, 3));

    director->GetManager<VehicleSpawner>()->SetCanSpawn(true);
    // The truck comes with the ordinary traffic, so it may take a while to appear.
    ASSERT_TRUE(StepUntil([] { return bool(engine::Scenes::Find<ArmedCarManager>()); }, 15));
    const auto truck = engine::Scenes::Find<ArmedCarManager>();
    engine::List<Ref<StreetActivityPoint>> places;
    engine::Scenes::FindAll(places, true);
    for (const auto& place : places) {
        // In the truck's own axes the check is a plain box, whichever way it is parked. A point at
        // x 1 and z 2 lies under it; one at x 1.5 is clear.
        const Vector3 offset = truck->Sceneling()->PointToLocal(place->Position());
        EXPECT_FALSE(std::abs(offset.x) < 1.3f && std::abs(offset.z) < 3) << "it stands on people, and leaps";
    }
    truck->FindComponent<VehicleComponents>()->Unlock(); // parked cars are locked
    // To its left and outside the 1.3 metres taken as half its width above.
    hero->SetPosition(truck->Position() - truck->Sceneling()->Right() * 1.8f);
    StepSeconds(1);
    Press(engine::KeyCode::F);
    EXPECT_TRUE(StepUntil([&] { return truck->IsActive(); }, 10));
    Press(Trigger, 2);
    Screenshot("truck_city");
}

}
