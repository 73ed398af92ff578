/*
 * Checks how the chosen graphics options reach the engine: shared quality settings, which objects
 * stay in a scene, how far cameras see, whether depth is drawn and how the picture is graded.
 * Objects are added by type or from JSON, options are set through Options(), and Run, Step or a
 * direct call lets the components act on them. Quality::Current() is one process-wide object, so
 * the fixture copies it before a test and puts the copy back afterwards. The startup tier is not
 * part of that copy; the test that changes it restores it itself.
 */
#include "engine/render/Quality.h"
#include "SmallScene.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/settings/QualityManager.h"
#include "world/rendering/PostEffects.h"
#include "world/rendering/quality/DayNightGradon.h"
#include "world/rendering/quality/HeightBasedQualityManager.h"
#include "world/rendering/quality/ImageEffectSettings.h"

ENGINE_DESCRIBE(App::SmallSceneRoot) {}

using namespace App;
using engine::Quality, engine::Ref, engine::Sceneling;

namespace {

class GraphicsChoice : public SmallScene {
protected:
    ~GraphicsChoice() override { Quality::Current() = before; }
    // Copied while the fixture is constructed, before a test can change anything. The destructor
    // above runs ahead of the one of SmallScene, so the scene is taken down with the old settings
    // already back.
    Quality before = Quality::Current();
};

}

TEST_F(GraphicsChoice, LevelsAndTiers) {
    Quality& quality = Quality::Current();
    quality.detailBias = 1;
    const auto manager = Add<QualityManager>();
    // The rows share one manager and depend on their order. Level 0 raises the base bias from 1 to
    // 1.35, and it stays there when level 3 is chosen again in the last row. Shadows need both
    // level 3 and the flag.
    const struct {
        float level;
        bool hasShadows;
        float bias, base;
        Quality::Shadows shadows;
    } levels[] = {{3, true, 2.5f, 1, Quality::Shadows::All},      {3, false, 2.5f, 1, Quality::Shadows::Off},
                  {2, true, 2.1f, 1, Quality::Shadows::Off},      {1, true, 1.9f, 1, Quality::Shadows::Off},
                  {0, true, 1.35f, 1.35f, Quality::Shadows::Off}, {3, true, 2.5f, 1.35f, Quality::Shadows::All}};
    for (const auto& c : levels) {
        // Set anew for each row so that the expected 0 proves the manager switched it off.
        quality.antiAliasing = 4;
        manager->SetQualityLevel(c.level, c.hasShadows);
        EXPECT_TRUE(quality.detailBias == c.bias && manager->BaseLodBias() == c.base && quality.shadows == c.shadows &&
                    quality.antiAliasing == 0)
            << c.level;
    }

    const int startedWith = GraphicsTierSetting::StartupTier;
    // A 9 in the table means that the tier is left untouched. Startup tier 0 allows no change and
    // 1 allows only the lowest choice. From 2 upwards a choice is lowered by one but not below 0,
    // so 3 gives 2; the largest int checks that there is no upper limit to trip over.
    const struct {
        int startup;
        std::array<int, 4> tiers;
    } tiers[] = {
        {0, {9, 9, 9, 9}}, {1, {0, 9, 9, 9}}, {2, {0, 0, 1, 2}}, {std::numeric_limits<int>::max(), {0, 0, 1, 2}}};
    for (const auto& c : tiers)
        for (int chosen = 0; chosen < 4; ++chosen) {
            GraphicsTierSetting::StartupTier = c.startup;
            quality.tier = 9;
            GraphicsTierSetting::SetTier(chosen);
            EXPECT_EQ(quality.tier, c.tiers[chosen]) << c.startup << ' ' << chosen;
        }
    GraphicsTierSetting::StartupTier = startedWith;
}

TEST_F(GraphicsChoice, ObjectsLeaveScenesOfOtherQualities) {
    // Quality 1 counts as Medium: an object that needs at least High has to go, and one that needs
    // Medium stays.
    Options().graphicQuality = 1;
    Options().enableDepthBuffer = false;
    const auto high = AddFrom(R"({"components": {"GraphicsQualityDrivenObject": {"minAllowedQuality": "High"}}})");
    const auto medium = AddFrom(R"({"components": {"GraphicsQualityDrivenObject": {"minAllowedQuality": "Medium"}}})");
    const auto besideTheRoot =
        AddFrom(R"({"components": {"GraphicsQualityDrivenObject": {"minAllowedQuality": "High"}}})");
    // Without a parent it no longer hangs below the root of the scene, yet it must be removed like
    // the others.
    besideTheRoot->SetParent({});

    using Listed = GraphicsQualitiesDrivenObject;
    const auto add = [&](engine::List<GraphicsQuality> allowed, Listed::DepthUsability depth) {
        const auto object = Add<Listed>();
        object->AllowedInQualities = std::move(allowed);
        object->DepthSettings = depth;
        // Starts switched off, so the check at the end shows that an object which may stay gets
        // its renderer switched on.
        object->Sceneling()->AddComponent<engine::MeshRenderer>()->SetEnabled(false);
        return object;
    };
    // The quality is Medium and the depth buffer is off. The first object ignores depth and the
    // second wants it off, so both stay. The third needs depth, and the fourth has an empty list,
    // which allows no quality at all.
    const auto kept = add({GraphicsQuality::Medium}, Listed::DepthUsability::IgnoreDepthSettings);
    const auto keptWithout = add({GraphicsQuality::Low, GraphicsQuality::Medium}, Listed::DepthUsability::DepthOff);
    const auto needsDepth = add({GraphicsQuality::Medium}, Listed::DepthUsability::DepthOn);
    const auto nowhere = add({}, Listed::DepthUsability::IgnoreDepthSettings);
    Run();
    EXPECT_TRUE(medium && !high && !besideTheRoot);
    EXPECT_TRUE(kept && keptWithout && !needsDepth && !nowhere);
    EXPECT_TRUE(kept->FindComponent<engine::MeshRenderer>()->IsEnabled());
}

TEST_F(GraphicsChoice, CamerasSeeFartherFromAbove) {
    // Sight and detail bias are set before Run, since the values checked below build on them: a
    // far plane of 300 and a bias of 2.
    Options().sightSetting = 0.5f;
    Quality::Current().detailBias = 2;
    const auto camera = Sceneling::Create("Eye")->AddComponent<engine::Camera>();
    camera->Sceneling()->SetTag("MainCamera");
    Sceneling::Create("Screens")->AddComponent<MvcApp>();
    Add<QualityManager>();
    const auto levels = AddFrom(R"({
        "components": {"HeightBasedQualityManager": {"groundLevel": "#ground", "skyLevel": "#sky", "lodBiasFactor": 1, "farClipFactor": 100}},
        "children": {"ground": {"position": [0, 10, 0]}, "sky": {"position": [0, 110, 0]}}})");
    Run();
    // The factor is the height between ground at 10 and sky at 110, held within 0 and 1. At 60 it
    // is (60 - 10) / 100 = 0.5, which gives a far plane of 350 and a bias of 2.5; 0 lies below the
    // ground and 500 above the sky.
    for (const auto& [height, factor] : {std::pair(0.0f, 0.0f), {60, 0.5f}, {500, 1}}) {
        camera->Sceneling()->SetPosition({0, height, 0});
        Step(5);
        EXPECT_FLOAT_EQ(camera->Far(), 300 + 100 * factor) << height;
        EXPECT_FLOAT_EQ(Quality::Current().detailBias, 2 + factor) << height;
    }
    Options().sightSetting = 0;
    // Sky and ground now share one height, so the span to divide by is zero. The camera is still
    // at 500 and must get a plain finite value.
    levels->Child(1)->SetPosition({0, 10, 0}); // no height to speak of
    Step();
    EXPECT_FLOAT_EQ(camera->Far(), 60);
}

TEST_F(GraphicsChoice, DepthIsDrawnForWaterOnly) {
    // Depth needs quality 3, the option and water together. Each row after the first takes away
    // one of them.
    const struct {
        int quality;
        bool isDepthOn, hasWater, isDrawn;
    } cases[] = {{3, true, true, true}, {2, true, true, false}, {3, false, true, false}, {3, true, false, false}};
    Run();
    for (const auto& c : cases) {
        Options().graphicQuality = c.quality;
        Options().enableDepthBuffer = c.isDepthOn;
        const auto water = c.hasWater ? AddFrom(R"({"components": {"Water": {}}})") : Ref<Sceneling>();
        const auto camera = AddFrom(R"({"components": {"Camera": {}, "DepthTextureForce": {}}})");
        // The scene is already running when the camera is added, so its component is registered by
        // hand. The water is created before that.
        director->Register(Ref<IGameplayObject>(camera->FindComponent<GameplayObject>().Get()));
        EXPECT_EQ(camera->FindComponent<engine::Camera>()->HasDepthTexture(), c.isDrawn) << c.quality;
        // Removed at once, not at the end of a frame, so that the next row does not find water
        // left over from this one.
        if (water) water->DestroyNow();
    }
}

TEST_F(GraphicsChoice, GradingFollowsTheOptions) {
    const auto effects = Add<ColorGrading>()->Sceneling();
    const auto grading = effects->FindComponent<ColorGrading>();
    const auto camera = effects->AddComponent<engine::Camera>();
    const auto post = effects->AddComponent<MobilePostProcessing>();
    effects->AddComponent<FixedSceneGradonSettings>();
    const auto cutScene = effects->AddComponent<IntroCameraImageEffects>();
    // The option is held between 0.75 and 1.25: 7 comes out as 1.25, and -1 further down as 0.75.
    Options().exposureMultiplier = 7;
    Options().graphicQuality = 0;
    Options().enableImageEffecs = false;
    Run();
    EXPECT_FLOAT_EQ(grading->ExposureMultiplier, 1.25f);
    EXPECT_TRUE(!grading->IsEnabled() && !post->IsEnabled());
    Options().exposureMultiplier = -1;
    // A changed exposure option is taken over when this message arrives; no frame has to pass.
    ServiceLocator::SendMessage(MessageID::GUI::ExposureChanged, nullptr);
    EXPECT_FLOAT_EQ(grading->ExposureMultiplier, 0.75f);
    Options().graphicQuality = 1;
    // The image effects option is still off here. The cut scene's calls switch the post-processing
    // off and on, while the grading stays on at quality 1.
    cutScene->DisableAll();
    EXPECT_TRUE(grading->IsEnabled() && !post->IsEnabled());
    cutScene->EnableAll();
    EXPECT_TRUE(post->IsEnabled());
    Step();
    EXPECT_FLOAT_EQ(camera->Effects().exposure, 0.75f);
    // The camera got its exposure during the frame above. Disabling the grading puts it back to
    // the neutral 1 immediately.
    grading->SetEnabled(false);
    EXPECT_FLOAT_EQ(camera->Effects().exposure, 1);
}

TEST_F(GraphicsChoice, GradingFollowsTheSun) {
    const auto grading = Add<DayNightGradon>();
    // Angles wrap around: 360 equals 0, -15 equals 345, and 720 + 300 equals 300. Values between
    // the fixed points are blended, so at 5 degrees the blend is half of the 0.33 at 0.
    const struct {
        float angle, blend, exposure;
    } cases[] = {{0, 0.33f, 0.7f}, {360, 0.33f, 0.7f},  {5, 0.165f, 0.7f},   {25, 0, 0.75f},
                 {65, 0, 0.85f},   {100, 0, 0.9f},      {150, 0, 0.8f},      {205, 0.5f, 0.75f},
                 {300, 1, 0.7f},   {345, 0.5f, 0.725f}, {-15, 0.5f, 0.725f}, {720 + 300, 1, 0.7f}};
    for (const auto& c : cases) {
        EXPECT_NEAR(grading->BlendAt(c.angle), c.blend, 1e-4f) << c.angle;
        EXPECT_NEAR(grading->ExposureAt(c.angle), c.exposure, 1e-4f) << c.angle;
    }
    // The effects lie on the camera, the sun elsewhere.
    const auto camera = AddFrom(
        R"({"components": {"ColorGrading": {}, "MobilePostProcessing": {}, "ImageEffectCam": {"mPp": "#/MobilePostProcessing"}}})");
    // This JSON names the light but not the camera, so the script has to find the effects by
    // itself. At 300 degrees the blend is 1, as in the table.
    AddFrom(
        R"({"components": {"RotateLight": {"rotationAngle": 300}, "DayNightGradon": {"rotateLight": "#/RotateLight"}}})");
    Step();
    EXPECT_FLOAT_EQ(camera->FindComponent<MobilePostProcessing>()->BloomAmount, 0.8f);
}
