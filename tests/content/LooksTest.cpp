/*
 * Puts shipped models and props into a scene with drawing off and measures their meshes: whether
 * the eyes lie open, how low the feet go and how near a held thing comes to a finger. Files are
 * listed from the content folder, so a new model is tested without being named here. Those paths
 * are relative, so the tests must run from the folder that holds "content". Lower limits on the
 * number of files and clips keep the animal tests from passing on nothing.
 */
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Gltf.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Fixture.h"
#include "world/interaction/HandPropsManager.h"

using namespace engine;

/// What would be seen of the shipped figures and of what they hold.
class Looks : public SceneTest {
protected:
    Looks() {
        Loop::SetDrawing(false);
        Assets::SetWaiting(true);
        [[maybe_unused]] static const bool hasStarted = (Loop::RunStartUp(), true);
    }
    // Looks only at the folders themselves, not below them, and gives the files in no particular
    // order.
    static std::vector<std::filesystem::path> Files(std::initializer_list<const char*> folders, const char* ending) {
        std::vector<std::filesystem::path> files;
        for (const char* folder : folders)
            for (const auto& file : std::filesystem::directory_iterator(std::string("content/") + folder))
                if (file.path().string().ends_with(ending)) files.push_back(file.path());
        return files;
    }
    static Ref<Sceneling> Show(const std::filesystem::path& file) {
        // Turns "content/meshes/hero.glb" into "Assets/meshes/hero.glb", the form in which assets
        // are asked for.
        return Assets::Load<Blueprint>("Assets/" + file.lexically_relative("content").string())->Instantiate();
    }
    // Clamping keeps the nearest point on the edge: for (3, 1, 0) and an edge from (0, 0, 0) to
    // (2, 0, 0) the share is 1.5, becomes 1, and the distance is taken to the end. The two ends
    // must differ, since the edge's squared length is the divisor.
    static float DistanceToEdge(Vector3 point, Vector3 a, Vector3 b) {
        const Vector3 edge = b - a;
        return Distance(point, a + edge * std::clamp(Dot(point - a, edge) / Dot(edge, edge), 0.0f, 1.0f));
    }
};

TEST_F(Looks, AnimalsHaveAnEyeOnEachSide) {
    using Paint = std::array<uint8_t, 4>;
    constexpr Paint Dark{20, 22, 30, 255}, Light{233, 230, 220, 255}; // the second on dark faces
    constexpr float Away = 0.5f, Tolerance = 0.005f;                  // metres
    const auto files = Files({"animals/meshes", "vehicles/beasts"}, ".glb");
    ASSERT_GT(files.size(), 15u);
    for (const auto& file : files) {
        const Ref<Sceneling> animal = Show(file);
        const Held<Mesh> mesh = animal->FindInChildren<SkinnedRenderer>()->SharedMesh();
        // Without a "Head" bone this is one past the last index, so no vertex matches and the
        // animal fails with no sides.
        const auto head = std::ranges::find(mesh->boneNames, "Head") - mesh->boneNames.begin();
        const auto isEye = [&](uint32_t vertex, Paint paint) {
            // Only vertices moved by the head alone count, which leaves out those blended with
            // another bone.
            const auto& weights = mesh->weights[vertex];
            return weights.bones[0] == head && weights.weights[0] == 1 && mesh->colors[vertex].bytes == paint;
        };
        // Light paint counts as an eye only when the head has no dark eye paint at all.
        const bool isDark = std::ranges::any_of(mesh->indices, [&](uint32_t vertex) { return isEye(vertex, Dark); });
        animal->AddComponent<MeshCollider>()->SetMesh(mesh);
        Step();
        std::set<bool> sides;
        for (size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
            if (!isEye(mesh->indices[i], isDark ? Dark : Light)) continue;
            const auto corner = [&](size_t n) { return mesh->positions[mesh->indices[i + n]]; };
            const Vector3 middle = (corner(0) + corner(1) + corner(2)) / 3;
            // The winding of the corners gives the outward direction. Mesh positions serve as
            // world positions here, which needs the animal to stand unmoved at the origin.
            const Vector3 out = Cross(corner(1) - corner(0), corner(2) - corner(0)).Unit();
            const RayHit hit = Physics::CastRay(middle + out * Away, -out, 2 * Away);
            // An uncovered eye is hit after 0.5. Something 0.02 in front of it gives 0.48, which
            // is beyond the tolerance. The set keeps one entry per side, however many triangles an
            // eye has.
            if (hit && std::abs(hit.distance - Away) < Tolerance) sides.insert(middle.x > 0);
        }
        EXPECT_EQ(sides.size(), 2u) << file;
        animal->DestroyNow();
    }
}

TEST_F(Looks, AnimalsAndBossesStandOnTheGroundAtEachStep) {
    constexpr float Deepest = 0.02f; // metres
    int clips = 0;
    for (const auto& file : Files({"animals/meshes", "vehicles/beasts", "bosses/meshes"}, ".glb")) {
        const Ref<Sceneling> animal = Show(file);
        const Ref<SkinnedRenderer> skin = animal->FindInChildren<SkinnedRenderer>();
        if (!skin) continue;
        for (const Held<Clip>& clip : GltfFile::Read(file).clips) {
            // "walk_slow" becomes "walk"; a name without an underscore is kept whole, as substr
            // then gets npos.
            const std::string name = clip->Name().substr(0, clip->Name().find('_'));
            if (name != "idle" && name != "walk" && name != "trot" && name != "run") continue;
            ++clips;
            for (int frame = 0; frame < clip->frameCount; ++frame) {
                animal->FindComponent<Animator>()->Sample(clip, float(frame) / Clip::FramesPerSecond);
                // The baked bounds follow the sampled pose: a lowest point of -0.015 passes and
                // -0.03 fails.
                EXPECT_GT(skin->Bake().bounds.min.y, -Deepest) << file << ' ' << clip->Name() << ' ' << frame;
            }
        }
        animal->DestroyNow();
    }
    // Renamed clips would be skipped above without a word; this notices.
    EXPECT_GT(clips, 70);
}

TEST_F(Looks, PeopleHoldThingsInTheirFingers) {
    constexpr float Reach = 0.07f; // metres from the middle finger's second bone
    const Ref<Animator> person = Show("content/meshes/hero.glb")->FindComponent<Animator>();
    for (const auto& file : Files({"templates/props"}, ".blueprint.json")) {
        if (file.filename() == "guitar.blueprint.json") continue; // it hangs on the chest
        const Ref<Sceneling> thing = Show(file);
        thing->FindComponent<App::HandProp>()->Spawn(*person);
        // Spawning decides the hand, so the finger to measure from is known only afterwards.
        const bool isLeft = thing->Parent() == person->Bone(HumanBone::LeftHand);
        const Vector3 finger =
            person->Bone(isLeft ? HumanBone::LeftMiddleIntermediate : HumanBone::RightMiddleIntermediate)->Position();
        // Starts at the limit itself, so a thing without any mesh stays at 0.07 and fails the
        // strict comparison below.
        float nearest = Reach;
        List<Ref<MeshRenderer>> parts;
        thing->FindAllInChildren(parts);
        for (const auto& part : parts) {
            const Mesh& mesh = *part->SharedMesh();
            for (size_t i = 0; i < mesh.indices.size(); ++i) {
                const auto at = [&](size_t index) {
                    return part->Sceneling()->ToWorld().Point(mesh.positions[mesh.indices[index]]);
                };
                // Pairs each corner with the next in its triangle: indices 3, 4 and 5 give the
                // edges 3-4, 4-5 and 5-3.
                nearest = std::min(nearest, DistanceToEdge(finger, at(i), at(i % 3 == 2 ? i - 2 : i + 1)));
            }
        }
        EXPECT_LT(nearest, Reach) << file;
        thing->DestroyNow();
    }
}
