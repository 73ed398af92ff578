#pragma once
#include "engine/animation/RetargetedClip.h"
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {

class Rig;

/// Plays single clips by name, for doors, props and simple animals.
class ClipPlayer final : public Builtin {
    ENGINE_TYPE(ClipPlayer)
public:
    ClipPlayer();
    ~ClipPlayer() override;
    bool RunsOnDisplay() const override { return true; }

    void AddClip(const Held<Clip>& clip) { m_Clips.Add(clip); }
    Held<Clip> FindClip(std::string_view name) const;
    /// Plays from the start without a fade; the first clip when no name is given. False when there is no such clip.
    bool Play(std::string_view name = {}) { return CrossFade(name, 0); }
    bool CrossFade(std::string_view name, float seconds = 0.3f);
    /// Keeps the current pose.
    void Stop() { m_Playing.clear(); }
    /// False once a clip that does not loop has ended.
    bool IsPlaying(std::string_view name = {}) const;

    // Of the clip played last
    float Time() const;                     ///< seconds
    float Speed() const { return m_Speed; } ///< below 0 backwards
    void SetSpeed(float speed) { m_Speed = speed; }
    bool IsUnscaled() const { return m_IsUnscaled; }
    void SetUnscaled(bool isUnscaled) { m_IsUnscaled = isUnscaled; }
    /// Advances immediately, in addition to the per-frame evaluation.
    void Evaluate(float seconds);

private:
    struct Playing {
        Held<Clip> clip;
        double time = 0; ///< normalized time
        float weight = 0;
        bool isNew = true;
        BlendSigns signs;
    };
    template <class T>
    friend class UpdateList;

    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void PlayByName(std::string name) { Play(name); }

    List<Held<Clip>> m_Clips;
    float m_Speed = 1;
    bool m_IsUnscaled = false;
    bool m_StartsByItself = true; ///< plays the first clip whenever the object is activated

    std::vector<Playing> m_Playing; ///< the last one fades in, the others out
    float m_FadeSeconds = 0;
    std::unique_ptr<Rig> m_Rig;
    size_t m_Place = 0;
};

}
