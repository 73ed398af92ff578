/*
 * Tests how blueprints are loaded by reference, and the pool and the vehicle handles that build on
 * this. The fixture writes small content files and makes loads wait, so a test can look at the
 * state while a load is under way and then call Arrive to let it finish. Callers count their
 * answers, which shows whether a request was answered once, at once or not at all.
 */
#include "engine/assets/ContentFixture.h"
#include "foundation/app/loading/BlueprintsManager.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/data/ObjectManager.h"

using namespace App;
using engine::Ref;

namespace {

/// A pooled instance.
class Spark final : public engine::Component, public IManagedSceneling {
    ENGINE_TYPE(Spark)
public:
    const std::string& AssetGUID() const override { return m_Guid; }
    bool IsActive() const override { return m_IsActive; }
    void Initialize(const std::string& assetGUID, const Ref<GameplayDirector>&,
                    const ReturnToCache& returnToCache) override {
        m_Guid = assetGUID;
        m_Return = returnToCache;
    }
    void Deinitialize() override { m_Return = {}; }
    // Marks itself free before it goes back to the pool. After Deinitialize there is no pool to
    // return to, hence the check.
    void Deactivate() override {
        m_IsActive = false;
        if (m_Return) m_Return(Ref<Spark>(this));
    }
    void UpdateStatus(float) override {}
    // Leaves the parent that holds waiting instances. From here on the pool treats it as taken
    // until Deactivate.
    void Spawn() {
        m_IsActive = true;
        Sceneling()->SetParent({});
        Sceneling()->SetActive(true);
    }

private:
    std::string m_Guid;
    ReturnToCache m_Return;
    bool m_IsActive = false;
};

class SparkManager final : public ObjectManager<Spark> {
    ENGINE_TYPE(SparkManager)
public:
    const engine::List<Ref<Spark>>& Objects() const { return m_Objects; }
};

using Reference = engine::AssetLink<engine::Blueprint>;
using Template = engine::Held<engine::Blueprint>;

class Templates : public ContentTest {
protected:
    Templates() {
        engine::Assets::SetWaiting(true);
        for (const char* name : {"red", "blue"})
            Write(name + std::string(".blueprint.json"), R"({"components": {"Spark": {}}})");
        // These have no Spark component: enough for plain loading, but the pool cannot use them.
        for (const char* name : {"green", "stone"}) Write(name + std::string(".blueprint.json"), "{}");
        Write("Settings/FurnitureSettings.asset", R"({"type": "FurnitureSettings"})");
        // Red has two addresses, of which the second leads nowhere. Blue has only the deformable
        // one, and Gone is disabled.
        Write("Settings/VehicleSettings.asset", R"({"type": "VehicleSettings",
            "commonCars": [{"id": "Red", "blueprintReference": "Assets/red.blueprint.json", "deformableBlueprint": "Assets/nothing"},
                           {"id": "Gone", "isDisabled": true}],
            "skateboards": [{"id": "Blue", "deformableBlueprint": "Assets/blue.blueprint.json"}]})");
    }
    static void Arrive() {
        for (int i = 0; i < 3; ++i) Step();
    }

    const Reference red{"Assets/red.blueprint.json"}, blue{"Assets/blue.blueprint.json"},
        green{"Assets/green.blueprint.json"}, missing{"Assets/missing.blueprint.json"};
};

/// Counts what it is told.
struct Caller final : engine::Object {
    int calls = 0;
    Template last;
    void OnLoaded(const Reference&, const Template& found) { ++calls, last = found; }
};

}

ENGINE_DESCRIBE(Spark) {}
ENGINE_DESCRIBE(SparkManager) {}

TEST_F(Templates, AreDeliveredByReferenceOnceToEachCallerBetweenTwoScenes) {
    const auto manager = KeyloadAssetsManager::Instance();
    EXPECT_EQ(KeyloadAssetsManager::Instance(), manager);
    Caller first, second;
    const KeyloadAssetsManager::Callback one{&first, &Caller::OnLoaded}, two{&second, &Caller::OnLoaded};
    // Asked before Initialize, the request is dropped and not kept for later: there is still no
    // call after Arrive.
    manager->GetBlueprint(red, true, one); // no scene runs
    manager->Initialize({});
    Arrive();
    EXPECT_EQ(first.calls, 0);

    manager->GetBlueprint(red, true, one);
    manager->GetBlueprint(red, false, two); // joins the load: the first request decides that it is kept
    // The same callback twice on one load is answered once.
    manager->GetBlueprint(red, true, one);
    Arrive();
    EXPECT_TRUE(first.calls == 1 && second.calls == 1 && first.last);
    manager->GetBlueprint(red, true, one);
    EXPECT_EQ(first.calls, 2); // at once

    // Each lambda is a caller of its own, and one that fails keeps nothing from the next.
    int sum = 0;
    for (const int number : {1, 10, 100})
        manager->GetBlueprint(blue, false, {&first, [&sum, number](const Reference&, const Template&) {
                                                if (number == 10) engine::Raise("a faulty caller");
                                                sum += number;
                                            }});
    Arrive();
    // 1 + 100: the caller with 10 fails, and the one after it is still served.
    EXPECT_EQ(sum, 101);

    // A failed load answers with nothing, and who tries again from inside gets another answer.
    int failures = 0;
    // Asks again only after the first failure: the second one makes the count 2 and ends the
    // chain.
    std::function<void()> ask = [&] {
        manager->GetBlueprint(missing, false, {&first, [&](const Reference&, const Template& found) {
                                                   if (!found && ++failures < 2) ask();
                                               }});
    };
    ask();
    Arrive();
    EXPECT_EQ(failures, 2);

    manager->GetBlueprint(green, true, one);
    manager->ReleaseAsset(green); // whoever still waits is forgotten
    manager->GetBlueprint(green, true, two);
    Arrive();
    // first stays at 2, because its request went with the release. second rises from 1 to 2,
    // because it asked afterwards.
    EXPECT_TRUE(first.calls == 2 && second.calls == 2);
    // red is kept, so this answer comes inside the call and the manager is shut down from within
    // its own callback. The request after it gets no answer.
    manager->GetBlueprint(red, true, {&first, [&](const Reference&, const Template&) { manager->Deinitialize(); }});
    manager->GetBlueprint(red, true, one);
    EXPECT_EQ(first.calls, 2);
}

TEST_F(Templates, PoolKeepsInstancesOfEachTemplateApartAndUsesThemAgain) {
    const auto manager = engine::Sceneling::Create("sparks")->AddComponent<SparkManager>();
    manager->Initialize({});
    const auto count = [&] { return manager->Objects().Count(); };
    manager->Register(red);
    manager->Register(red); // those on their way count
    Arrive();
    EXPECT_EQ(count(), 3);
    // The number is a total, not an addition: 3 are there, so one is made, and without a wait, as
    // the blueprint is loaded.
    manager->Register(red, 4, true);
    EXPECT_EQ(count(), 4);

    const Ref<Spark> spark = manager->GetInstance(red);
    // Asking does not reserve an instance. The same one comes back until Spawn marks it as active.
    EXPECT_EQ(manager->GetInstance(red), spark);
    EXPECT_FALSE(spark->Sceneling()->IsActive());
    EXPECT_EQ(spark->Sceneling()->Parent()->Name(), "~Cache_Sparks");
    spark->Spawn();
    EXPECT_NE(manager->GetInstance(red), spark);
    // blue was never registered, so the pool loads it inside the call. That makes 4 red ones and 1
    // blue.
    EXPECT_EQ(manager->GetInstance(blue)->AssetGUID(), blue.address);
    EXPECT_EQ(count(), 5);
    spark->Deactivate();
    EXPECT_EQ(manager->GetInstance(red), spark);

    spark->Spawn();
    spark->Sceneling()->Destroy(); // went with the one who wore it
    Arrive();
    // The destroyed instance must not be handed out, and the other red ones still serve.
    EXPECT_TRUE(manager->GetInstance(red));
    manager->Register(red, 4, true);
    EXPECT_EQ(count(), 5); // in the place of the one that went
    EXPECT_THROW(manager->GetInstance({"Assets/stone.blueprint.json"}), engine::Error);
    manager->Unregister(red);
    // Only the blue one is left: unregistering one template does not touch the others.
    EXPECT_EQ(count(), 1);
    // An empty reference gives nothing, whereas a blueprint without the component raises an error.
    EXPECT_FALSE(manager->GetInstance({}));
}

TEST_F(Templates, VehiclesLoadOnceForEachEntry) {
    const auto settings = SettingsManager::VehicleSettings();
    const auto manager = engine::Sceneling::Create("blueprints")->AddComponent<BlueprintsManager>();
    ServiceLocator::GetInput(); // wakes the bus
    manager->Initialize({});
    EXPECT_FALSE(settings->GetSettings("Gone"));

    // Gone is disabled, so the random choice among common cars can only fall on Red, and the next
    // lookup must return the very same handle.
    const auto handle = manager->GetRandomVehicleBlueprintHandle(VehicleCategory::CommonCar);
    ASSERT_TRUE(handle && handle->IsLoading());
    EXPECT_EQ(manager->GetVehicleBlueprintHandle("Red"), handle);
    int calls = 0;
    for (int i = 0; i < 2; ++i)
        handle->GetDataAsync({manager.Get(), [&](BlueprintHandle& loaded) { calls += bool(loaded.Blueprint); }});
    manager->PreLoadAllVehicles();
    manager->PreLoadAllVehicles();
    // One handle each for Red and Blue: loading all of them twice adds none, nor does the load of
    // Red already under way.
    EXPECT_EQ(manager->Vehicles().Count(), 2);
    EXPECT_TRUE(manager->GetVehicle(VehicleCategory::Skateboard, "Blue")); // is loading: ends inside the call
    Arrive();
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(handle->Blueprint->Name(), "red"); // the reference counts, not the path
    EXPECT_EQ(manager->GetVehiclesCount(VehicleCategory::CommonCar), 1);

    manager->UnloadData(BlueprintsManager::BlueprintType::Vehicle, handle);
    // The handle outlives the unloading, since the test still holds it, but it no longer has a
    // blueprint.
    EXPECT_FALSE(manager->IsBlueprintLoaded(BlueprintsManager::BlueprintType::Vehicle, settings->GetSettings("Red")) ||
                 handle->Blueprint);
}
