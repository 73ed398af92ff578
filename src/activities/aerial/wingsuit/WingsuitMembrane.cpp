/*
 * Keeps a cloth mesh stretched between the arms, hips and legs of an animated figure. Create hangs
 * a new object under the figure and gives its mesh to both the component and the renderer.
 * OnLateFrame then refills that shared mesh from the bones, so the cloth follows the pose without
 * the renderer being touched again. SetColor takes effect at the next refill, because the colour
 * is written into the vertices.
 */
#include "activities/aerial/wingsuit/WingsuitMembrane.h"

#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/render/MeshRenderer.h"

ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::WingsuitMembrane) {}

namespace App::AerialMinigames::Wingsuit {

using engine::HumanBone, engine::Vector3;

engine::Ref<WingsuitMembrane> WingsuitMembrane::Create(const engine::Ref<engine::Animator>& figure,
                                                       const engine::Held<engine::Material>& cloth) {
    const auto object = engine::Sceneling::Create("Membrane", figure->Sceneling());
    object->SetLayer(figure->Sceneling()->Layer());
    const auto membrane = object->AddComponent<WingsuitMembrane>();
    membrane->m_Figure = figure;
    membrane->m_Mesh = engine::NewAsset<engine::Mesh>("Membrane");
    const auto renderer = object->AddComponent<engine::MeshRenderer>();
    renderer->SetMesh(membrane->m_Mesh);
    renderer->SetMaterial(cloth);
    return membrane;
}

Vector3 WingsuitMembrane::At(HumanBone bone) const {
    // Vertices are stored relative to this object, so the bone's world position has to be brought
    // into its local space.
    return Sceneling()->PointToLocal(m_Figure->Bone(bone)->Position());
}

void WingsuitMembrane::OnLateFrame(float) {
    struct Side {
        HumanBone shoulder, elbow, hand, hip, knee, foot;
    };
    constexpr Side Left{HumanBone::LeftUpperArm, HumanBone::LeftLowerArm, HumanBone::LeftHand,
                        HumanBone::LeftUpperLeg, HumanBone::LeftLowerLeg, HumanBone::LeftFoot};
    constexpr Side Right{HumanBone::RightUpperArm, HumanBone::RightLowerArm, HumanBone::RightHand,
                         HumanBone::RightUpperLeg, HumanBone::RightLowerLeg, HumanBone::RightFoot};
    constexpr float LegShade = 0.7f;
    if (!m_Figure) return;
    engine::MeshData& mesh = *m_Mesh;
    mesh = {};
    const auto add = [&](Vector3 a, Vector3 b, Vector3 c, float shade) {
        const engine::Color color{m_Color.r * shade, m_Color.g * shade, m_Color.b * shade, 1};
        // The second three corners repeat the triangle with reversed winding. Vertices are not
        // shared between the two faces, as their opposite normals would otherwise be merged.
        for (const Vector3 corner : {a, b, c, a, c, b}) { // seen from both sides
            mesh.indices.push_back(uint32_t(mesh.positions.size()));
            mesh.positions.push_back(corner);
            mesh.colors.push_back(color);
        }
    };
    for (const Side& side : {Left, Right}) {
        const Vector3 elbow = At(side.elbow), hip = At(side.hip), knee = At(side.knee);
        add(At(side.shoulder), elbow, hip, 1);
        add(elbow, knee, hip, 1);
        add(elbow, At(side.hand), knee, 1);
    }
    const Vector3 leftKnee = At(Left.knee), rightKnee = At(Right.knee), leftFoot = At(Left.foot);
    // The leg panel starts at the midpoint between the hips; the two triangles after it split the
    // four-cornered area between knees and feet.
    add((At(Left.hip) + At(Right.hip)) / 2, leftKnee, rightKnee, LegShade);
    add(leftKnee, leftFoot, rightKnee, LegShade);
    add(rightKnee, leftFoot, At(Right.foot), LegShade);
    // The range is set after the last triangle, as it must cover them all: 3 for each side and 3
    // for the legs make 9, with 6 indices each, so 54.
    mesh.submeshes = {{0, uint32_t(mesh.indices.size()), {}}};
    mesh.RecomputeNormals();
    mesh.RecomputeBounds();
    m_Mesh->Changed();
}

}
