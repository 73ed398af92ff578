/*
 * Asks three shaders for their rainy variant under every combination of six optional keyword
 * groups, 3 * 64 in all.
 */
#include "engine/render/Shader.h"
#include "rendering/scenery/SmallScene.h"

struct WetShaders : SmallScene {};

// Rain meets every material, and the variant of a rare one is first compiled when it comes into view.
TEST_F(WetShaders, CompileWithEveryLightAndGloss) {
    support::OpenWindow(320, 180);
    // Each entry is switched as a whole, so the two light volume keywords never appear apart.
    const std::vector<engine::Name> optional[] = {{"GLOSS"},
                                                  {"LAMPS"},
                                                  {"SHADOWS"},
                                                  {"_Zt_LIGHTSMAP_ON", "LIGHT_VOLUME_LIT"},
                                                  {"_Zt_SKYOCCLUSION_ON"},
                                                  {"DN_SHADER_QUALITY_HIGH"}};
    for (const char* name : {"World", "Ground", "Wall"}) {
        const auto shader = engine::Shader::Find(name);
        // Each bit of the mask stands for one group: mask 5 is binary 101 and adds GLOSS and
        // SHADOWS, mask 0 adds none.
        for (uint32_t mask = 0; mask < 1u << std::size(optional); ++mask) {
            std::vector<engine::Name> keywords{"_Zt_WEATHER_SYSTEM_ON", "WET_WEATHER"};
            for (size_t i = 0; i < std::size(optional); ++i)
                if (mask >> i & 1) keywords.insert(keywords.end(), optional[i].begin(), optional[i].end());
            EXPECT_TRUE(shader->Variant(0, shader->KeywordBits(keywords))) << name << ", " << mask;
        }
    }
}
