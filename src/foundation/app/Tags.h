/*
 * Gathers the tags of objects as constants, so that code compares with an identifier the compiler
 * checks and not with a text typed anew. A constant starts with its text alone; the first
 * conversion to an engine name interns that text and keeps the result for later comparisons.
 */
#pragma once
#include "foundation/app/ConstantName.h"

namespace App {

/// What objects are, for the code that meets them: `object->Tag() == Tags::Vehicle`. Content uses the same table.
struct Tags {
    // `inline` makes each tag one object for the whole program, so its name is interned once and
    // not again for each source file. `constinit` has the compiler refuse a tag that would need
    // code to run at startup. The text in quotes is what has to match content, not the identifier,
    // and the two can differ in case: Coin is "coin", GUI is "gui" and NotClimb is "notClimb".
    static inline constinit const ConstantName Untagged{"Untagged"}, Player{"Player"}, Enemy{"Enemy"},
        Skeleton{"Skeleton"}, MainCamera{"MainCamera"}, CrossHair{"CrossHair"}, VirtualTarget{"VirtualTarget"},
        GunLoad{"GunLoad"}, Vehicle{"Vehicle"}, VehicleCollider{"VehicleCollider"},
        FallenVehiclePart{"FallenVehiclePart"}, Bicycle{"Bicycle"}, BicycleCollider{"BicycleCollider"},
        Gyroboard{"Gyroboard"}, GyroboardCollider{"GyroboardCollider"}, Skateboard{"Skateboard"},
        SkateboardCollider{"SkateboardCollider"}, Unicycle{"Unicycle"}, UnicycleCollider{"UnicycleCollider"},
        HandleTrigger{"HandleTrigger"}, PassengerHandleTrigger{"PassengerHandleTrigger"},
        HeliGroundCollider{"HeliGroundCollider"}, Money{"Money"}, HealBox{"HealBox"}, Armor{"Armor"}, Coin{"coin"},
        HospitalSpawnPosition{"HospitalSpawnPosition"}, PoliceSpawnPosition{"PoliceSpawnPosition"},
        PlayerInitPosition{"PlayerInitPosition"}, GUI{"gui"}, MusicPlayer{"MusicPlayer"}, RagdollPart{"RagdollPart"},
        Breakable{"Breakable"}, Dumpster{"Dumpster"}, Dump{"Dump"}, ImpactSquashArea{"ImpactSquashArea"},
        RoadSegment{"RoadSegment"}, VertRamp{"VertRamp"}, LoopRamp{"LoopRamp"}, Interaction{"Interaction"},
        CollectableItem{"CollectableItem"}, CollectableLootItem{"CollectableLootItem"}, Dog{"Dog"},
        SkeletonWeaponHolder{"SkeletonWeaponHolder"}, DestroyableVegetation{"DestroyableVegetation"},
        Impactor{"Impactor"}, NotClimb{"notClimb"}, FragmentableObject{"FragmentableObject"}, Foliage{"Foliage"},
        Boss{"Boss"}, Mount{"Mount"}, Grass{"Grass"}, Animal{"Animal"}, Water{"Water"}, WaterSplash{"WaterSplash"},
        UnderwaterBlocker{"UnderwaterBlocker"}, Drone{"Drone"}, DronePackage{"DronePackage"}, Bullet{"Bullet"},
        AttackZone{"AttackZone"}, Glider{"Glider"}, GliderCollider{"GliderCollider"}, Ship{"Ship"};
};

}
