/*
 * Runs a list of started clips on one skeleton: starting a clip appends an entry, the last entry
 * fades in and the ones before it fade out. Once a frame in the animate phase, the players in the
 * update list advance their entries, add them by weight into one shared pose and let the rig write
 * it to the bones. Marker events are fired last, when the list is no longer being walked.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Rig.h"
#include "engine/animation/UpdateList.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"

ENGINE_DESCRIBE(engine::ClipPlayer) {
    ENGINE_FIELD(m_Clips);
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_IsUnscaled);
    ENGINE_FIELD(m_StartsByItself);
    type.Operation("Play", &ClipPlayer::PlayByName);
    type.Operation("Stop", &ClipPlayer::Stop);
}

namespace engine {

static const AtPhase s_Play(Phase::Animate, "clip players", [](float) {
    UpdateList<ClipPlayer>::Each(
        [](ClipPlayer& player) { player.Evaluate(player.IsUnscaled() ? Time::UnscaledDelta() : Time::Delta()); });
});

ClipPlayer::ClipPlayer() = default;
ClipPlayer::~ClipPlayer() = default;

void ClipPlayer::OnObjectEnabled() {
    UpdateList<ClipPlayer>::Add(*this);
    if (m_StartsByItself && m_Playing.empty() && !m_Clips.IsEmpty()) Play();
}

void ClipPlayer::OnObjectDisabled() {
    UpdateList<ClipPlayer>::Remove(*this);
    // Disabling the component alone keeps the list, so its clips go on from the same time once it
    // is enabled again.
    if (!Sceneling()->IsActive()) Stop();
}

Held<Clip> ClipPlayer::FindClip(std::string_view name) const {
    const Held<Clip>* clip =
        m_Clips.Find([&](const Held<Clip>& each) { return each && (name.empty() || each->Name() == name); });
    return clip ? *clip : nullptr;
}

bool ClipPlayer::CrossFade(std::string_view name, float seconds) {
    const Held<Clip> clip = FindClip(name);
    if (!clip) {
        Log::Warning("{0} has no clip '{1}'", Path(), name);
        return false;
    }
    if (seconds <= 0) m_Playing.clear();
    m_FadeSeconds = seconds;
    // Backwards a clip starts at its end. With nothing to fade from, it has full weight at once.
    m_Playing.push_back({clip, m_Speed < 0 ? 1.0 : 0.0, m_Playing.empty() ? 1.0f : 0.0f});
    return true;
}

bool ClipPlayer::IsPlaying(std::string_view name) const {
    if (m_Playing.empty()) return false;
    const Playing& last = m_Playing.back();
    // A clip that was not evaluated yet counts as playing, even if the speed changed sign since it
    // was started.
    return (name.empty() || last.clip->Name() == name) &&
           (last.clip->isLooping || last.isNew || (m_Speed < 0 ? last.time > 0 : last.time < 1));
}

float ClipPlayer::Time() const {
    if (m_Playing.empty()) return 0;
    const Playing& last = m_Playing.back();
    // Looping time keeps counting: 2.25 in a clip of 4 s gives 1 s.
    return float(last.time - (last.clip->isLooping ? std::floor(last.time) : 0)) * last.clip->length;
}

void ClipPlayer::Evaluate(float seconds) {
    if (m_Playing.empty() || !std::isfinite(seconds * m_Speed)) return;
    if (!m_Rig || m_Rig->Skeleton().Hash() != m_Playing.back().clip->skeleton->Hash())
        m_Rig = std::make_unique<Rig>(m_Playing.back().clip->skeleton, *Sceneling());

    static Pose pose;
    pose.Clear(m_Rig->Count());
    const float fade = m_FadeSeconds > 0 ? std::abs(seconds) / m_FadeSeconds : 1;
    struct Passed {
        Held<Clip> clip;
        double from, to;
        bool isNew;
    };
    static std::vector<Passed> passed;
    passed.clear();
    for (Playing& playing : m_Playing) {
        playing.weight = Clamp01(playing.weight + (&playing == &m_Playing.back() ? fade : -fade));
        const double before = playing.time;
        const bool isNew = std::exchange(playing.isNew, false);
        // The first evaluation does not advance, so the start is shown. Afterwards 0.1 s of a 2 s
        // clip adds 0.05.
        if (!isNew && playing.clip->length > 0) playing.time += double(seconds) * m_Speed / playing.clip->length;
        if (!playing.clip->isLooping) playing.time = std::clamp(playing.time, 0.0, 1.0);
        m_Rig->Add(pose, *playing.clip, playing.time, playing.weight, playing.signs);
        if (!playing.clip->markers.empty()) passed.push_back({playing.clip, before, playing.time, isNew});
    }
    std::erase_if(m_Playing, [](const Playing& playing) { return playing.weight <= 0; });
    if (pose.weight <= 0) return;
    pose.Normalize();
    m_Rig->Write(pose);
    // The shared list is moved out first, so a handler that evaluates a player does not change the
    // one walked here.
    for (const Passed& each : std::exchange(passed, {}))
        each.clip->FireEvents(*Sceneling(), each.from, each.to, each.isNew);
}

}
