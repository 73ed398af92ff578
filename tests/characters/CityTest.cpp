/*
 * Plays two scenes with the fixture's hero: gunfire passing through armour into health and on to
 * the health bar, followed by two status effects, and then the effect shown for a new level. The
 * first test is one continuous story, so each step starts from the armour and health the step
 * before left behind. Durations are pinned by a check on either side of their end.
 */
#include "player/City.h"
#include "engine/ui/Image.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/damage/Armor.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/EffectsManager.h"

using namespace App;

TEST_F(HighGround, TheHeroIsHurtThroughHisArmourAndHeldByIce) {
    auto& saved = director->Saves()->playerSave.Armor;
    const auto health = hero->Health();
    const auto vest = hero->Sceneling()->FindDeep("vest");
    ASSERT_TRUE(vest && !vest->IsActive());
    saved.SetValue(1);
    saved.Save();
    EXPECT_TRUE(vest->IsActive());

    WeaponSettingsItem gun;
    const auto shoot = [&](float damage) {
        gun.m_WeaponDamage.m_HumanDamage.m_Damage = damage;
        EXPECT_TRUE(hero->FindComponent<HitZone>()->Hit(
            HitData::GetHitData({}, &gun, {}, true, hero->Position(), {}, engine::Vector3::Forward)));
    };
    // One unit of armour absorbs 200 points, so 50 damage costs 0.25 and leaves health full. Of
    // the following 250, the remaining 0.75 takes 150 and the last 100 reach health.
    shoot(50);
    EXPECT_TRUE(health->GetCurrentHealth() == 1 && hero->Armor()->CurrentArmor() == 0.75f);
    shoot(250);
    EXPECT_NEAR(health->GetCurrentHealthNumeric(), health->MaxHealth() - 100, 0.01f);
    EXPECT_FALSE(vest->IsActive());
    saved.SetValue(3e-8f); // a rounding rest is no armour
    saved.Save();
    EXPECT_FALSE(vest->IsActive());
    Wait(0.1f);
    const auto bar = engine::Scenes::FindByName("health")->FindDeep("fill");
    EXPECT_NEAR(bar->FindComponent<engine::Image>()->FillAmount(), health->GetCurrentHealth(), 0.001f);

    director->StatusEffectsManager()
        ->GetInstance({"Assets/templates/status/disease.blueprint.json"})
        ->Activate(engine::Ref<IAttackableObject>(hero), {}, {}, 0.5f);
    // The illness lasts 0.5 seconds: choking shows at 0.3 and must be back to zero at 0.7.
    Wait(0.3f);
    EXPECT_GT(hero->PlayerAnimatorHandler()->Choke(), 0);
    Wait(0.4f);
    EXPECT_EQ(hero->PlayerAnimatorHandler()->Choke(), 0);

    const auto ice = director->StatusEffectsManager()->GetInstance({"Assets/templates/status/frozen.blueprint.json"});
    ice->Activate(engine::Ref<IAttackableObject>(hero), {}, {}, 2);
    // The ice lasts 2 seconds. At 1.2 the hero is alive but has hardly moved with W held down; at
    // 2.4 the thaw has killed him.
    Wait(0.2f);
    Put({});
    Hold(engine::KeyCode::W);
    Wait(1);
    EXPECT_LT(Place().Length(), 0.3f);
    EXPECT_TRUE(hero->IsAlive());
    Wait(1.2f);
    EXPECT_FALSE(hero->IsAlive());
}

TEST_F(HighGround, ANewLevelShowsOnTheHero) {
    ServiceLocator::SendMessage(MessageID::Player::LevelUp, hero.Get(), 3);
    Wait(0.3f);
    const auto effect = hero->FindInChildren<GameplayEffect>();
    ASSERT_TRUE(effect);
    Wait(4);
    EXPECT_FALSE(hero->FindInChildren<GameplayEffect>());
    // The effect is still reachable through the earlier reference, so it was switched off rather
    // than destroyed.
    EXPECT_FALSE(effect->Sceneling()->IsActive());
}
