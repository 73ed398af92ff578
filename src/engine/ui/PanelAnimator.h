#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Tween.h"

namespace engine {

enum class PanelAnimation : uint8_t { Intro, Loop, Outro };

/// How one element differs from its rest at the far end: an intro comes from there, an outro goes there, a loop goes
/// there and back for ever.
struct PanelMotion {
    ENGINE_RECORD(PanelMotion)
    Ref<RectTransform> m_Target; ///< the panel itself when it is empty
    Vector2 m_Offset;            ///< canvas units
    float m_Scale = 1;
    float m_Alpha = 1;
    float m_Delay = 0, m_Duration = 0.25f; ///< seconds of real time
    Ease m_Ease = Ease::OutCubic;
};

/// Moves a panel in and out, and something in it meanwhile. It runs in real time, so also while the game is paused.
class PanelAnimator final : public Builtin {
    ENGINE_TYPE(PanelAnimator)
public:
    PanelAnimator();

    /// From the start; the previous one stops where it is, without its `done`. Deactivating the panel also ends
    /// the animation. A loop is never done.
    void Play(PanelAnimation animation, std::function<void()> done = {});
    void PlayIntro() { Play(PanelAnimation::Intro); }
    void PlayOutro() { Play(PanelAnimation::Outro); }
    bool IsPlaying() const { return m_Playing.has_value(); }
    bool IsPaused() const { return m_IsPaused; }
    void SetPaused(bool isPaused) { m_IsPaused = isPaused; }
    void SetMotions(PanelAnimation animation, const List<PanelMotion>& motions) { m_Motions[int(animation)] = motions; }
    void SetSound(PanelAnimation animation, const Held<AudioClip>& sound) { m_Sounds[int(animation)] = sound; }

    void OnLateFrame(float) override;
    void OnObjectDisabled() override;

private:
    struct Rest { ///< as an element was before anything moved it
        Ref<RectTransform> target;
        Vector3 scale;
        Vector2 applied; ///< offset that is in its position now
    };
    void Show(float time);
    void ShowAt(const PanelMotion& motion, float away);
    Rest& RestOf(const Ref<RectTransform>& target);
    void End();

    std::array<List<PanelMotion>, 3> m_Motions; ///< by animation
    std::array<Held<AudioClip>, 3> m_Sounds;    ///< by animation
    bool m_LoopFollows = true;

    std::optional<PanelAnimation> m_Playing;
    std::function<void()> m_Done;
    std::vector<Rest> m_Rests;
    float m_Time = 0;
    bool m_IsPaused = false;
};

}
