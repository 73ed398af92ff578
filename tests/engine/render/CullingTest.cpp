#include "Studio.h"
#include "engine/math/Random.h"
#include "engine/render/Occluder.h"

namespace engine {
namespace {

/// A field of random houses and crates, to compare pictures with and without a kind of culling.
struct Culling : Studio {
    Culling() {
        picture = NewAsset<Texture>("Picture", TextureInfo{.width = 160, .height = 90, .hasDepth = true});
        camera->SetTarget(picture);
        Random::Seed(3);
        Put({0, -0.5f, 0})->Sceneling()->SetLocalScale({200, 1, 200});
        for (int i = 0; i < 300; ++i) Put(Somewhere(0.5f + float(i % 3)), Color::Red);
        for (int i = 0; i < 30; ++i) {
            const Ref<Sceneling> house = Put(Somewhere(4), Color::Blue)->Sceneling();
            house->SetLocalScale({Random::Range(2.0f, 14.0f), 8, Random::Range(2.0f, 9.0f)});
            house->SetEulerAngles({0, Random::Range(0.0f, 360.0f), 0});
            occluders.push_back(house->AddComponent<Occluder>());
        }
    }

    static Vector3 Somewhere(float height) {
        return {Random::Range(-40.0f, 40.0f), height, Random::Range(-40.0f, 40.0f)};
    }
    void MoveEye(int turn) {
        eye->SetPosition(Somewhere(turn % 4 ? 1.7f : 14));
        eye->SetEulerAngles({Random::Range(-20.0f, 50.0f), Random::Range(0.0f, 360.0f), float(turn % 3) * 10});
    }
    /// Adds the frame's instances to a sum.
    std::vector<Color> Draw(int& instances) const {
        Loop::Step(0.02);
        instances += Device::LastFigures().instances;
        return picture->Read();
    }

    std::vector<Ref<Occluder>> occluders;
};

}

TEST_F(Culling, OccludersSaveInstancesAndChangeNoPixel) {
    int with = 0, without = 0;
    for (int turn = 0; turn < 60; ++turn) {
        MoveEye(turn);
        for (const auto& occluder : occluders) occluder->SetEnabled(true);
        const std::vector<Color> culled = Draw(with);
        for (const auto& occluder : occluders) occluder->SetEnabled(false);
        EXPECT_TRUE(culled == Draw(without)) << turn;
    }
    EXPECT_LT(with, without * 7 / 10);
}

TEST_F(Culling, ABuildingHidesNothingFromACameraInItsWalls) {
    // One mesh around two wings, whose boxes lie a little inside it, and a crate behind each end.
    const Vector3 at{0, 100, 0};
    Put(at)->Sceneling()->SetLocalScale({10.4f, 10.4f, 20.4f});
    for (const float z : {-5.0f, 5.0f}) {
        const auto wing = Sceneling::Create("Wing");
        wing->SetPosition(at + Vector3{0, 0, z});
        wing->AddComponent<Occluder>()->SetSize({10, 10, 10});
        Put(at + Vector3{0, 0, z * 2.6f}, Color::Red);
    }
    camera->SetNear(0.05f);
    for (const float z : {-5.0f, 10.15f}) { // in one wing; between the other's box and the wall, looking back
        eye->SetPose(at + Vector3{0, 0, z}, Quaternion::Euler({0, z > 0 ? 180.0f : 0, 0}));
        int instances = 0;
        const std::vector<Color> culled = Draw(instances);
        const std::vector<Occluder*> all(Occluder::All().begin(), Occluder::All().end());
        for (Occluder* occluder : all) occluder->SetEnabled(false);
        EXPECT_TRUE(culled == Draw(instances)) << z;
        for (Occluder* occluder : all) occluder->SetEnabled(true);
    }
}

TEST_F(Culling, CastersThatShadeNothingInViewAreLeftOut) {
    const auto sun = Sceneling::Create("Sun")->AddComponent<Light>();
    sun->SetKind(Light::Kind::Sun);
    Quality::Current().shadowDistance = 30;
    // Beside a second camera that reads the shadow map, all casters are drawn.
    const auto other = Sceneling::Create("Other")->AddComponent<Camera>();
    other->SetTarget(NewAsset<Texture>("Other", TextureInfo{.width = 4, .height = 4, .hasDepth = true}));
    other->Sceneling()->SetPosition({0, 500, 0});
    int alone = 0, shared = 0, instances = 0; // triangles of the first two
    for (int turn = 0; turn < 24; ++turn) {
        MoveEye(turn);
        sun->Sceneling()->SetEulerAngles({Random::Range(10.0f, 90.0f), Random::Range(0.0f, 360.0f), 0});
        other->SetEnabled(false);
        Draw(instances); // the distant shadows follow the sun's jump
        const std::vector<Color> culled = Draw(instances);
        alone += Device::LastFigures().triangles;
        other->SetEnabled(true);
        EXPECT_TRUE(culled == Draw(instances)) << turn;
        shared += Device::LastFigures().triangles;
    }
    EXPECT_LT(alone, shared * 9 / 10);
}

TEST_F(Culling, ALargeMeshIsDrawnWhereItIsSeen) {
    const Held<Mesh> crate = box, town = NewAsset<Mesh>("Town"), changing = NewAsset<Mesh>("Changing");
    for (int i = 0; i < 400; ++i) {
        const Matrix4 place = Matrix4::Pose(Somewhere(1), Quaternion::Euler(0, i % 3 ? 0.0f : float(i), 0));
        for (const uint32_t corner : crate->indices) town->indices.push_back(corner + uint32_t(town->positions.size()));
        for (const Vector3 point : crate->positions) town->positions.push_back(place.Point(point));
    }
    town->RecomputeNormals();
    town->RecomputeBounds();
    static_cast<MeshData&>(*changing) = *town;
    Quality::Current().detailBias = 1000;
    const Ref<MeshRenderer> renderer = Put({3, 0, 2}, Color::Green);
    renderer->Sceneling()->SetLocalScale({-1, 2, 1});
    int drawn = 0, whole = 0, instances = 0;
    for (int turn = 0; turn < 40; ++turn) {
        MoveEye(turn);
        renderer->SetMesh(town);
        const std::vector<Color> culled = Draw(instances);
        drawn += Device::LastFigures().triangles;
        renderer->SetMesh(changing);
        changing->Changed(); // after a few times it is not worth sorting
        EXPECT_TRUE(culled == Draw(instances)) << turn;
        whole += Device::LastFigures().triangles;
    }
    EXPECT_LT(drawn, whole / 2);
}

// Crates of many shapes, opaque and of glass, mirrored and out of proportion, with meshes that count as ever changing
// beside them for comparison: those are drawn one by one.
TEST_F(Culling, SmallMeshesOfOneMaterialShareADrawCall) {
    const Held<Material> glass = NewAsset<Material>("Glass", Shader::Find("World"));
    glass->SetQueue(3000);
    glass->SetState(RenderState{.blend = Blend::Alpha, .writesDepth = false});
    const Ref<Light> sun = Sceneling::Create("Sun")->AddComponent<Light>();
    sun->SetKind(Light::Kind::Sun);
    sun->Sceneling()->SetEulerAngles({50, 30, 0});
    struct Crate {
        Ref<MeshRenderer> renderer;
        Held<Mesh> still, changing;
    };
    std::vector<Crate> crates;
    for (int i = 0; i < 60; ++i) {
        Crate crate{Put(Somewhere(2)), MakeBox({1, 1 + 0.01f * float(i), 1}), NewAsset<Mesh>("Changing")};
        static_cast<MeshData&>(*crate.changing) = *crate.still;
        for (int change = 0; change < 5; ++change) crate.changing->Changed(), crate.changing->Upload();
        crate.renderer->Values().SetColor("_Color", i % 2 ? Color::Green : Color{1, 1, 0, 0.5f});
        if (i % 2 == 0) crate.renderer->SetMaterials({glass});
        crate.renderer->Sceneling()->SetLocalScale({i % 3 ? 3.0f : -3.0f, 2, 0.5f});
        crate.renderer->Sceneling()->SetEulerAngles({float(i), float(i * 40), 0});
        crates.push_back(crate);
    }
    int together = 0, apart = 0, instances = 0, different = 0;
    for (int turn = 0; turn < 30; ++turn) {
        MoveEye(turn);
        for (const Crate& crate : crates) crate.renderer->SetMesh(crate.still);
        Draw(instances); // the distant shadows are renewed
        const std::vector<Color> joined = Draw(instances);
        together += Device::LastFigures().drawCalls;
        for (const Crate& crate : crates) crate.renderer->SetMesh(crate.changing);
        const std::vector<Color> single = Draw(instances);
        apart += Device::LastFigures().drawCalls;
        for (size_t i = 0; i < joined.size(); ++i) different += std::abs(joined[i].g - single[i].g) > 0.02f;
    }
    EXPECT_LT(together, apart / 2);
    EXPECT_LT(different, 30); // a pixel on an edge now and then, as the last digit of a place may differ
}

}
