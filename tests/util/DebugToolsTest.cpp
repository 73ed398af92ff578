/*
 * Tests the developer tools: a camera flight that measures frame rates, an object switcher,
 * screenshots, an event counter, a button and an editor for quality schemes. Most tools are built
 * from JSON in which "#name" refers to a child, then stepped a number of frames and judged by
 * their texts or by which objects are active. The expected times and rates fit a step of 0.05
 * seconds, so 20 steps make a second.
 */
#include "SmallScene.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "frontend/devtools/DebugSensor.h"
#include "frontend/devtools/EasyButton.h"
#include "world/gameplay/QualitySchemeManager.h"

using namespace App;
using engine::Input, engine::KeyCode, engine::Ref, engine::Sceneling, engine::Vector3;

namespace {

class DebugTools : public SmallScene {
protected:
    DebugTools() {
        if (!engine::Window::IsOpen()) engine::Window::Open({.isHeadless = true});
    }
    // These settings and keys are global and would otherwise carry over into the next test.
    ~DebugTools() override {
        engine::Physics::SetSimulating(true);
        engine::Quality::Current().frameRate = 0;
        Input::ReleaseAll();
    }
    static std::string TextOf(const Ref<Sceneling>& object, const char* child) {
        return object->FindChild(child)->FindComponent<engine::Text>()->GetText();
    }
};

}

TEST_F(DebugTools, FliesPastThePointsAndReports) {
    const auto tool = AddFrom(R"({
        "components": {"FlyThroughBenchmark": {"UI": "#results", "frameCount": "#frames/Text", "averageFps": "#average/Text", "minMaxFPS": "#range/Text",
            "cameraSpeed": 1, "camera": "#eye", "pathPoints": ["#a", "#b", "#c", "#d"]}},
        "children": {
            "results": {"children": {"frames": {"components": {"RectTransform": {}, "Text": {}}}, "average": {"components": {"RectTransform": {}, "Text": {}}},
                                     "range": {"components": {"RectTransform": {}, "Text": {}}}}},
            "eye": {}, "a": {}, "b": {"position": [0, 0, 10], "rotation": [0, 90, 0]}, "c": {"position": [10, 0, 10]}, "d": {"position": [20, 0, 10]}}})");
    const auto eye = tool->FindChild("eye"), results = tool->FindChild("results");
    const auto place = [&](float x, float z) { return Distance(eye->Position(), Vector3(x, 0, z)) < 0.01f; };
    Step(3);
    EXPECT_TRUE(place(0, 0)); // waits for the start
    tool->Send("Begin");
    EXPECT_FALSE(results->IsActive());
    Step(10);
    // The path is curved; a straight one would be at (0, 5) halfway to b. The numbers fit a
    // quadratic curve from a to the middle of b and c, bent towards b: a quarter of (0, 0), half
    // of (0, 10) and a quarter of (5, 10) make (1.25, 7.5).
    EXPECT_TRUE(place(1.25f, 7.5f)) << eye->Position().x << ' ' << eye->Position().z;
    Step(10);
    EXPECT_TRUE(place(5, 10)); // the middle of b and c
    Step(20);
    EXPECT_TRUE(place(15, 10)); // the middle of the last two
    Step(2);
    EXPECT_TRUE(results->IsActive());
    // Of the 42 steps since Begin, 41 are counted.
    EXPECT_EQ(TextOf(results, "frames"), "Total Frames: 41");
    EXPECT_EQ(TextOf(results, "average"), "Average FPS: 20");
    // All steps last equally long, so the slowest and the fastest match the average.
    EXPECT_EQ(TextOf(results, "range"), "Min: 20 Max: 20");
}

TEST_F(DebugTools, ShowsOneObjectAtATime) {
    const auto tool = AddFrom(
        R"({"components": {"SwitchOnOffArray": {"switchObject": ["#a", "#b"], "timeToSwitch": 1}}, "children": {"a": {}, "b": {}}})");
    std::string shown;
    // Notes which child is active, then lets a second pass. The first look comes after two steps
    // and finds neither; then a, b and a take turns.
    for (int i = 0; i < 4; ++i, Step(20)) {
        if (i == 0) Step(2);
        for (const auto& child : tool->Children()) shown += child->IsActive() ? child->Name() : "";
        shown += '.';
    }
    EXPECT_EQ(shown, ".a.b.a.");
}

TEST_F(DebugTools, SavesPicturesWithAndWithoutTheInterface) {
    // The stored number goes into the file name and is counted up afterwards, hence 7 in the name
    // and 8 at the end.
    engine::Preferences::Shared().SetInt("number", 7);
    const auto gui = Sceneling::Create("Screens");
    gui->SetTag("gui");
    AddFrom(R"({"components": {"takeScreenShot": {}}})");
    // Lets the tool run a frame before the key goes down.
    Step();
    Input::Simulate(KeyCode::F, true);
    Step();
    EXPECT_TRUE(gui->IsActive());
    const auto file = engine::Platform::DataFolder() / "Vandrel_ScreenShot-1920X1080-7.png";
    EXPECT_TRUE(std::filesystem::exists(file));
    EXPECT_EQ(engine::Preferences::Shared().GetInt("number"), 8);
    // A picture left behind would satisfy the check in the next run, even if none was saved.
    std::filesystem::remove(file);
}

TEST_F(DebugTools, CountsEventsInQuickSuccession) {
    const auto sensor =
        AddFrom(R"({"components": {"RectTransform": {}, "Text": {}, "DebugSensor": {"text": "#/Text"}}})");
    const auto text = sensor->FindComponent<engine::Text>();
    EXPECT_FALSE(text->IsEnabled());
    DebugSensor::Show(1);
    Step(10);
    DebugSensor::Show(1);
    Step(15);
    // This is 25 steps after the first event but 15 after the second. The text is still there, so
    // the second event has started its time anew.
    EXPECT_TRUE(text->IsEnabled() && text->GetText() == "2");
    Step(6);
    EXPECT_FALSE(text->IsEnabled());
    // Once the text has gone, counting begins again at 1.
    DebugSensor::Show(1);
    EXPECT_EQ(text->GetText(), "1");
}

TEST_F(DebugTools, AButtonCountsAsPressedForAMomentOnly) {
    const auto button = Add<Util::EasyButton>();
    button->OnPointerDown({});
    Step(3);
    // Both answers are yes after 3 steps. After 5, Pressed has run out while RealPressed lasts
    // until the pointer is lifted.
    EXPECT_TRUE(button->Pressed() && button->RealPressed());
    Step(2);
    EXPECT_TRUE(!button->Pressed() && button->RealPressed());
    button->OnPointerUp({});
    EXPECT_FALSE(button->RealPressed());
}

TEST_F(DebugTools, ChangesWhatTheCityHolds) {
    static constexpr const char* names[] = {"maxHumans",        "despawnDistHumans", "objMaxDist",
                                            "minDistance",      "maxDistance",       "destroyDistance",
                                            "maxBikeCount",     "maxVehicleCount1",  "maxVehicleCount2",
                                            "maxVehicleCount3", "minRouteCount1",    "minRouteCount2"};
    std::string fields, children;
    // Gives each name a text and two buttons: maxBikeCount gets the children maxBikeCount,
    // maxBikeCountP and maxBikeCountM. The last entries end in a comma too, which AddFrom has to
    // accept.
    for (const std::string name : names) {
        fields += "\"" + name + "\": \"#" + name + "/Text\", \"" + name + "Plus\": \"#" + name + "P/Button\", \"" +
                  name + "Minus\": \"#" + name + "M/Button\",";
        children += "\"" + name + R"(": {"components": {"RectTransform": {}, "Text": {"m_Text": ""}}},)";
        for (const char* side : {"P", "M"})
            children += "\"" + name + side + R"(": {"components": {"RectTransform": {}, "Button": {}}},)";
    }
    const auto tool =
        AddFrom("{\"components\": {\"QualitySchemeTweakerTool\": {" + fields + "}}, \"children\": {" + children + "}}");
    const auto manager =
        AddFrom(R"({"components": {"QualitySchemeManager": {"schemes": "Assets/Settings/QualitySchemes.asset"}}})")
            ->FindComponent<QualitySchemeManager>();
    Run();
    // A reference into the manager, so the values set here are the ones that the buttons change.
    QualityScheme& scheme = manager->GetScheme();
    scheme.humanSpawn.DespawnDistance = 5;
    scheme.vehicleSpawn.maxBikeCount = 2;
    const auto click = [&](const char* button) { tool->FindChild(button)->FindComponent<engine::Button>()->Click(); };
    // Distances change by 10 and stop at 0: 5 becomes 0, not -5, and the click on plus then makes
    // it 10. The bike count goes up by 1, from 2 to 3.
    click("despawnDistHumansM");
    EXPECT_EQ(TextOf(tool, "despawnDistHumans"), "0");
    click("despawnDistHumansP");
    click("maxBikeCountP");
    EXPECT_TRUE(scheme.humanSpawn.DespawnDistance == 10 && scheme.vehicleSpawn.maxBikeCount == 3);
    EXPECT_EQ(TextOf(tool, "maxBikeCount"), "3");
}
