/*
 * Turns the bones of a chain late in each frame, so that it swings behind its root and its tip can
 * reach for a target. Each frame first undoes its own earlier turning, then takes the posed
 * positions as goals, simulates points that are pulled to them, bends these towards the target and
 * rotates the bones to match.
 */
#include "engine/animation/BoneChain.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"

ENGINE_DESCRIBE(engine::BoneChain) {
    ENGINE_FIELD(m_Root);
    ENGINE_FIELD(m_Tip);
    ENGINE_FIELD(m_Target);
    ENGINE_FIELD(m_Weight);
    ENGINE_FIELD(m_Stiffness);
    ENGINE_FIELD(m_Damping);
    ENGINE_FIELD(m_Gravity);
    type.Order(engine::Hook::LateFrame, 100); // after scripts that move its root
}

namespace engine {

constexpr float LongestChainStep = 1 / 60.0f; ///< seconds; longer frames are split to keep the springs stable
constexpr float TeleportDistance = 5;         ///< metres in one frame
constexpr int ReachIterations = 6;

void BoneChain::OnObjectEnabled() {
    const Ref<engine::Sceneling> root = m_Root ? m_Root : Sceneling();
    // The climb below ends only at the root, so a tip outside the root's branch is dropped.
    Ref<engine::Sceneling> tip = m_Tip && m_Tip->IsChildOf(root) ? m_Tip : nullptr;
    if (!tip)
        for (tip = root; tip->ChildCount() > 0;) tip = tip->Child(0);
    m_Links.Clear();
    for (auto bone = tip;; bone = bone->Parent()) {
        m_Links.Insert(0, {.bone = bone, .posed = bone->LocalRotation(), .written = bone->LocalRotation()});
        if (bone == root) break;
    }
    m_IsFresh = true;
}

/// A bone that still has what was written last frame is not animated: it gets back what it had before.
void BoneChain::RestorePose() {
    for (Link& link : m_Links) {
        if (!link.bone) continue;
        const Quaternion now = link.bone->LocalRotation();
        // An exact comparison works because the written rotation was read back from the bone, not
        // taken from the computed one.
        if (now.x == link.written.x && now.y == link.written.y && now.z == link.written.z && now.w == link.written.w)
            link.bone->SetLocalRotation(link.posed);
        link.posed = link.written = link.bone->LocalRotation();
    }
}

void BoneChain::OnLateFrame(float deltaTime) {
    if (m_Links.size() < 2 || !m_Links.Last().bone) return;
    RestorePose();
    // Goals are read once all bones are restored, as a parent's rotation moves its descendants.
    for (Link& link : m_Links) link.goal = link.bone->Position();
    Trail(deltaTime);
    for (Link& link : m_Links) link.shown = link.point;
    if (m_Target && m_Weight > 0) Reach(Lerp(m_Links.Last().point, m_Target->Position(), m_Weight));
    // From the root down, because each turn moves the bones after it; positions are therefore read
    // anew. The tip itself is not turned.
    for (size_t i = 0; i + 1 < m_Links.size(); ++i) {
        const auto& bone = m_Links[i].bone;
        const Vector3 from = bone->Position();
        bone->SetRotation(
            (Quaternion::FromTo(m_Links[i + 1].bone->Position() - from, m_Links[i + 1].shown - from) * bone->Rotation())
                .Normalized());
        m_Links[i].written = bone->LocalRotation();
    }
}

void BoneChain::Trail(float deltaTime) {
    const bool hasJumped = Distance(m_Links[0].point, m_Links[0].goal) > TeleportDistance;
    if (std::exchange(m_IsFresh, false) || hasJumped || m_Stiffness <= 0) {
        for (Link& link : m_Links) {
            link.point = link.goal;
            link.velocity = {};
        }
        return;
    }
    m_Links[0].point = m_Links[0].goal;
    // A frame of 0.04 seconds makes 3 steps of 0.0133. With 8 steps at most, time beyond 0.133
    // seconds is dropped.
    const int steps = std::clamp(int(std::ceil(deltaTime / LongestChainStep)), 1, 8);
    const float step = std::min(deltaTime / float(steps), LongestChainStep);
    for (int n = 0; n < steps; ++n)
        for (size_t i = 1; i < m_Links.size(); ++i) {
            Link& link = m_Links[i];
            const Vector3 parent = m_Links[i - 1].point;
            link.velocity += ((link.goal - link.point) * m_Stiffness + Physics::Gravity() * m_Gravity) * step;
            // Clamped, since strong damping would otherwise reverse the velocity.
            link.velocity *= std::max(0.0f, 1 - m_Damping * step);
            const Vector3 direction = (link.point + link.velocity * step - parent).Unit();
            // Puts the point back at bone length from its parent's new place; the velocity along
            // the bone is then removed.
            link.point = parent + direction * Length(i);
            link.velocity = ProjectOnPlane(link.velocity, direction);
        }
}

/// Forward and backward reaching: each pass pins one end and restores the lengths from there.
void BoneChain::Reach(Vector3 target) {
    const size_t last = m_Links.size() - 1;
    for (int n = 0; n < ReachIterations; ++n) {
        m_Links[last].shown = target;
        // The backward pass leaves link 0 alone, so the root stays put. The forward pass comes
        // last, so the lengths hold even if the tip falls short of the target.
        for (size_t i = last; i > 1; --i)
            m_Links[i - 1].shown = m_Links[i].shown + (m_Links[i - 1].shown - m_Links[i].shown).Unit() * Length(i);
        for (size_t i = 1; i <= last; ++i)
            m_Links[i].shown = m_Links[i - 1].shown + (m_Links[i].shown - m_Links[i - 1].shown).Unit() * Length(i);
    }
}

}
