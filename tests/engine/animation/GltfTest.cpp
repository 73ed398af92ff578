/*
 * Checks the glTF reader on two levels: GltfFile used directly, on model files or on small ones
 * packed by Glb, and the same content requested through Assets by address, up to instantiated
 * blueprints. The direct tests cover the change of axes, the node tree, sampling of animations and
 * the refusal of damaged input. Model paths are relative, so the tests need the right working
 * directory, and many expected values describe those particular models.
 */
#include "engine/assets/Gltf.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/core/Json.h"
#include "engine/loop/Loop.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Blueprint.h"

using namespace engine;

static std::string Glb(const std::string& json, const std::string& binary = {}) {
    std::string file = "glTF";
    // Appends the low 32 bits of a size as they lie in memory, which matches GLB's little-endian
    // words on a little-endian machine.
    const auto word = [&](size_t value) {
        const auto v = uint32_t(value);
        file.append(reinterpret_cast<const char*>(&v), 4);
    };
    // Negating the unsigned size makes the remainder the number of spaces up to the next multiple
    // of four: size 10 gives 2, size 12 gives 0.
    word(2), word(0), word(json.size()), file += "JSON" + json + std::string(-json.size() % 4, ' ');
    // The length of 4 is given because the chunk type ends in a zero byte, which a plain C string
    // would drop.
    word(binary.size()), file += std::string("BIN\0", 4) + binary;
    return file;
}

TEST(Gltf, ReadsARigThatFacesForward) {
    const GltfFile file = GltfFile::Read("content/meshes/hero.glb");
    const Skeleton& skeleton = *file.skeleton;
    ASSERT_TRUE(skeleton.IsHuman());
    for (int role = 0; role < int(HumanBone::LastBone); ++role) EXPECT_GE(skeleton.Find(HumanBone(role)), 0) << role;
    EXPECT_EQ(skeleton.Bones()[0].name, "Root");
    // Left is negative x and forward positive z, so a rig mirrored or turned around fails here.
    EXPECT_LT(skeleton.RestPosition(skeleton.Find(HumanBone::LeftHand)).x, -0.3f);
    EXPECT_GT(skeleton.RestPosition(skeleton.Find(HumanBone::LeftToes)).z, 0.05f);

    const Mesh& mesh = *file.meshes.at(0);
    EXPECT_EQ(mesh.weights.size(), mesh.positions.size());
    EXPECT_NEAR(mesh.bounds.Size().y, 1.8f, 0.15f);
    double outward = 0, rest = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) { // clockwise triangles agree with their normals
        const auto corner = [&](size_t k) { return mesh.positions[mesh.indices[i + k]]; };
        // Each triangle votes 1 or -1 whatever its area. A sum above 95% of the count lets fewer
        // than 2.5% disagree: of 1000 triangles, 24 wrong ones give 952 and pass, 25 give 950 and
        // fail.
        outward += Dot(Cross(corner(1) - corner(0), corner(2) - corner(0)), mesh.normals[mesh.indices[i]]) > 0 ? 1 : -1;
    }
    EXPECT_GT(outward, 0.95 * double(mesh.indices.size() / 3));
    for (size_t i = 0; i < mesh.boneNames.size();
         ++i) { // standing at rest, legs and face leave the points where they are
        if (!mesh.boneNames[i].ends_with("Leg") && !mesh.boneNames[i].ends_with("Eye")) continue;
        const int bone = skeleton.Find(mesh.boneNames[i]);
        // The bind pose takes a point into the bone's space and the rest pose brings it back, so
        // the product should be the identity. A point away from the origin reveals a leftover
        // rotation as well as a shift.
        const Matrix4 skin =
            Matrix4::Pose(skeleton.RestPosition(bone), skeleton.RestRotation(bone)) * mesh.bindPoses[i];
        rest = std::max(rest, double(Distance(skin.Point({0.3f, 1, 0.2f}), {0.3f, 1, 0.2f})));
    }
    EXPECT_LT(rest, 1e-3);

    const auto walk = std::ranges::find_if(file.clips, [](const Held<Clip>& clip) { return clip->Name() == "walk"; });
    ASSERT_TRUE(walk != file.clips.end());
    EXPECT_TRUE((*walk)->isLooping);
    EXPECT_FALSE((*walk)->markers.empty());
    EXPECT_EQ((*walk)->movedBones.at(0), 0);
    // Positions are stored frame after frame, one per moved bone, and the root is the first of
    // these. With 3 moved bones, its position in frame 2 is at index 6.
    const auto root = [&](int frame) { return (*walk)->positions[size_t(frame) * (*walk)->movedBones.size()]; };
    // The walk must carry the root itself forward by more than one unit, not just move the legs on
    // the spot.
    EXPECT_GT(root((*walk)->frameCount - 1).z - root(0).z, 1);
}

TEST(Gltf, KeepsTheNodeHierarchy) {
    const GltfFile car = GltfFile::Read("content/meshes/car.glb");
    // Expects the name to exist and hands back a copy of the node.
    const auto find = [&](std::string_view name) {
        return *std::ranges::find_if(car.nodes, [&](const auto& node) { return node.name == name; });
    };
    EXPECT_EQ(car.nodes[size_t(find("WheelFrontLeft").parent)].name, "Car");
    EXPECT_LT(find("DoorFrontLeft").position.x, 0);
    EXPECT_GT(find("WheelFrontLeft").position.z, 0);
    EXPECT_EQ(car.meshes[size_t(find("WheelFrontLeft").mesh)]->submeshes.at(1).material, "Rubber");
    EXPECT_FALSE(car.skeleton);
}

TEST(Gltf, MirrorsRotations) {
    // A quarter turn to the left of somebody facing forward, as a matrix and as numbers.
    const GltfFile file =
        GltfFile::Parse(Glb(R"({"nodes": [{"rotation": [0, 0.70710678, 0, 0.70710678], "children": [1]},
        {"matrix": [0,0,-2,0, 0,3,0,0, 1,0,0,0, 5,6,7,1]}]})"));
    // The second node is a child of the first, yet both must show just one quarter turn: rotations
    // are relative to the parent.
    for (const GltfFile::Node& node : file.nodes)
        EXPECT_LT(Distance(node.rotation * Vector3::Forward, Vector3::Left), 1e-5f);
    // The matrix is listed column by column, with the translation last. Mirroring turns its x of 5
    // into -5, and the column lengths give the scale: (0,0,-2), (0,3,0) and (1,0,0) become 2, 3
    // and 1.
    EXPECT_EQ(file.nodes[1].position, (Vector3{-5, 6, 7}));
    EXPECT_EQ(file.nodes[1].scale, (Vector3{2, 3, 1}));
}

TEST(Gltf, ReadsEachInterpolationMode) {
    // Two keys a second apart, from 0 to 8 along z; cubic ones have a slope before and behind each.
    for (auto [way, keys, middle] : {std::tuple{"LINEAR", std::vector<float>{0, 8}, 4.0f},
                                     {"STEP", {0, 8}, 0},
                                     {"CUBICSPLINE", {0, 0, 16, 0, 8, 0}, 6}}) {
        std::string binary;
        const auto put = [&](float value) { binary.append(reinterpret_cast<const char*>(&value), 4); };
        // The two key times fill the first 8 bytes, hence the byteOffset of 8 for the positions
        // that follow.
        put(0), put(1);
        for (float key : keys) put(0), put(0), put(key);
        const std::string count = std::to_string(keys.size());
        const GltfFile file = GltfFile::Parse(
            Glb(R"({"nodes": [{"name": "Door"}], "bufferViews": [{"buffer": 0, "byteLength": )" +
                    std::to_string(binary.size()) + R"(}],
            "accessors": [{"bufferView": 0, "componentType": 5126, "type": "SCALAR", "count": 2}, {"bufferView": 0, "byteOffset": 8, "componentType": 5126, "type": "VEC3", "count": )" +
                    count + R"(}],
            "animations": [{"name": "open", "samplers": [{"input": 0, "output": 1, "interpolation": ")" +
                    way + R"("}], "channels": [{"sampler": 0, "target": {"node": 0, "path": "translation"}}]}]})",
                binary));
        const Clip& clip = *file.clips.at(0);
        // One second becomes 31 frames with both ends included, so index 15 lies exactly halfway
        // and index 30 on the last key.
        EXPECT_EQ(clip.frameCount, 31);
        EXPECT_NEAR(clip.positions[15].z, middle, 1e-4f) << way;
        EXPECT_NEAR(clip.positions[30].z, 8, 1e-4f) << way;
    }
}

TEST(Gltf, RefusesDamagedFiles) {
    // 36 bytes hold exactly three positions of three 4-byte floats.
    const std::string view = R"("bufferViews": [{"buffer": 0, "byteOffset": 0, "byteLength": 36}], )";
    const auto mesh = [&](const std::string& accessor, const std::string& more = "") {
        return "{" + view + R"("accessors": [{"bufferView": 0, "componentType": 5126, "type": "VEC3", )" + accessor +
               R"(}], "nodes": [{"mesh": 0}],
            "meshes": [{"primitives": [{"attributes": {"POSITION": 0}})" +
               more + "]}]}";
    };
    // The undamaged form must parse first; otherwise the refusals below could come from the
    // template and not from the damage.
    EXPECT_EQ(GltfFile::Parse(Glb(mesh(R"("count": 3)"), std::string(36, 0))).meshes.size(), 1u);
    // Four positions would need 48 bytes, and three from offset 1 would end at byte 37. The count
    // and offset of 18446744073709551615 are the largest 64-bit value, where a careless bounds
    // check would wrap around. The node lists hold circles, an index out of range and a child with
    // two parents.
    for (const std::string& json :
         {mesh(R"("count": 4)"), mesh(R"("count": 18446744073709551615)"), mesh(R"("count": 3, "byteOffset": 1)"),
          mesh(R"("count": 3, "byteOffset": 18446744073709551615)"), mesh(R"("count": 0)"),
          mesh(R"("count": 3)", R"(, {"attributes": {}})"), mesh(R"("count": -3)"),
          std::string(R"({"nodes": [{"children": [1]}, {"children": [0]}]})"),
          std::string(R"({"nodes": [{"children": [0]}]})"), std::string(R"({"nodes": [{"children": [7]}]})"),
          std::string(R"({"nodes": [{"children": [2]}, {"children": [2]}, {}]})"),
          std::string(R"({"nodes": [{"mesh": 0}]})"), std::string(R"({"nodes": [{"translation": [1, 2]}]})"),
          std::string(R"({"extensionsRequired": ["Packed"]})"), std::string("{"), std::string()})
        EXPECT_THROW(GltfFile::Parse(Glb(json, std::string(36, 0))), Error) << json;

    // Whatever single bytes change or are cut off: an error or a file, never a crash.
    const std::string good = ReadFile("content/meshes/hero.glb");
    // The fixed seed repeats the same damage on every run, so a failure can be reproduced.
    std::minstd_rand random(3);
    for (int round = 0; round < 300; ++round) {
        std::string bad = good;
        // The first change may hit anywhere in the file; the other three stay within the first
        // 9000 bytes, where the header and the start of the JSON lie.
        for (int i = 0; i < 4; ++i) bad[random() % (i ? 9000 : bad.size())] = char(random());
        // Every fourth round also cuts the file, possibly down to nothing.
        if (round % 4 == 0) bad.resize(random() % bad.size());
        try {
            GltfFile::Parse(bad);
        } catch (const Error&) {
        }
    }
}

TEST(Gltf, LoadsSubAssetsByAddress) {
    const Held<Clip> walk = Assets::Load<Clip>("Assets/Meshes/hero.glb#walk");
    ASSERT_TRUE(walk);
    EXPECT_EQ(walk->Name(), "walk");
    EXPECT_EQ(Assets::Load<Clip>("Assets/Meshes/hero.glb#walk"), walk);
    EXPECT_EQ(Assets::Load<Mesh>("Assets/Meshes/car.glb#WheelFrontLeft")->submeshes.size(), 2u);
    EXPECT_TRUE(Assets::Load<Skeleton>("Assets/Meshes/hero.glb")->IsHuman());
    // An unknown part of an existing file gives an empty handle, not an exception.
    EXPECT_FALSE(Assets::Load<Clip>("Assets/Meshes/hero.glb#nonsense"));
}

TEST(Gltf, GivesTemplates) {
    const Ref<Sceneling> hero = Assets::Load<Blueprint>("Assets/Meshes/hero.glb")->Instantiate({3, 0, 4}, {});
    EXPECT_TRUE(hero->FindComponent<Animator>()->IsHuman());
    EXPECT_LT(Distance(hero->FindComponent<Animator>()->Bone(HumanBone::Hips)->Position(), {3, 0.96f, 4}), 0.1f);
    // The second bone is a child of the first, which hangs directly below the instance.
    EXPECT_EQ(hero->FindInChildren<SkinnedRenderer>()->Bones()[1]->Parent()->Parent(), hero);

    const Ref<Sceneling> crate = Assets::Load<Blueprint>("Assets/Meshes/props.glb#Crate")->Instantiate({0, 5, 0}, {}),
                         car = Assets::Load<Blueprint>("Assets/Meshes/car.glb")->Instantiate();
    // The crate and the car come from different files but must share one material object.
    EXPECT_EQ(crate->FindComponent<MeshRenderer>()->SharedMaterial(),
              car->FindInChildren<MeshRenderer>()->SharedMaterial());
    EXPECT_TRUE(car->FindChild("DoorFrontLeft"));
    for (int i = 0; i < 30; ++i) Loop::Step(0.02);
    // Thirty steps are 0.6 seconds, in which free fall from 5 covers about 1.8, so the template
    // must bring physics along.
    EXPECT_LT(crate->Position().y, 4);
    EXPECT_FALSE(Assets::Load<Blueprint>("Assets/Meshes/props.glb#Nonsense"));
    Loop::ShutDown();
}
