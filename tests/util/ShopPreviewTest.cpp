/*
 * Checks the tool that makes the shop's preview pictures: when it may exist, that it creates and
 * saves pictures of the items, and that item names cannot lead a file elsewhere. The tool depends
 * on an environment variable, which belongs to the whole process. A test that needs the tool sets
 * it before creating anything, and the fixture removes it afterwards so that it cannot leak into
 * the next test.
 */
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "frontend/devtools/PreviewCreator.h"
#include "support/Steps.h"

using namespace App;
using GUI::Shop::PreviewCreator, GUI::Shop::PreviewItem;
using engine::Ref, engine::Sceneling;

namespace {

class ShopPictures : public testing::Test {
protected:
    ~ShopPictures() override {
        unsetenv("VANDREL_AUTHORING");
        engine::Loop::ShutDown();
    }
    static void Step(int frames) {
        while (frames--) engine::Loop::Step(0.05);
    }
    static engine::List<std::string> Shown() {
        engine::List<Ref<PreviewItem>> entries;
        engine::Scenes::FindAll(entries);
        engine::List<std::string> names;
        for (const auto& entry : entries) names.Add(entry->ToText());
        return names;
    }
    static void Click(const Ref<Sceneling>& tool, const char* button) {
        tool->FindDeep(button)->FindComponent<engine::Button>()->Click();
    }
};

}

TEST_F(ShopPictures, AreMadeForAuthorsOnly) {
    // The variable is not set here, so the object is already gone when Instantiate returns,
    // without a frame in between.
    const auto tool =
        engine::Assets::Load<engine::Blueprint>("Assets/devtools/PreviewCreator.blueprint.json")->Instantiate();
    EXPECT_FALSE(tool);
}

TEST_F(ShopPictures, ShowEveryItemAndAreSaved) {
    setenv("VANDREL_AUTHORING", "1", 1);
    engine::Assets::SetWaiting(true);
    if (!engine::Window::IsOpen()) engine::Window::Open({.isHeadless = true});
    engine::Window::SetSize(1280, 720);
    engine::Scenes::Load("Assets/scenes/previews.scene.json");
    Step(3);
    const auto tool = engine::Scenes::Find<PreviewCreator>()->Sceneling();
    Click(tool, "create");
    // Sixty frames of 0.05 give the tool three seconds to finish its pictures.
    Step(60);
    const auto all = Shown();
    EXPECT_GE(all.Count(), 3);
    EXPECT_EQ(all[0], "Vehicle.Hatchback");
    support::SaveScreenshot("preview");

    const auto entry = tool->FindInChildren<PreviewItem>();
    const engine::Picture picture = entry->Data.Sprite->Texture()->ReadPicture();
    int opaque = 0;
    // Four bytes make a pixel and the fourth is its opacity, hence the start at 3. Between a tenth
    // and nine tenths of 65536 pixels must be opaque, that is 6554 to 58981, so the picture is
    // neither empty nor filled to the edges.
    for (size_t i = 3; i < picture.pixels.size(); i += 4) opaque += picture.pixels[i] > 128;
    EXPECT_GT(opaque, 256 * 256 / 10);
    EXPECT_LT(opaque, 256 * 256 * 9 / 10);

    Click(tool, "save");
    EXPECT_TRUE(
        std::filesystem::exists(engine::Platform::DataFolder() / "Textures/Vehicles/Car/Vehicle.Hatchback.png"));

    entry->FindComponent<engine::Button>()->Click(); // from now on this one alone
    // Creating again replaces the former entries, so the list holds exactly the chosen one.
    Click(tool, "create");
    Step(60);
    EXPECT_EQ(Shown(), engine::List<std::string>{"Vehicle.Hatchback"});
}

TEST_F(ShopPictures, NamesOfItemsStayInTheirFolder) {
    setenv("VANDREL_AUTHORING", "1", 1);
    const auto creator = Sceneling::Create("Tool")->AddComponent<PreviewCreator>();
    WeaponSettingsItem weapon;
    // As part of a path this ID would climb two folders up. Saving must throw instead of writing
    // there.
    weapon.SetID("../../gun");
    EXPECT_ANY_THROW(creator->SaveSpriteAsPng(&weapon, {}, "", -1));
    EXPECT_EQ(creator->GetCategoryName({}), "Unknown Category");
}
