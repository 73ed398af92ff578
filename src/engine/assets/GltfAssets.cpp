#include "engine/assets/Assets.h"
#include "engine/assets/Gltf.h"

namespace engine {
namespace {

/// "hero.glb#walk" names a clip, "props.glb#Bench" a node's mesh; without a piece it is the first one.
Asset* Finish(const std::string& address, std::shared_ptr<void> data, const Type& wanted) {
    const GltfFile& file = *static_cast<GltfFile*>(data.get());
    const size_t hash = address.find('#');
    const std::string_view piece = hash == std::string::npos ? std::string_view() : std::string_view(address).substr(hash + 1);
    const auto missing = [&](const char* what) { Raise("there is no " + std::string(what) + " '" + std::string(piece) + "'"); };
    if (wanted.IsA(Clip::StaticType())) {
        for (const Held<Clip>& clip : file.clips)
            if (piece.empty() || clip->Name() == piece) return clip.Get();
        missing("clip");
    }
    if (wanted.IsA(Mesh::StaticType())) {
        for (const GltfFile::Node& node : file.nodes)
            if (node.mesh >= 0 && (piece.empty() || node.name == piece)) return file.meshes[size_t(node.mesh)].Get();
        missing("mesh");
    }
    if (wanted.IsA(Skeleton::StaticType())) return file.skeleton.Get();
    return nullptr;
}

const AssetLoader s_Gltf({".glb"}, [](const std::string& path) -> std::shared_ptr<void> { return std::make_shared<GltfFile>(GltfFile::Read(path)); }, Finish);

}
}
