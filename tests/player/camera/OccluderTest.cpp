/*
 * Places furniture, people, vehicles, trees and houses around the hero and reads from their
 * materials whether they have become translucent. The render queue tells it: 3000 and above counts
 * as translucent, while some tests on vehicles, hats and the mech draw the line at 2500; where a
 * thing must vanish, the alpha of its colour is checked too. Each change of place or camera needs
 * some time stepped before the material is read, and the material is fetched anew each time.
 */
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "support/Vehicles.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/GivesWay.h"
#include "world/player/camera/ThirdPersonCamera.h"

using App::CarDriver, engine::Vector3;

namespace {

class Occluders : public support::VehicleGround {};

// Looks at the renderer on the object itself, not at those of its children, so the object must
// have one of its own.
bool IsTranslucent(const engine::Ref<engine::Sceneling>& object) {
    return object->FindComponent<engine::Renderer>()->SharedMaterial()->Queue() >= 3000;
}

TEST_F(Occluders, AParasolIsTranslucentOnlyWhileItHidesTheHero) {
    // Behind the hero and so between him and the camera; the second table stands ahead of him and
    // to the side.
    const auto table = Place("Assets/templates/rest/cafe_table.blueprint.json", {0, 0, -2});
    const auto beside = Place("Assets/templates/rest/cafe_table.blueprint.json", {3, 0, 2});
    support::StepSeconds(0.5f);
    support::Screenshot("occluder");
    EXPECT_TRUE(IsTranslucent(table));
    EXPECT_FALSE(IsTranslucent(beside));
    support::Hold(engine::KeyCode::W);
    // He walks away from the table, and the camera with him, until it no longer stands between
    // them.
    EXPECT_TRUE(support::StepUntil([&] { return !IsTranslucent(table); }, 3));
    support::Hold(engine::KeyCode::W, false);
}

// Seen from above, they take a corner of the picture without hiding the hero.
TEST_F(Occluders, WhatStandsRightBelowTheCameraIsTranslucent) {
    const auto rig = engine::Scenes::Find<App::ThirdPersonCamera>();
    const auto table = Place("Assets/templates/rest/cafe_table.blueprint.json", {-1.5f, 0, -2.6f});
    rig->SetRotation(engine::Quaternion::Euler(35, 0, 0));
    support::StepSeconds(1);
    support::Screenshot("below");
    EXPECT_TRUE(IsTranslucent(table));
}

TEST_F(Occluders, WhoSpeaksIsSolidInHisPictureAlsoBeforeTheHero) {
    // Stands where the table above hid the hero, so he is translucent at first. Only the change to
    // another camera, from the same spot, makes him solid.
    const auto giver = SpawnPerson({0, 0, -1.5f})->Sceneling();
    giver->FindComponent<App::IParalyzable>()->Paralyze(1000); // or he may stroll into the camera
    const auto body = giver->FindInChildren<engine::Renderer>();
    const auto isSolid = [&] { return body->SharedMaterial()->Queue() < 3000; };
    support::StepSeconds(0.5f);
    EXPECT_FALSE(isSolid());
    const auto picture = engine::Sceneling::Create("picture")->AddComponent<App::CameraSimpleLerp>();
    picture->Play(); // from where the camera is
    support::StepSeconds(0.5f);
    EXPECT_TRUE(isSolid());
    picture->Sceneling()->DestroyNow();
}

// A shop's camera looks past his shoulder at the goods.
TEST_F(Occluders, AnotherCameraRightAtTheHeroDoesNotSeeHim) {
    const auto picture = engine::Sceneling::Create("picture")->AddComponent<App::CameraSimpleLerp>();
    // Has to come before Play, which starts from where the camera is: half a metre behind him, at
    // the height of 1.5.
    engine::Camera::Main()->Sceneling()->SetPosition(hero->Position() + Vector3{0, 1.5f, -0.5f});
    picture->Play(); // from where the camera is
    support::StepSeconds(0.5f);
    engine::List<engine::Ref<engine::SkinnedRenderer>> parts;
    hero->Sceneling()->FindAllInChildren(parts);
    // Parts without a material would be dereferenced below. The check for emptiness keeps the loop
    // from passing with nothing looked at.
    parts.RemoveAll([](const auto& part) { return !part->SharedMaterial(); });
    EXPECT_FALSE(parts.IsEmpty());
    for (const auto& part : parts) EXPECT_LT(part->SharedMaterial()->MainColor().a, 0.05f);
    picture->Sceneling()->DestroyNow();
}

// A part that stays would hang in the air before the camera.
TEST_F(Occluders, AVehicleInTheWayIsTranslucentAsAWholeButNotHisOwn) {
    // Counts the meshes left solid. Zero means that the vehicle has given way as a whole, more
    // than zero that at least a part is still there.
    const auto solidParts = [](const Vehicle& vehicle) {
        engine::List<engine::Ref<engine::MeshRenderer>> parts;
        vehicle->Sceneling()->FindAllInChildren(parts);
        return std::ranges::count_if(parts, [](const auto& part) { return part->SharedMaterial()->Queue() < 2500; });
    };
    const Vehicle tank = SpawnVehicle("Vehicle.Tank", {-3.2f, 0, 0}); // takes a third of the picture, beside him
    support::StepSeconds(0.5f);
    support::Screenshot("beside");
    EXPECT_GT(solidParts(tank), 0);
    // Each vehicle goes before the next comes, so that only one at a time can stand in the way.
    tank->Despawn();
    const Vehicle car = SpawnVehicle("Vehicle.Car", {0, 0, -2.8f}, 90); // hides his legs, and whom he fights
    support::StepSeconds(0.5f);
    support::Screenshot("legs");
    EXPECT_EQ(solidParts(car), 0);
    car->Despawn();
    const Vehicle truck = SpawnVehicle("Vehicle.FoodTruck", {0, 0, -3}, 90);
    support::StepSeconds(0.5f);
    support::Screenshot("truck");
    EXPECT_EQ(solidParts(truck), 0);
    // The eye in its body would see it cut open.
    engine::List<engine::Ref<engine::MeshRenderer>> parts;
    truck->Sceneling()->FindAllInChildren(parts);
    const Vector3 eye = engine::Camera::Main()->Sceneling()->Position();
    // Moves the truck's origin right under the eye: Flat drops the height, and the ground's is put
    // in its place.
    truck->Sceneling()->SetPosition(eye.Flat() + Vector3::Up * Origin.y);
    support::StepSeconds(0.5f);
    EXPECT_LT(parts[0]->SharedMaterial()->MainColor().a, 0.05f);
    Seat(hero, truck);
    support::StepSeconds(0.5f);
    // Same place, same camera, but now it is his own vehicle, which must not vanish around him.
    EXPECT_GT(solidParts(truck), 0);
}

// The wheelhouse is before the eye.
TEST_F(Occluders, TheDeckStaysUnderWhoeverLeavesTheHelm) {
    const Vehicle ship = SpawnVehicle("Vehicle.Tugboat", {0, 0, 0});
    // Kinematic, the ship is not moved by forces, so the deck stays at the height that the ray
    // finds.
    ship->Rigidbody()->SetKinematic(true);
    const engine::RayHit deck =
        engine::Physics::CastRay(Origin + Vector3{0, 20, 3}, Vector3::Down, 30, {.hitsTriggers = false});
    // Something else above the deck would put him in the wrong place, so the test ends here if the
    // ray meets anything but the ship.
    ASSERT_EQ(deck.object, ship->Sceneling());
    hero->Sceneling()->SetPosition(deck.point);
    support::StepSeconds(1);
    support::Screenshot("deck");
    const auto look = ship->FindInChildren<engine::MeshRenderer>()->SharedMaterial();
    EXPECT_GE(look->Queue(), 3000);
    // Compared with a height in the world: the value has to lie above his feet for the deck to
    // remain under him.
    EXPECT_GT(look->Values().GetVector("_WindowLeft").w, hero->Position().y);
}

TEST_F(Occluders, ATreeIsSolidForWhoStandsBesideItsTrunk) {
    const auto tree = Place("Assets/city/TreeRound.blueprint.json", {1.2f, 0, 2});
    support::StepSeconds(0.5f);
    EXPECT_FALSE(IsTranslucent(tree));
    // From 1.2 to the side and 2 ahead to straight behind him at -1, between him and the camera.
    tree->Translate({-1.2f, 0, -3});
    support::StepSeconds(0.5f);
    EXPECT_TRUE(IsTranslucent(tree));
}

TEST_F(Occluders, ACrownOverTheCameraDoesNotFillThePicture) {
    const Vector3 eye = engine::Camera::Main()->Sceneling()->Position();
    // Place counts from Origin, so a spot taken from the eye in the world has Origin subtracted.
    // The trunk stands 1.4 metres beside the eye, on the ground.
    const auto tree = Place("Assets/city/TreeRound.blueprint.json", Vector3{eye.x + 1.4f, Origin.y, eye.z} - Origin);
    tree->SetLocalScale(Vector3::One * 1.5f);
    support::StepSeconds(0.5f);
    support::Screenshot("trunk");
    EXPECT_TRUE(IsTranslucent(tree));
    const auto look = tree->FindComponent<engine::Renderer>()->SharedMaterial();
    // The tree as a whole counts as translucent, but more than the lowest metre of it must be
    // kept.
    EXPECT_GT(look->Values().GetVector("_WindowLeft").w, Origin.y + 1) << "nothing is left of the trunk";
}

TEST_F(Occluders, ACrownBesideTheCameraDoesNotTakeMuchOfThePicture) {
    const Vector3 eye = engine::Camera::Main()->Sceneling()->Position();
    const auto tree =
        Place("Assets/city/TreeRound.blueprint.json", Vector3{eye.x + 1.6f, Origin.y, eye.z + 2} - Origin);
    tree->SetLocalScale(Vector3::One * 1.3f);
    support::StepSeconds(0.5f);
    support::Screenshot("crown");
    EXPECT_TRUE(IsTranslucent(tree));
    // From 2 to 8 metres ahead of the eye, still the same distance to the side.
    tree->Translate(Vector3::Forward * 6); // there it belongs to the street
    support::StepSeconds(0.5f);
    EXPECT_FALSE(IsTranslucent(tree));
}

TEST_F(Occluders, AStallsAwningIsTranslucentOnlyFromAbove) {
    const auto awning = Place("Assets/shops/shops.glb#GunsAwning", {1.8f, 0, -1}, -90);
    // A bare model has to be told that it is a canopy.
    awning->AddComponent<App::GivesWay>()->Set(App::GivesWayKind::Canopy);
    support::StepSeconds(0.5f);
    support::Screenshot("awning");
    EXPECT_FALSE(IsTranslucent(awning));
    LookAt(Origin + Vector3::Forward * 1.5f); // from above the awning
    support::StepSeconds(0.5f);
    support::Screenshot("awning-above");
    EXPECT_TRUE(IsTranslucent(awning));
}

// It belongs to the house, which stays solid.
TEST_F(Occluders, TheAwningOfAShopIsTranslucentOverWhoeverStandsBelow) {
    const auto house = Place("Assets/city/ShopCorner.blueprint.json", {0, 0, 5.2f}, 180);
    // A child with a renderer of its own, so it can give way while the house around it does not.
    const auto awning = house->FindChild("canopy");
    support::StepSeconds(0.5f);
    EXPECT_FALSE(IsTranslucent(awning));
    LookAt(Origin + Vector3::Forward * 1.3f);
    support::StepSeconds(0.5f);
    support::Screenshot("shop-awning");
    EXPECT_TRUE(IsTranslucent(awning));
    EXPECT_LT(awning->FindComponent<engine::Renderer>()->SharedMaterial()->MainColor().a, 0.05f)
        << "it lies over much of the picture";
    EXPECT_FALSE(IsTranslucent(house));
}

TEST_F(Occluders, AHouseIsSolidBesideItsChimney) {
    // Lowered by its own height, so that the roof comes up to his feet and the house is below him
    // rather than before the camera.
    const auto house = Place("Assets/city/ShopCorner.blueprint.json", {0, -10.55f, 0}); // he stands on its roof
    support::StepSeconds(0.5f);
    EXPECT_FALSE(IsTranslucent(house));
}

TEST_F(Occluders, WhoeverSitsInAMechWithAWallBehindItSeesThroughIt) {
    const Vehicle mech = SpawnVehicle("Vehicle.JetMech", {0, 0.2f, 0});
    hero->GetDriver(mech)->RunDirectlySitting(mech, false);
    director->CameraManager()->SetVehicleCamera(mech);
    support::StepSeconds(2);
    const auto body = mech->FindInChildren<engine::Renderer>();
    EXPECT_LT(body->SharedMaterial()->Queue(), 2500);
    const auto wall = engine::Sceneling::Create("wall");
    wall->AddComponent<engine::BoxCollider>()->SetSize({20, 20, 2});
    // Two metres thick with its centre 3 behind the mech, so the near face is 2 metres away and
    // leaves the camera little room.
    wall->SetPosition(mech->Position() + Vector3::Back * 3);
    support::StepSeconds(1);
    support::Screenshot("mech");
    EXPECT_GE(body->SharedMaterial()->Queue(), 2500);
    wall->DestroyNow();
}

TEST_F(Occluders, HatAndWingsAreSeenWhereTheRiderHasNoRoof) {
    auto& player = director->Saves()->playerSave;
    for (const char* id : {"Clothes.Hat.TopHat", "Clothes.Backpack.Wings"}) {
        // Owned and worn are separate lists. The message after the loop makes the hero's figure
        // take them over.
        player.BuyedClothes.Add(id);
        player.WearedClothes.Add(id);
    }
    App::ServiceLocator::SendMessage(App::MessageID::Player::RefreshClothes, hero);
    support::StepSeconds(0.5f);
    const struct {
        const char* id;
        bool hasRoof;
    } vehicles[] = {{"Vehicle.CityBicycle", false},
                    {"Vehicle.Gyroboard", false},
                    {"Vehicle.Motorbike", false},
                    {"Vehicle.Car", true}};
    for (const auto& [id, hasRoof] : vehicles) {
        const Vehicle ride = SpawnVehicle(id, {0, 0.2f, 0});
        hero->GetDriver(ride)->RunDirectlySitting(ride, false);
        support::StepSeconds(1);
        int hats = 0;
        for (const App::GivesWay* hat : App::GivesWay::All()) {
            if (hat->Kind() != App::GivesWayKind::Hat || !hat->Sceneling()->IsActive()) continue;
            ++hats;
            // Under a roof both have to give way, and without one both have to stay solid; the
            // comparison with hasRoof covers both directions.
            EXPECT_EQ(hat->FindInChildren<engine::Renderer>()->SharedMaterial()->Queue() >= 2500, hasRoof)
                << id << ' ' << hat->Sceneling()->Name();
        }
        // Hat and wings both count as the kind Hat. Without this count a piece that is missing or
        // inactive would pass unnoticed.
        EXPECT_EQ(hats, 2) << id;
        // He leaves the seat before the vehicle goes, so that the next round begins with him on
        // foot.
        hero->GetActiveVehicleDriver()->ResetStates();
        ride->Despawn();
    }
}

TEST_F(Occluders, WhoeverDrivesATruckSeesAllOfItAndTheLaneBeforeIt) {
    for (const char* id : {"Vehicle.Truck", "Vehicle.Bus", "Vehicle.Firetruck", "Vehicle.GarbageTruck", "Vehicle.Van",
                           "Vehicle.GunTruck", "Vehicle.MonsterTruck"}) {
        SCOPED_TRACE(id);
        const Vehicle truck = SpawnVehicle(id, {0, 0.2f, 0});
        Seat(hero, truck);
        director->CameraManager()->SetVehicleCamera(truck);
        support::StepSeconds(3);
        // Starts as a point and grows by each solid collider. Triggers are left out because they
        // may reach beyond the body, and empty entries are skipped.
        engine::Bounds bounds = engine::Bounds::Around(truck->Position(), {});
        for (const auto& collider : truck->AllColliders)
            if (collider && !collider->IsTrigger() && collider->IsActiveAndEnabled())
                bounds.Add(collider->WorldBounds());
        const auto camera = engine::Camera::Main();
        // The lane is a point on the ground 18 metres before the front bumper, as seen from the
        // eye.
        const Vector3 eye = camera->Sceneling()->Position(), middle = bounds.Center(),
                      lane = Vector3{middle.x, Origin.y, bounds.max.z + 18} - eye;
        // Viewport heights begin with 0 at the lower edge, so the foot of the truck's rear must be
        // just inside the picture.
        EXPECT_GT(camera->WorldToViewport({middle.x, Origin.y, bounds.min.z}).y, 0.02f);
        // The ray ends half a metre short, or the ground at its target could count as something in
        // the way.
        EXPECT_FALSE(engine::Physics::CastRay(eye, lane.Unit(), lane.Length() - 0.5f, {.hitsTriggers = false}));
        hero->FindComponent<CarDriver>()->ResetStates();
        truck->Despawn();
    }
}

}
