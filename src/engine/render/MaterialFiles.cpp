/*
 * Turns asset files into materials, shaders and compute shaders. A `.material` file goes through
 * two steps: the first reads the JSON and announces the textures it names, the second,
 * `MakeMaterial`, checks each part and builds the material from that same document. Shader files
 * skip the first step and are looked up by a name made from their address. Mistakes are reported
 * through `Fail` on the JSON value concerned, and the code after such a call counts on it not
 * returning.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Authored.h"
#include "engine/render/Material.h"

namespace engine {
namespace {

constexpr std::pair<std::string_view, Blend> Blends[] = {{"Opaque", Blend::Opaque},
                                                         {"Alpha", Blend::Alpha},
                                                         {"Premultiplied", Blend::Premultiplied},
                                                         {"Add", Blend::Add},
                                                         {"Multiply", Blend::Multiply}};

/// "Assets/..." or {"texture": "Assets/...", "repeats": true}
Json TextureAddress(Json value) { return value.IsObject() ? value["texture"] : value; }

void ReadValue(Json value, ShaderValues& into) {
    const Name name = value.Key();
    if (value.IsNumber()) return into.SetFloat(name, value.Float());
    if (const Json address = TextureAddress(value); address.IsText()) {
        const Held<Texture> texture = Assets::Load<Texture>(address.Text());
        if (!texture) value.Fail("the texture cannot be loaded");
        // Wrapping belongs to the texture, not to the material; leaving "repeats" out or false
        // changes nothing.
        if (value.IsObject() && value["repeats"].Bool()) texture->SetWrap(TextureWrap::Repeat);
        return into.SetTexture(name, texture);
    }
    if (!value.IsList() || value.Count() < 2 || value.Count() > 4)
        value.Fail("a number, two to four numbers or the address of a texture should stand here");
    std::array<float, 4> numbers{0, 0, 0, 1}; // a colour without opacity is solid
    int i = 0;
    // The count was checked above, so this stays within the four; [1, 0.5] becomes (1, 0.5, 0, 1).
    for (const Json number : value) numbers[i++] = number.Float();
    into.SetVector(name, {numbers[0], numbers[1], numbers[2], numbers[3]});
}

// For blended materials that name no queue; from 2500 on draws are sorted back to front.
constexpr int TransparentQueue = 3000;

/// {"shader": "World", "blend": "Alpha", "keywords": ["FADE"], "queue": 3000, "values": {"_Color": [1, 0.5, 0]}}
/// The keyword "-FADE" has the material do without a global one.
Asset* MakeMaterial(const std::string&, std::shared_ptr<void> data) {
    const Json root = static_cast<JsonDocument*>(data.get())->Root();
    const Json shader = root["shader"];
    if (!shader) root.Fail("\"shader\" must name one of content/shaders");
    Held<Shader> found;
    try {
        found = Shader::Find(shader.Text());
    } catch (const Error& error) {
        // Reports the error again at the place of the name in the file.
        shader.Fail(error.what());
    }
    if (!found) shader.Fail("there is no shader '" + std::string(shader.Text()) + "'");
    // Owned here until the end, so that a failure in a later part frees it.
    auto material = std::make_unique<Material>(found);
    for (const Json part : root) {
        const std::string_view name = part.Key();
        if (name == "shader") continue;
        if (name == "queue")
            material->SetQueue(int(std::clamp<int64_t>(part.Integer(), 0, 5000)));
        else if (name == "keywords")
            for (const Json keyword : part) material->EnableKeyword(keyword.Text());
        else if (name == "values")
            for (const Json value : part) ReadValue(value, material->Values());
        else if (name == "blend") {
            const auto blend = std::ranges::find(Blends, part.Text(), &std::pair<std::string_view, Blend>::first);
            if (blend == std::end(Blends)) part.Fail("'" + std::string(part.Text()) + "' is no way to blend");
            // Only Opaque writes depth; what can be seen through must not hide things drawn after
            // it.
            material->SetState(RenderState{.blend = blend->second, .writesDepth = blend->second == Blend::Opaque});
            // Among the solid things, whatever stands behind it could be drawn later, over it.
            if (blend->second != Blend::Opaque && !root["queue"]) material->SetQueue(TransparentQueue);
        } else
            part.Fail("a material has no such part");
    }
    return material.release();
}

const AssetLoader s_Materials(
    {".material"},
    [](const std::string& path) -> std::shared_ptr<void> {
        const auto document = ReadContent(path);
        // Goes by the same `TextureAddress` as `ReadValue`, so both steps agree on which values
        // are textures.
        for (const Json value : document->Root()["values"])
            if (const Json address = TextureAddress(value); address.IsText())
                AssetLoader::Need(address.Text(), Texture::StaticType());
        return document;
    },
    MakeMaterial);

/// Those in folders have the folder in their name.
template <class T>
Asset* FindByFile(const std::string& address, std::shared_ptr<void>) {
    // "Assets/shaders/World.shader" becomes "World".
    return T::Find(std::filesystem::path(address).lexically_relative("Assets/shaders").replace_extension().string())
        .Get();
}

/// Loaded by name, which reads the file.
const AssetLoader
    s_Shaders({".shader"}, [](const std::string&) { return std::shared_ptr<void>(); }, FindByFile<Shader>);
// `FindByFile` ignores the prepared data, so an empty pointer will do.
const AssetLoader s_ComputeShaders(
    {".compute"}, [](const std::string&) { return std::shared_ptr<void>(); }, FindByFile<ComputeShader>);

}
}
