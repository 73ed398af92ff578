/*
 * Checks the small helpers that the rest of the game leans on. The plain tests need no scene: they
 * turn an aspect into a Ratio, look up icons, convert values and compare the exact texts of
 * errors. The tests of BasicsTest build objects and components first, so they run on the scene
 * fixture. Conversions depend on the device culture, which one test changes on its way.
 */
#include "engine/effects/Particles.h"
#include "engine/scene/Fixture.h"
#include "foundation/app/Cast.h"
#include "foundation/app/Errors.h"
#include "foundation/app/ParticleTimeScaleManager.h"
#include "foundation/app/ProductsSettings.h"
#include "foundation/app/Ratio.h"
#include "foundation/app/ValueHelper.h"
#include "world/gameplay/GameHelper.h"

using namespace App;

TEST(Basics, ScreensHaveAClass) {
    // 1.777 and 16 / 9 (about 1.7778) differ by less than 0.001 and must still give different
    // ratios, so a wide tolerance around 16:9 fails here. 1.2 and 2.9 match nothing and give
    // Undefine.
    const struct {
        float aspect;
        Ratio ratio;
    } cases[] = {{1.2f, Ratio::Undefine},        {1.5f, Ratio::Ratio_4_3},  {1.777f, Ratio::Ratio_71_40},
                 {16 / 9.0f, Ratio::Ratio_16_9}, {2.8f, Ratio::Ratio_15_6}, {2.9f, Ratio::Undefine}};
    for (const auto& c : cases) EXPECT_EQ(RatioSettingsProvider().GetRatio(c.aspect), c.ratio) << c.aspect;
}

TEST(Basics, IconsAreKnownByTheirSizeAndKind) {
    EXPECT_TRUE(IOSIconSizeTypeEX::IsTargetSize(IOSIconSizeType::px_87x87, 87, 87));
    EXPECT_FALSE(IOSIconSizeTypeEX::IsTargetSize(IOSIconSizeType::px_87x87, 87, 88));
    const IOSSettings settings;
    // Addresses are compared: GetIcons() points at the list within the settings and gives null for
    // a kind that has none.
    EXPECT_EQ(settings.GetIcons(IOSPlatformIconKind::Spotlight), &settings.SpotLightIcons());
    EXPECT_EQ(settings.GetIcons(IOSPlatformIconKind::Settings), &settings.SettingsIcons());
    EXPECT_FALSE(settings.GetIcons(IOSPlatformIconKind(9)));
}

TEST(Basics, ValueConversions) {
    EXPECT_EQ(Cast::To<int>({}, 5), 5);
    EXPECT_EQ(Cast::To<int>("7"), 7);
    EXPECT_EQ(Cast::To<int>(2.5f), 2);
    EXPECT_EQ(Cast::To<Ratio>(20), Ratio::Ratio_3_2);
    EXPECT_TRUE(Cast::To<bool>("True") && Cast::To<bool>(3) && !Cast::To<bool>("false"));
    EXPECT_EQ(Cast::To<std::string>(1.5f) + Cast::To<std::string>(true), "1.5True");
    // In German the point groups thousands and the comma starts the decimals, so "1.234,5" is
    // 1234.5. The culture stays set until the next call changes it.
    engine::SetDeviceCulture("de-DE");
    EXPECT_EQ(Cast::To<float>("1.234,5"), 1234.5f);
    engine::SetDeviceCulture("en-US");
    EXPECT_THROW(Cast::To<int>("x"), engine::Error);
    // 1e20 is far above the largest int, where a plain C++ cast would be undefined, so an error is
    // expected.
    EXPECT_THROW(Cast::To<int>(1e20f), engine::Error);
    EXPECT_EQ(EnumErrors::GetEnumNotDefinedError(Ratio(7)), "Not defined value of Enum: Ratio = 7");
    EXPECT_EQ(InterfaceErrors::GetNotImplemetInterfaceError("Car", typeid(ValueHelper)),
              "Object Name: Car does not implemets interface ValueHelper.");
    // NotGiven leaves the first axis alone, while 0 is a real value that replaces the 2 in y.
    EXPECT_EQ(ReplaceAxis(engine::Quaternion{1, 2, 3, 4}, ValueHelper::NotGiven, 0).y, 0);
}

struct BasicsTest : SceneTest {};

TEST_F(BasicsTest, VehicleThrowOutRules) {
    const auto vehicle = engine::Sceneling::Create("bicycle")->AddComponent<VehicleComponents>();
    const engine::List<VehicleType> none, cars{VehicleType::Car};
    EXPECT_TRUE(GameHelper::CanKickDriverExclude(vehicle, &none));
    EXPECT_FALSE(GameHelper::CanKickDriverExclude(vehicle, &cars));
    vehicle->type = VehicleType::Bicycle;
    vehicle->streetVehicleModesHelper = vehicle->Sceneling()->AddComponent<StreetVehicleModesHelper>();
    vehicle->streetVehicleModesHelper->SetMode(StreetVehicleMode::Player);
    // With the player on the bicycle a null list and an empty one differ: null allows the
    // throw-out, empty refuses it.
    EXPECT_TRUE(GameHelper::CanKickDriverExclude(vehicle, nullptr));
    EXPECT_FALSE(GameHelper::CanKickDriverExclude(vehicle, &none));
    vehicle->streetVehicleModesHelper->SetMode(StreetVehicleMode::AI);
    EXPECT_TRUE(GameHelper::CanKickDriverExclude(vehicle, &cars));
}

TEST_F(BasicsTest, EffectsPlayOnInAPause) {
    const auto object = engine::Sceneling::Create("effects");
    // The particles sit on a child and exist before the manager is added, so the manager has to
    // search below its own object.
    const auto below = engine::Sceneling::Create("sparks", object)->AddComponent<engine::Particles>();
    object->AddComponent<ParticleTimeScaleManager>();
    EXPECT_TRUE(below->m_IsUnscaled);
}
