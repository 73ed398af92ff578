/*
 * Checks the looks that hits leave on people and things: material overrides, overlays, timed
 * effects, a hydrant's jet and the underwater view. The tests put an effect on a host, end it in
 * an awkward order or by despawning the host, and then compare materials, scale or camera effects
 * with the state before. Pooled effects are requested a second time to see that nothing of their
 * first use remains.
 */
#include "Range.h"
#include "engine/audio/AudioListener.h"
#include "engine/render/Renderer.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/damage/MaterialOverride.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/ImageEffectCam.h"
#include "world/projectiles/effects/AddMaterialOnHitEffect.h"
#include "world/projectiles/effects/HydrantWater.h"
#include "world/projectiles/effects/SpawnTimed.h"

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

class LooksTest : public Range {
protected:
    static Ref<engine::Renderer> Skin(const Ref<Agent>& person) {
        return person->Sceneling()->FindDeep("Body")->FindComponent<engine::Renderer>();
    }
};

TEST_F(LooksTest, OverridesAndOverlaysEndInAnyOrderAndWithADespawn) {
    const auto person = Target({0, 0, 4});
    const auto skin = Skin(person);
    const auto own = skin->Materials();
    const auto first = engine::Assets::Load<engine::Material>("Assets/effects/emissive.material");
    const auto second = engine::Assets::Load<engine::Material>("Assets/templates/thrown/ghost.material");

    // Two overrides lie on the same skin with an overlay added between them. They are taken off in
    // the order they were put on, not in reverse, which is the harder case.
    MaterialOverride below, above;
    below.Apply(person->Sceneling(), first);
    AddMaterialOnHitEffect::Overlays overlays;
    AddMaterialOnHitEffect::Cover(director->EffectsManager(), Template("overlays/frost").Load(), person->Sceneling(),
                                  overlays);
    above.Apply(person->Sceneling(), second);
    below.Restore();
    // Ending the lower override must not disturb the upper one, so the first slot still shows the
    // second material.
    EXPECT_EQ(skin->Materials()[0], second);
    above.Restore();
    // The upper override was applied over the first material, yet it must give back the person's
    // own one, because the lower override has ended in the meantime.
    EXPECT_EQ(skin->Materials()[0], own[0]);
    // The overlay is one more material after the person's own, and it outlives both overrides.
    EXPECT_EQ(skin->Materials().Count(), own.Count() + 1);
    StepSeconds(0.5f);
    Photo("look_frost", {1, 1.4f, 1.8f}, {0, 1, 4});
    // Hiding does not have to take the material off at once, hence the wait of up to 4 seconds.
    for (const auto& overlay : overlays) overlay->SetVisible(false);
    EXPECT_TRUE(StepUntil([&] { return skin->Materials() == own; }, 4));

    below.Apply(person->Sceneling(), first);
    AddMaterialOnHitEffect::Cover(director->EffectsManager(), Template("overlays/embers").Load(), person->Sceneling(),
                                  overlays);
    person->Despawn();
    StepFrames(2);
    EXPECT_TRUE(skin->Materials() == own);
    // Restore was not called this time, so the despawn itself must have ended the override.
    EXPECT_FALSE(below.IsActive());
}

TEST_F(LooksTest, ABeamLightsAWallOnlyWhereItHitsAndABodyWhole) {
    const auto person = Target({0, 0, 4})->Sceneling();
    const auto crate = Place("Assets/templates/breakable/crate.blueprint.json", {3, 0, 4}, 90);
    for (const char* name : {"frost", "embers", "energy"}) {
        for (const auto& target : {person, crate}) {
            SCOPED_TRACE(testing::Message() << name << " on " << target->Name());
            AddMaterialOnHitEffect::Overlays overlays;
            // The hit names a collider, an object and a point. With these a target may get a spot
            // around the point instead of a cover over the whole mesh, and the crate and the
            // person are expected to differ in that.
            AddMaterialOnHitEffect::Cover(director->EffectsManager(), Template(std::string("overlays/") + name).Load(),
                                          target, overlays,
                                          {.collider = target->FindInChildren<engine::Collider>(),
                                           .object = target,
                                           .point = target->Position()});
            ASSERT_FALSE(overlays.IsEmpty());
            const Vector3 wandered = target->Position() + Vector3{0, 0.5f, 0.2f};
            overlays[0]->MoveSpot(wandered);
            const auto mesh = overlays[0]->Sceneling()->Parent();
            // The overlay sits under the mesh it covers, and its material is the last one on that
            // mesh's renderer.
            const auto& look = mesh->FindComponent<engine::Renderer>()->Materials().Last()->Values();
            ASSERT_EQ(look.Has("_DecalMatr"), target == crate);
            // The matrix is in the space of the mesh, so its translation is turned into a world
            // point before it is compared with the place the spot was moved to.
            if (target == crate)
                EXPECT_LT(Distance(mesh->PointToWorld(look.GetMatrix("_DecalMatr").Translation()), wandered), 0.01f);
            // The same two targets serve all three names, so the overlays are ended before the
            // next one is put on.
            for (const auto& overlay : overlays) overlay->Deactivate();
        }
    }
}

TEST_F(LooksTest, ATimedEffectGoesBackWithItsHostAndIsUsedAgain) {
    const auto blueprint = Template("thrown/blood").Load();
    const auto person = Target({0, 0, 4});
    const auto effect = SpawnTimed(blueprint, person->Position(), {}, 30, {.scale = 2, .parent = person->Sceneling()});
    // The effect was given 30 seconds, so if it is free one frame later, that is due to its host's
    // despawn and not to its time running out.
    person->Despawn();
    StepFrames();
    EXPECT_EQ(SpawnTimed(blueprint, Origin, {}, 1), effect);
    // The first use had scale 2. The second gives no scale and must get 1, not what was left over.
    EXPECT_EQ(effect->Scale(), Vector3::One);
    StepSeconds(1.1f);
    EXPECT_FALSE(effect->IsActive());
}

TEST_F(LooksTest, AHydrantKnocksOverWhoStandsInItsJet) {
    const auto person = Target({0, 0, 8});
    // The hydrant stands 0.45 in front of the person.
    director->EffectsManager()->GetEffect(Template("effects/hydrant").Load())->Activate(Origin + Vector3{0, 0, 7.55f});
    EXPECT_TRUE(StepUntil([&] { return Ragdoll(person)->Ragdolled(); }, 3));
    StepSeconds(0.8f);
    Photo("look_hydrant", {5, 2, 2}, {0, 2, 8});
    EXPECT_TRUE(StepUntil([&] { return Shown<HydrantWaterEffect>() == 0; }, 25));
}

TEST_F(LooksTest, TheViewUnderWaterFollowsTheOptionsAndEndsAboveIt) {
    struct Case {
        int quality;
        bool hasEffects;
    };
    const auto camera = director->Camera();
    const auto view = camera->FindComponent<ImageEffectCam>();
    // A reference, so the assignments below change the live options and not a copy.
    auto& options = director->Saves()->settingsSave;
    float plain = 0; // saturation without effects
    for (const Case& option : {Case{0, true}, {2, false}, {2, true}}) {
        // The trace packs both options into one number: quality 2 with effects reads 12, without
        // them 2.
        SCOPED_TRACE(option.quality + 10 * option.hasEffects);
        options.graphicQuality = option.quality;
        options.enableImageEffecs = option.hasEffects;
        view->UnderWaterOn();
        view->SetEnabled(false); // or it would notice that the camera is in the air
        StepFrames();
        EXPECT_EQ(camera->Effects().underwater, option.quality > 0);
        // Quality 0 has no underwater effect and lowers the saturation instead.
        EXPECT_EQ(camera->Effects().saturation < 1, option.quality == 0);
        EXPECT_TRUE(camera->FindComponent<engine::AudioLowPass>()->IsEnabled());
        Screenshot("look_water_" + std::to_string(option.quality));

        view->SetEnabled(true);
        // Once enabled again, the component finds the camera above the water and ends the look by
        // itself.
        StepSeconds(0.2f);
        EXPECT_FALSE(view->IsUnderwaterLookOn());
        EXPECT_EQ(camera->Effects().blur, 0);
        // The first case has quality 0 and so gives the plain value. The two later ones are
        // measured against it, and just the last, with quality 2 and effects, may exceed it.
        if (plain == 0) plain = camera->Effects().saturation;
        EXPECT_EQ(camera->Effects().saturation > plain, option.quality > 0 && option.hasEffects);
        EXPECT_FALSE(camera->FindComponent<engine::AudioLowPass>()->IsEnabled());
    }
}
