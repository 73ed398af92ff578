/*
 * Checks that a material file written into the fixture's folder loads with its name, queue,
 * keywords and values, and that faulty ones give no material and log the reason. The fixture moves
 * the asset root to that folder and links the shaders into it, so that the files written here can
 * name them. Each faulty text is then loaded against a cleared log.
 */
#include "engine/assets/ContentFixture.h"
#include "engine/render/Material.h"

using namespace engine;

class Materials : public ContentTest {
protected:
    Materials() {
        engine::Assets::SetRoot({});
        // The path must be read before the root moves to the test's folder, or the link would
        // point at itself.
        const std::filesystem::path shaders = engine::Assets::Root() / "shaders";
        engine::Assets::SetRoot(m_Folder);
        std::filesystem::create_directories(m_Folder);
        std::filesystem::create_directory_symlink(shaders, m_Folder / "shaders");
    }
};

TEST_F(Materials, ComeFromFiles) {
    Write(
        "glass.material",
        R"({"shader": "World", "blend": "Alpha", "queue": 3000, "keywords": ["FADE"], "values": {"_Color": [1, 0.5, 0], "_Gloss": 0.25}})");
    const Held<Material> glass = Assets::Load<Material>("Assets/glass.material");
    ASSERT_TRUE(glass);
    EXPECT_EQ(glass->Name(), "glass");
    EXPECT_EQ(glass->Queue(), 3000);
    EXPECT_TRUE(glass->IsKeywordEnabled("FADE"));
    // Three numbers are enough for a colour: the fourth, alpha, becomes 1.
    EXPECT_EQ(glass->MainColor(), (Color{1, 0.5f, 0, 1}));
    EXPECT_EQ(glass->Values().GetFloat("_Gloss"), 0.25f);
    EXPECT_EQ(m_Log, "");
    const std::pair<std::string, std::string> cases[] = {
        {"{}", "\"shader\" must name"},
        {R"({"shader": "Nowhere"})", "Nowhere"},
        {R"({"shader": "World", "values": {"_MainTex": "Assets/gone.png"}})", "the texture cannot be loaded"},
        {R"({"shader": "World", "values": {"_Color": [1]}})", "two to four numbers"},
        {R"({"shader": "World", "colour": 1})", "a material has no such part"},
    };
    int number = 0;
    for (const auto& [text, fault] : cases) {
        const std::string file = "bad" + std::to_string(number++) + ".material";
        Write(file, text);
        m_Log.clear();
        EXPECT_FALSE(Assets::Load<Material>("Assets/" + file));
        EXPECT_NE(m_Log.find(fault), std::string::npos) << text << "\n" << m_Log;
    }
}
