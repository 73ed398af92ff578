/*
 * Checks that tables in the code agree with the content and with each other. Layers, tags and
 * navigation areas are looked up by name and compared with the constants. Weapons are sorted into
 * categories and counted, so a type that is added or moved is noticed even if no single case names
 * it.
 */
#include "engine/core/Value.h"
#include "engine/loop/Loop.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/Tags.h"
#include "foundation/records/GunType.h"

using namespace App;

TEST(Tables, NamesMatchBetweenCodeAndContent) {
    const struct {
        const char* name;
        int layer;
    } layers[] = {{"Default", Layers::Default},
                  {"IgnoreRaycast", Layers::IgnoreRaycast},
                  {"Water", Layers::Water},
                  {"UI", Layers::UI},
                  {"WaterSurface", Layers::WaterSurface},
                  {"TrafficNode", Layers::TrafficNode},
                  {"Minimap", Layers::Minimap},
                  {"Impact", Layers::Impact},
                  {"Player", Layers::Player},
                  {"Enemy", Layers::Enemy},
                  {"Climbable", Layers::Climbable},
                  {"Ray", Layers::Ray},
                  {"Hel", Layers::Hel},
                  {"HeliAreaCollider", Layers::HeliAreaCollider},
                  {"AreaBorder", Layers::AreaBorder},
                  {"Bullet", Layers::Bullet},
                  {"Ground", Layers::Ground},
                  {"NotClimb", Layers::NotClimb},
                  {"Dynamic", Layers::Dynamic},
                  {"FPSWeapons", Layers::FPSWeapons},
                  {"InGameAds", Layers::InGameAds},
                  {"NPC", Layers::NPC}};
    for (const auto& [name, layer] : layers) EXPECT_EQ(engine::Layers::Find(name), layer) << name;
    // The whole mask is compared, so one layer more or less in it fails.
    EXPECT_EQ(LayerMasks::TargetsOfEnemyProjectiles.bits, 0x2303C91u);
    for (const ConstantName* tag : {&Tags::Coin, &Tags::GUI, &Tags::NotClimb, &Tags::Untagged, &Tags::Ship})
        EXPECT_TRUE(engine::Layers::IsTag(*tag)) << tag->Text();
    // Tags::Coin is a tag but the plain word "Coin" is not, so the text of a constant can differ
    // from its name in the code. Use the constants, not their names as strings.
    EXPECT_FALSE(engine::Layers::IsTag("Coin"));
    // The navigation numbers below are asked for after the start-up; the layers and tags above are
    // found without it.
    engine::Loop::RunStartUp();
    EXPECT_EQ(NavMeshAgents::CarCommon(), 2);
    EXPECT_EQ(NavMeshAreas::Walkable(), 0);
    EXPECT_EQ(NavMeshAreas::NotWalkable(), engine::Navigation::FindArea("Not Walkable"));
    // Walkable is 0, so an area whose number stayed at 0 or came out negative fails here.
    for (const int area :
         {NavMeshAreas::NotWalkable(), NavMeshAreas::Jump(), NavMeshAreas::Road(), NavMeshAreas::FarmField()})
        EXPECT_GT(area, 0);
}

TEST(Tables, EveryWeaponHasACategory) {
    // Unknown is an answer for real types too, such as Lightning, and also for a number that was
    // merely cast to GunType. Callers can't take it as a sign of a bad value.
    const struct {
        GunType type;
        WeaponCategory category;
    } cases[] = {{GunType::Unknown, WeaponCategory::Unknown},   {GunType::Lightning, WeaponCategory::Unknown},
                 {GunType(91), WeaponCategory::Unknown},        {GunType::SmartSMG, WeaponCategory::Heavy},
                 {GunType::Uzi, WeaponCategory::Rifles},        {GunType::StickyRocket, WeaponCategory::Bombs},
                 {GunType::Shuriken, WeaponCategory::Grenades}, {GunType::Tentacle, WeaponCategory::Melee},
                 {GunType::M92, WeaponCategory::Pistols}};
    for (const auto& c : cases) EXPECT_EQ(GetCategory(c.type), c.category) << int(c.type);
    std::map<WeaponCategory, int> counts;
    for (const auto& value : engine::EnumTypeOf<GunType>().values) ++counts[GetCategory(GunType(value.number))];
    // The counts add up to 6 + 7 + 16 + 7 + 4 + 28 + 22 + 1 = 91, one for each described value of
    // GunType. A new type raises one of them, and a type that changes its category alters two. A
    // category without types would have no entry at all.
    EXPECT_EQ(counts, (std::map<WeaponCategory, int>{{WeaponCategory::Unknown, 6},
                                                     {WeaponCategory::Grenades, 7},
                                                     {WeaponCategory::Melee, 16},
                                                     {WeaponCategory::Pistols, 7},
                                                     {WeaponCategory::Shotguns, 4},
                                                     {WeaponCategory::Rifles, 28},
                                                     {WeaponCategory::Heavy, 22},
                                                     {WeaponCategory::Bombs, 1}}));
    const auto& guns = GunTypeDefinition::GunTypes;
    // The order of the list is part of the check for the first nine guns and the last one; those
    // in between may move.
    const std::array first{GunType::Pistol,  GunType::Revolver, GunType::Cq16, GunType::Qk47,        GunType::Carbine,
                           GunType::Shotgun, GunType::Minigun,  GunType::Rpg,  GunType::Flamethrower};
    EXPECT_TRUE(std::ranges::equal(first, std::span(guns).first(first.size())) && guns.back() == GunType::Crossbow);
    EXPECT_EQ(GunTypeDefinition::GrenadeTypes.back(), GunType::StickyRocket);
    // StickyRocket is in the list of grenades and counts as grenade and bomb at once, though
    // GetCategory() gives only Bombs. So the category alone does not answer IsGrenade().
    EXPECT_TRUE(IsGrenade(GunType::StickyRocket) && IsBomb(GunType::StickyRocket) && !IsGun(GunType::StickyRocket));
    EXPECT_EQ(engine::EnumText(GunType::SleightGiftEmitterWeapon), "SleightGiftEmitterWeapon");
}
