/*
 * Moves elements between their rest and a far end by turning elapsed real time into a distance,
 * from 0 at rest to 1 far away. Play starts an animation, OnLateFrame advances it and End finishes
 * it. What was changed is remembered in m_Rests across animations, until disabling the object puts
 * it back.
 */
#include "engine/ui/PanelAnimator.h"
#include "engine/audio/AudioSource.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"

ENGINE_DESCRIBE(engine::PanelMotion) {
    ENGINE_FIELD(m_Target);
    ENGINE_FIELD(m_Offset);
    ENGINE_FIELD(m_Scale);
    ENGINE_FIELD(m_Alpha);
    ENGINE_FIELD(m_Delay);
    ENGINE_FIELD(m_Duration);
    ENGINE_FIELD(m_Ease);
}
ENGINE_DESCRIBE(engine::PanelAnimator) {
    ENGINE_FIELD(m_Motions);
    ENGINE_FIELD(m_Sounds);
    ENGINE_FIELD(m_LoopFollows);
    type.Operation("PlayIntro", &PanelAnimator::PlayIntro);
    type.Operation("PlayOutro", &PanelAnimator::PlayOutro);
}

namespace engine {

PanelAnimator::PanelAnimator() {
    PanelMotion near;
    near.m_Scale = 0.94f;
    near.m_Alpha = 0;
    near.m_Duration = 0.2f;
    m_Motions[int(PanelAnimation::Intro)].Add(near);
    // The same record goes on, so the outro keeps the scale and alpha of the intro and is only
    // quicker and eased differently.
    near.m_Duration = 0.14f;
    near.m_Ease = Ease::InCubic;
    m_Motions[int(PanelAnimation::Outro)].Add(near);
}

void PanelAnimator::Play(PanelAnimation animation, std::function<void()> done) {
    m_Playing = animation;
    m_Done = std::move(done);
    m_Time = 0;
    // Takes the first pose at once instead of waiting for the next late frame.
    Show(0);
    if (const Held<AudioClip>& sound = m_Sounds[int(animation)])
        if (const Ref<AudioSource> source = FindComponent<AudioSource>()) source->PlayOneShot(sound);
}

void PanelAnimator::OnLateFrame(float) {
    if (!m_Playing || m_IsPaused) return;
    m_Time += std::min(Time::UnscaledDelta(), 0.05f); // a slow frame does not eat the whole animation
    Show(m_Time);
    if (*m_Playing == PanelAnimation::Loop) return;
    for (const PanelMotion& motion : m_Motions[int(*m_Playing)])
        if (m_Time < motion.m_Delay + motion.m_Duration) return;
    End();
}

// State and callback are cleared first, since Play overwrites both. The callback comes last, so an
// animation that it starts replaces the loop.
void PanelAnimator::End() {
    const PanelAnimation ended = *m_Playing;
    m_Playing.reset();
    const auto done = std::exchange(m_Done, {});
    if (ended == PanelAnimation::Intro && m_LoopFollows && !m_Motions[int(PanelAnimation::Loop)].IsEmpty())
        Play(PanelAnimation::Loop);
    if (done) done();
}

void PanelAnimator::OnObjectDisabled() {
    for (const Rest& rest : m_Rests) {
        if (!rest.target) continue;
        rest.target->SetAnchoredPosition(rest.target->AnchoredPosition() - rest.applied);
        rest.target->Sceneling()->SetLocalScale(rest.scale);
        if (const Ref<CanvasGroup> group = rest.target->FindComponent<CanvasGroup>()) group->SetAlpha(1);
    }
    m_Rests.clear();
    // End still calls the callback, and it or the loop may start something new, which the reset
    // below stops.
    if (m_Playing && !IsMarkedDestroyed()) End();
    m_Playing.reset();
}

// The scale is taken at first touch, before a motion changes it. The reference holds only until
// another element is added.
PanelAnimator::Rest& PanelAnimator::RestOf(const Ref<RectTransform>& target) {
    for (Rest& rest : m_Rests)
        if (rest.target == target) return rest;
    return m_Rests.emplace_back(Rest{target, target->Sceneling()->LocalScale(), {}});
}

void PanelAnimator::Show(float time) {
    for (const PanelMotion& motion : m_Motions[int(*m_Playing)]) {
        // A motion without duration is at its end at once. In a loop, part 1.5 comes back to 0.5.
        const float part = motion.m_Duration > 0 ? (time - motion.m_Delay) / motion.m_Duration : 1;
        float away;
        if (*m_Playing == PanelAnimation::Loop)
            away = part > 0 ? Eased(motion.m_Ease, PingPong(part, 1)) : 0;
        else {
            const float done = Eased(motion.m_Ease, Clamp01(part));
            away = *m_Playing == PanelAnimation::Intro ? 1 - done : done;
        }
        ShowAt(motion, away);
    }
}

// Only the difference to the last offset is applied: at position 100 with 20 applied, a new offset
// of 5 gives 85. Scale and alpha are written only by motions that change them, so others can share
// the target.
void PanelAnimator::ShowAt(const PanelMotion& motion, float away) {
    const Ref<RectTransform> target = motion.m_Target ? motion.m_Target : FindComponent<RectTransform>();
    if (!target) return;
    Rest& rest = RestOf(target);
    const Vector2 offset = motion.m_Offset * away;
    if (!(offset == rest.applied))
        target->SetAnchoredPosition(target->AnchoredPosition() - rest.applied + offset); // others may move it too
    rest.applied = offset;
    if (motion.m_Scale != 1) target->Sceneling()->SetLocalScale(rest.scale * LerpUnclamped(1, motion.m_Scale, away));
    if (motion.m_Alpha != 1)
        target->Sceneling()->FindOrAdd<CanvasGroup>()->SetAlpha(LerpUnclamped(1, motion.m_Alpha, away));
}

}
