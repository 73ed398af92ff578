#pragma once
#include "engine/animation/Clip.h"
#include "engine/render/Mesh.h"

namespace engine {

/// A parsed binary glTF file, mirrored into our left-handed space. Thread-safe to read.
struct GltfFile {
    struct Material {
        std::string name;
        Color color = Color::White; ///< linear
        std::string file;           ///< address of a material that stands in for this one
        Color emission = Color::Black;
        float metallic = 1, roughness = 1;
        bool isTransparent = false, isTwoSided = false;
    };
    struct Node {
        std::string name;
        int parent = -1;
        Vector3 position;
        Quaternion rotation;
        Vector3 scale = Vector3::One;
        int mesh = -1; ///< into `meshes`
    };

    /// A node's collider and mass.
    struct Solid {
        Vector3 center, size; ///< of a box
        float mass = 0;       ///< kg; 0 is static
        bool isMesh = false;  ///< mesh collider instead of a box
        std::string sight;    ///< a value of `Sight`; empty blocks it
    };

    std::vector<Node> nodes;        ///< parents before children
    std::vector<Held<Mesh>> meshes; ///< with bones where a skin uses them
    std::vector<Material> materials;
    Held<Skeleton> skeleton; ///< all skinned or animated nodes; empty when there are none
    std::vector<Held<Clip>> clips;
    std::map<std::string, Solid, std::less<>> solids; ///< by node

    /// Also reads the sidecar files: "hero.clips.json" for looping and events, "props.json" for colliders. Throws on
    /// invalid input.
    static GltfFile Read(const std::string& path);
    static GltfFile Parse(std::string_view bytes);
};

}
