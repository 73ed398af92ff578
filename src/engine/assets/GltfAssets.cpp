/*
 * Turns a parsed .glb into engine assets in two steps: the loader's first function parses the file
 * and asks for the material files it refers to, then Finish picks what the address and the wanted
 * type call for. Clips, meshes and the skeleton come straight from the parsed file, materials go
 * through a map shared between files, and other types end in a blueprint that builds the node
 * tree. Renderers added by Furnish and direct material requests both use MaterialFor, so a name
 * gives them the same object.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Gltf.h"
#include "engine/loop/Loop.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Blueprint.h"

namespace engine {
namespace {

std::map<std::string, Held<Material>> s_Materials; ///< files that name the same one share it
const struct AtQuit {
    AtQuit() {
        Loop::OnQuit("materials", [] { s_Materials.clear(); });
    }
} s_AtQuit;

// The name alone is the key: the first request settles the look, and later files get that material
// even if they describe it differently.
Held<Material> MaterialFor(const GltfFile& file, const std::string& name) {
    // Inserts an empty slot that the paths below fill. If a load throws, the slot stays empty and
    // the next call tries again.
    Held<Material>& material = s_Materials[name];
    if (material) return material;
    const auto look = std::ranges::find(file.materials, name, &GltfFile::Material::name);
    const bool isKnown = look != file.materials.end();
    if (isKnown && !look->file.empty()) return material = Assets::Load<Material>(look->file);
    material = NewAsset<Material>(name, Shader::Find("World"));
    if (!isKnown) return material;
    material->SetLinearColor(look->color);
    material->Values().SetColor("_Glow", look->emission);
    // A roughness of 0.2 gives a gloss of 0.8; from 0.5 up the property is left unset.
    if (look->roughness < 0.5f) material->Values().SetFloat("_Gloss", 1 - look->roughness);
    if (look->isTransparent) {
        material->SetQueue(3000);
        material->SetState(RenderState{.blend = Blend::Alpha, .writesDepth = false});
    }
    return material;
}

void Furnish(const GltfFile& file, const GltfFile::Node& node, Sceneling& object) {
    const Held<Mesh> mesh = node.mesh < 0 ? nullptr : file.meshes[size_t(node.mesh)];
    if (mesh) {
        List<Held<Material>> materials;
        for (const Mesh::Submesh& part : mesh->submeshes) materials.Add(MaterialFor(file, part.material));
        const auto dress = [&](const auto& renderer) {
            renderer->SetMesh(mesh);
            renderer->SetMaterials(std::move(materials));
        };
        if (mesh->boneNames.empty())
            dress(object.AddComponent<MeshRenderer>());
        else
            dress(object.AddComponent<SkinnedRenderer>());
    }
    const auto known = file.solids.find(node.name);
    if (known == file.solids.end()) return;
    const GltfFile::Solid& solid = known->second;
    Ref<Collider> collider;
    // A node that asks for a mesh collider but has no mesh falls back to the box.
    if (solid.isMesh && mesh) {
        const auto triangles = object.AddComponent<MeshCollider>();
        triangles->SetMesh(mesh);
        collider = triangles;
    } else {
        const auto box = object.AddComponent<BoxCollider>();
        box->SetCenter(solid.center);
        box->SetSize(solid.size);
        collider = box;
    }
    if (const EnumType::Value* sight = EnumTypeOf<Sight>().Find(solid.sight)) collider->SetSight(Sight(sight->number));
    if (solid.mass > 0) object.AddComponent<Body>()->SetMass(solid.mass);
}

/// The whole file, or one node with all below it, standing at the root's place.
Blueprint* MakeBlueprint(const GltfFile& file, const std::string& name, std::string_view piece) {
    const auto isTop = [&](const GltfFile::Node& node) { return piece.empty() ? node.parent < 0 : node.name == piece; };
    const auto tops = std::ranges::count_if(file.nodes, isTop);
    if (!tops) Raise("there is no node '" + std::string(piece) + "'");
    // The callback holds references to this function's locals and arguments, so it relies on
    // running before the function returns.
    return Blueprint::Make(name, [&](const Ref<Sceneling>& root) {
        std::vector<Ref<Sceneling>> made(file.nodes.size());
        for (size_t i = 0; i < file.nodes.size(); ++i) {
            const GltfFile::Node& node = file.nodes[i];
            // Parents come first, so a null here means a root or a parent that was left out. For
            // the piece "Bench" in Room > Bench > Leg, Room is skipped, Bench starts the tree and
            // Leg hangs below it.
            const Ref<Sceneling> parent = node.parent < 0 ? nullptr : made[size_t(node.parent)];
            if (!parent && !isTop(node)) continue;
            // A single top becomes the root itself and brings only its scale, without position and
            // rotation; several tops become children with their full poses.
            if (!parent && tops == 1) {
                made[i] = root;
                root->SetLocalScale(node.scale);
            } else {
                made[i] = Sceneling::Create(node.name, parent ? parent : root);
                made[i]->SetLocalPose(node.position, node.rotation, node.scale);
            }
            Furnish(file, node, *made[i]);
        }
        if (!file.skeleton || !piece.empty()) return;
        // With a skinned mesh the root gets an Animator with the skeleton but no clips; otherwise
        // it gets a player with the file's clips.
        if (std::ranges::any_of(file.meshes, [](const Held<Mesh>& mesh) { return !mesh->boneNames.empty(); })) {
            root->AddComponent<Animator>()->SetSkeleton(file.skeleton);
        } else {
            const Ref<ClipPlayer> player = root->AddComponent<ClipPlayer>();
            for (const Held<Clip>& clip : file.clips) player->AddClip(clip);
        }
    });
}

/// "hero.glb#walk" names a clip, "props.glb#Bench" a node as a mesh or a template, "props.glb#Glass" a material;
/// without a piece it is the first clip or mesh, or the whole file.
Asset* Finish(const std::string& address, std::shared_ptr<void> data, const Type& wanted) {
    const GltfFile& file = *static_cast<GltfFile*>(data.get());
    const size_t hash = address.find('#');
    const std::string_view piece =
        hash == std::string::npos ? std::string_view() : std::string_view(address).substr(hash + 1);
    const auto missing = [&](const char* what) {
        Raise("there is no " + std::string(what) + " '" + std::string(piece) + "'");
    };
    if (wanted.IsA(Clip::StaticType())) {
        for (const Held<Clip>& clip : file.clips)
            if (piece.empty() || clip->Name() == piece) return clip.Get();
        missing("clip");
    }
    if (wanted.IsA(Mesh::StaticType())) {
        // Matches node names, not mesh names. Without a piece it takes the first node that has a
        // mesh, which need not be meshes[0].
        for (const GltfFile::Node& node : file.nodes)
            if (node.mesh >= 0 && (piece.empty() || node.name == piece)) return file.meshes[size_t(node.mesh)].Get();
        missing("mesh");
    }
    if (wanted.IsA(Skeleton::StaticType())) return file.skeleton.Get();
    if (wanted.IsA(Material::StaticType())) {
        // Checked here because MaterialFor would make a plain material for an unknown name instead
        // of failing.
        if (std::ranges::find(file.materials, piece, &GltfFile::Material::name) == file.materials.end())
            missing("material");
        return MaterialFor(file, std::string(piece)).Get();
    }
    const std::string name = std::filesystem::path(address.substr(0, hash)).stem().string();
    return MakeBlueprint(file, piece.empty() ? name : std::string(piece), piece);
}

const AssetLoader s_Gltf(
    {".glb"},
    [](const std::string& path) -> std::shared_ptr<void> {
        const auto file = std::make_shared<GltfFile>(GltfFile::Read(path));
        // Asked for while reading, since MaterialFor loads them only later, when a material or an
        // object is made.
        for (const GltfFile::Material& material : file->materials)
            if (!material.file.empty()) AssetLoader::Need(material.file, Material::StaticType());
        return file;
    },
    Finish);

}
}
