#pragma once
#include "engine/animation/Clip.h"
#include "engine/render/Mesh.h"

namespace engine {

/// What a binary glTF file holds, mirrored into our left-handed space. Reading touches nothing else, so any thread can.
struct GltfFile {
    struct Material {
        std::string name;
        Color color = Color::White; ///< linear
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

    /// What a thing is to physics.
    struct Solid {
        Vector3 center, size; ///< of a box
        float mass = 0;       ///< kg, 0 stands fixed
        bool isMesh = false;  ///< its triangles are hit, not the box
    };

    std::vector<Node> nodes;        ///< parents before children
    std::vector<Held<Mesh>> meshes; ///< with bones where a skin uses them
    std::vector<Material> materials;
    Held<Skeleton> skeleton; ///< all that skins and clips move; empty in a file without both
    std::vector<Held<Clip>> clips;
    std::map<std::string, Solid, std::less<>> solids; ///< by node

    /// With what stands beside it: "hero.clips.json" tells which clips loop and what happens when, "props.json" what is
    /// solid. Raises an error that says what is wrong.
    static GltfFile Read(const std::string& path);
    static GltfFile Parse(std::string_view bytes);
};

}
