/*
 * Keeps one material for each distinct look in a list that is searched from the front, and builds
 * one from the particle shader when a look is first asked for. A warm-up callback prepares some
 * materials before their first use, and a quit callback empties the list.
 */
#include "engine/effects/EffectMaterial.h"
#include "engine/loop/Loop.h"
#include "engine/render/Device.h"
#include "engine/render/WarmUp.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

std::vector<std::pair<EffectLook, Held<Material>>> s_Materials;

const bool s_HasQuit = [] {
    Loop::OnQuit("effect materials", [] { s_Materials.clear(); });
    return true;
}();

/// The first explosion must not wait for its shader.
const bool s_IsWarm = [] {
    WarmUp::Asked().Add([](const Ref<Scene>&) {
        if (!Device::IsOpen()) return;
        std::vector<Held<Material>> materials{MaterialFor({}), MaterialFor({.isPicture = true})};
        for (const char* name : {"Emissive", "Glow", "Dissolve"})
            if (const Held<Shader> shader = Shader::Find(name)) materials.push_back(NewAsset<Material>(name, shader));
        WarmUp::Add(materials);
    });
    return true;
}();

}

// The returned reference points into the vector, which may move its entries when a new look is
// added. Copy the handle to keep it beyond the next call.
const Held<Material>& MaterialFor(const EffectLook& look) {
    for (const auto& [known, material] : s_Materials)
        if (known == look) return material;
    const Held<Material> material = NewAsset<Material>("Effect", Shader::Find("Particle"));
    material->Values().SetFloat("_Shape", float(look.shape));
    material->Values().SetFloat("_Additive", look.isAdditive ? 1 : 0);
    material->Values().SetFloat("_Brightness", look.brightness);
    material->Values().SetFloat("_Lit", look.lit);
    material->Values().SetFloat("_Near", look.near);
    material->EnableKeyword("TEXTURED", look.isPicture);
    // Without a picture the slot stays unset here, which leaves `_MainTex` to the values of
    // whoever draws with it.
    if (look.picture) material->Values().SetTexture("_MainTex", look.picture);
    return s_Materials.emplace_back(look, material).second;
}

}

ENGINE_DESCRIBE_ENUM(engine::EffectShape) {
    type.values = {{"Full", 0}, {"Ball", 1}, {"Disc", 2}, {"Ring", 3}, {"Star", 4}};
}

ENGINE_DESCRIBE(engine::EffectLook) {
    ENGINE_FIELD(shape);
    ENGINE_FIELD(isAdditive);
    ENGINE_FIELD(brightness);
    ENGINE_FIELD(lit);
    ENGINE_FIELD(near);
    ENGINE_FIELD(isPicture);
    ENGINE_FIELD(picture);
}
