/*
 * Sets up a small scene for pixel tests: one camera, a unit box to draw and a 32 by 32 picture
 * that is read back after a frame. A test places boxes with Put, runs the loop with Seen and
 * judges the returned colour with the predicates at the end. Pixel reads the picture as it stands,
 * so several places of one frame are checked by one Seen followed by calls of Pixel.
 */
#pragma once
#include "engine/loop/Loop.h"
#include "engine/render/Drawing.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/LodGroup.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

namespace engine {

inline Held<Mesh> MakeBox(Vector3 size = Vector3::One) {
    const Held<Mesh> mesh = NewAsset<Mesh>("Box");
    for (int side = 0; side < 6; ++side) {
        const int axis = side / 2;
        const float sign = side & 1 ? 1 : -1;
        Vector3 n, u, v;
        n[axis] = sign;
        // u takes the sign too, so that u cross v equals n on both sides of an axis and the
        // corners run the same way round as seen from outside.
        u[(axis + 1) % 3] = sign;
        v[(axis + 2) % 3] = 1;
        const uint32_t first = uint32_t(mesh->positions.size());
        for (const Vector3 corner : {n - u - v, n + u - v, n + u + v, n - u + v})
            mesh->positions.push_back(corner * 0.5f * size);
        for (const uint32_t i : {0, 1, 2, 0, 2, 3}) mesh->indices.push_back(first + i);
    }
    mesh->RecomputeNormals();
    mesh->RecomputeBounds();
    return mesh;
}

/// A camera 5 m before the middle of nowhere, looking at it with even light from all sides. It draws into a small
/// picture.
struct Studio : testing::Test {
    Ref<Sceneling> eye;
    Ref<Camera> camera;
    Held<Texture> picture = NewAsset<Texture>("Picture", TextureInfo{.width = 32, .height = 32, .hasDepth = true});
    Held<Mesh> box = MakeBox();

    Studio() {
        Scenes::Create("Studio");
        Environment::Current() = {};
        Environment::Current().fogDensity = 0;
        Environment::Current().ambientTop = Environment::Current().ambientSide = Environment::Current().ambientBottom =
            Color::White * 0.7f;
        Quality::Current() = {};
        eye = Sceneling::Create("Eye");
        eye->SetTag("MainCamera");
        eye->SetPosition({0, 0, -5});
        camera = eye->AddComponent<Camera>();
        camera->SetTarget(picture);
        camera->SetBackground(Camera::Background::Color);
        camera->SetBackgroundColor(Color::Black);
        camera->Effects().bloom = 0;
    }
    // Environment and Quality outlive the test, so what it changed there is set back for the next
    // one.
    ~Studio() override {
        Loop::ShutDown();
        Environment::Current() = {};
        Quality::Current() = {};
    }

    // Uses box as it is at the call: a test swaps box to give later objects another shape.
    Ref<MeshRenderer> Put(Vector3 place, Color color = Color::White, const char* name = "Box") {
        const Ref<MeshRenderer> renderer = Sceneling::Create(name)->AddComponent<MeshRenderer>();
        renderer->Sceneling()->SetPosition(place);
        renderer->SetMesh(box);
        renderer->Values().SetColor("_Color", color);
        return renderer;
    }
    /// Draws a frame; a place in it from 0 to 1, from the lower left.
    Color Seen(float x = 0.5f, float y = 0.5f) {
        Loop::Step(0.02);
        return Pixel(x, y);
    }
    // 31.99 instead of 32 keeps 1 inside the picture: 1 gives column 31, and 0.5 gives 15.
    Color Pixel(float x, float y) const { return picture->Read()[size_t(y * 31.99f) * 32 + size_t(x * 31.99f)]; }
};

inline bool IsReddish(Color c) { return c.r > 0.3f && c.g < 0.2f && c.b < 0.2f; }
inline bool IsBluish(Color c) { return c.b > 0.3f && c.g < 0.2f && c.r < 0.2f; }
inline bool IsBlack(Color c) { return c.r + c.g + c.b < 0.02f; }

}
