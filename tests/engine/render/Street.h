/*
 * Sets up a scene with a sun and a main camera and, once Build is called, a road lined with props
 * from glTF files. Put copies a node and its descendants from a file into the scene, getting the
 * file from File and the materials from MaterialFor. Both of these keep their results by name, so
 * repeated props share meshes and materials. The scene is created with the object, and the loop is
 * shut down with it.
 */
#pragma once
#include "engine/assets/Gltf.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Window.h"
#include "engine/render/Drawing.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

namespace engine {

/// A stretch of road with houses, trees and a car, in the noon sun.
struct Street {
    // Keyed by name alone: if two files use the same material name, the first one asked for serves
    // both.
    std::map<std::string, Held<Material>> materials;
    // A map does not move its entries when it grows, so the references that File returns stay
    // valid while more files are read.
    std::map<std::string, GltfFile> files;
    Ref<Sceneling> sun, eye;
    Ref<Camera> camera;

    Street() {
        Scenes::Create("Street");
        sun = Sceneling::Create("Sun");
        sun->SetRotation(Quaternion::Euler(48, -38, 0));
        const Ref<Light> light = sun->AddComponent<Light>();
        light->SetKind(Light::Kind::Sun);
        light->SetColor({1, 0.95f, 0.86f});
        light->SetIntensity(1.6f);
        eye = Sceneling::Create("Eye");
        eye->SetTag("MainCamera");
        camera = eye->AddComponent<Camera>();
    }
    ~Street() { Loop::ShutDown(); }

    Held<Material> MaterialFor(const GltfFile& file, const std::string& name) {
        // The lookup adds an empty entry for a new name, and the reference lets the code below
        // fill it in place.
        Held<Material>& material = materials[name];
        if (material) return material;
        material = NewAsset<Material>(name, Shader::Find("World"));
        for (const GltfFile::Material& from : file.materials) {
            if (from.name != name) continue;
            material->Values().SetColor("_Glow", from.emission);
            // Only fairly smooth surfaces shine: roughness 0.3 gives a gloss of 0.7, while 0.6
            // would give 0.4 and is cut to 0.
            material->Values().SetFloat("_Gloss", Clamp01(1 - from.roughness) > 0.5f ? 1 - from.roughness : 0);
            if (name != "World") material->SetMainColor(FromLinear(from.color));
            // Drawn late and without writing depth, so that glass blends over what is behind it
            // and does not hide what is drawn after it.
            if (from.isTransparent) {
                material->SetQueue(3000);
                material->SetState(RenderState{.blend = Blend::Alpha, .writesDepth = false});
            }
        }
        return material;
    }

    const GltfFile& File(const std::string& name) {
        const auto found = files.find(name);
        return found != files.end()
                   ? found->second
                   : files.emplace(name, GltfFile::Read("content/meshes/" + name + ".glb")).first->second;
    }

    /// One node with all below it.
    Ref<Sceneling> Put(const std::string& fileName, const std::string& nodeName, Vector3 place, float yaw = 0,
                       float scale = 1) {
        // With an empty node name the whole file goes under a new node named after it; otherwise
        // only the named node and its descendants are made.
        const GltfFile& file = File(fileName);
        std::vector<Ref<Sceneling>> made(file.nodes.size());
        Ref<Sceneling> top = nodeName.empty() ? Sceneling::Create(fileName) : Ref<Sceneling>();
        for (size_t i = 0; i < file.nodes.size(); ++i) {
            const GltfFile::Node& node = file.nodes[i];
            const bool isTop = nodeName.empty() ? node.parent < 0 : node.name == nodeName;
            // Skips nodes outside the wanted branch, which are those whose parent was not made.
            // This needs parents to stand before their children in the list.
            if (!isTop && (node.parent < 0 || !made[node.parent])) continue;
            made[i] = Sceneling::Create(node.name, isTop ? top : made[node.parent]);
            // A named node becomes the top itself and loses its pose from the file, as the
            // caller's place replaces it below. The others keep their pose relative to their
            // parent.
            if (!top)
                top = made[i];
            else
                made[i]->SetLocalPose(node.position, node.rotation, node.scale);
            if (node.mesh < 0) continue;
            const Held<Mesh>& mesh = file.meshes[node.mesh];
            List<Held<Material>> list;
            // One material for each submesh, in the same order.
            for (const Mesh::Submesh& part : mesh->submeshes) list.Add(MaterialFor(file, part.material));
            if (mesh->boneNames.empty()) {
                const Ref<MeshRenderer> renderer = made[i]->AddComponent<MeshRenderer>();
                renderer->SetMesh(mesh);
                renderer->SetMaterials(list);
            } else {
                const Ref<SkinnedRenderer> renderer = made[i]->AddComponent<SkinnedRenderer>();
                renderer->SetMesh(mesh);
                renderer->SetMaterials(list);
            }
        }
        top->SetPose(place, Quaternion::Euler(0, yaw, 0));
        top->SetLocalScale(Vector3::One * scale);
        return top;
    }

    void Build() {
        const Held<Mesh> ground = NewAsset<Mesh>("Road");
        ground->positions = {{-7.5f, 0, -25}, {-7.5f, 0, 125}, {7.5f, 0, 125}, {7.5f, 0, -25}};
        ground->indices = {0, 1, 2, 0, 2, 3};
        // Normals and bounds are worked out from the positions and indices, so these must be
        // filled first.
        ground->RecomputeNormals();
        ground->RecomputeBounds();
        const Ref<MeshRenderer> road = Sceneling::Create("Road")->AddComponent<MeshRenderer>();
        road->SetMesh(ground);
        road->Values().SetColor("_Color", {0.33f, 0.34f, 0.39f});
        // Fourteen rows, from z = -20 to 110, each with both sides of the road.
        for (int i = -2; i < 12; ++i) {
            const float z = float(i) * 10;
            for (const float side : {-1.0f, 1.0f}) {
                Put("props", "Pavement", {side * 10, 0, z});
                static const char* houses[] = {"HouseRow",   "Cafe",       "HouseGable", "Apartments",
                                               "ShopCorner", "HouseGable", "Office"};
                // Adding 70, a multiple of 7, keeps the index from going negative without changing
                // the pattern: for i = -2 on the right, -6 + 2 + 70 = 66, which gives 3, the
                // Apartments.
                Put("props", houses[(i * 3 + (side > 0 ? 2 : 5) + 70) % 7], {side * 15.5f, 0, z},
                    side > 0 ? -90.0f : 90.0f);
                // Odd rows get trees and even rows lamps; -1 % 2 is -1, which still counts as odd
                // here. Pines stand where i is also a multiple of 3, at 3 and 9.
                if (i % 2)
                    Put("props", i % 3 ? "TreeRound" : "TreePine", {side * 7.0f, 0.12f, z + 2}, float(i) * 40);
                else
                    Put("props", "StreetLamp", {side * 6.2f, 0.12f, z - 3}, side > 0 ? -90.0f : 90.0f);
            }
        }
        Put("props", "Bench", {7.4f, 0.12f, 6}, -90);
        Put("props", "Bin", {7.2f, 0.12f, 8});
        Put("props", "Hydrant", {-6.2f, 0.12f, 9}, 90);
        Put("props", "Mailbox", {-7.4f, 0.12f, 12}, 90);
        Put("props", "BusStop", {8.2f, 0.12f, 24}, -90);
        Put("car", "", {-2.4f, 0.0f, 16}, 180);
        Put("taxi", "", {2.4f, 0.0f, 27});
        Put("hero", "", {4.9f, 0.12f, 7.5f}, 200);
        eye->SetPosition({1.0f, 1.9f, 0.5f});
        eye->SetRotation(Quaternion::Euler(3, 8, 0));
    }
};

}
