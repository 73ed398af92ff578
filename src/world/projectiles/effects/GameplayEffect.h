#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Particles;
}

namespace App {

/// A visual effect that is shown for a while and goes back to its pool by itself: when its time is over, and when the
/// object that it was hung on is deactivated.
class GameplayEffect : public BaseBehaviour {
    ENGINE_TYPE(GameplayEffect)
public:
    using ReturnToCache = std::function<void(const engine::Ref<GameplayEffect>&)>;

    /// Once, by whoever owns it.
    void Initialize(ReturnToCache returnToCache);
    /// At a position in the world, or in its parent.
    void Activate(engine::Vector3 position, const engine::Ref<engine::Sceneling>& parentOverride = {},
                  bool isLocalPosition = false, bool isUnscaledTime = false);
    /// Hides it and gives it back, at once or after so many seconds.
    void Deactivate();
    void Deactivate(float duration);
    /// Restarts the timer with the authored time.
    void ResetTimer() { timer.Run(deactivationTime); }
    void ActivateParticles(bool activate);
    bool IsBrief() const { return timer.Running(); } ///< ends by itself

protected:
    virtual void OnInitialize() {}
    virtual void OnActivate() {}
    virtual void OnDeActivate() {}
    virtual void OnDeActivate(float) {}
    virtual void OnUpdate() {}

    DurationTimer timer;
    engine::List<engine::Ref<engine::Particles>> particles;

private:
    void OnFrame(float deltaTime) final;
    void OnObjectDisabled() final;

    float deactivationTime = 0; ///< seconds; 0 stays until it is told
    engine::Ref<engine::Sceneling> parentOrginal;
    ReturnToCache returnToCache;
    engine::Ref<engine::Sceneling> m_Host; ///< the parent override of this activation
};

}
