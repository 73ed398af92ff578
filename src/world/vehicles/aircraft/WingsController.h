#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

/// The beat of wings in one direction of flight. All times in seconds.
class WingsAnimationSettings {
    ENGINE_RECORD(WingsAnimationSettings)
public:
    void Begin();
    void End();
    bool Running() const { return running; }
    /// The wings strike right now.
    bool CanAddForce() const;
    /// After some beats he glides for a while.
    bool Glide();

    float animationDuration = 1;
    float animationStartForce = 0.5f, animationEndForce = 1; ///< of each beat
    float moveForce = 1000;                                  ///< newtons
    float startGlideTimeMin = 5, startGlideTimeMax = 8;      ///< of beating
    float glideDelayMin = 1, glideDelayMax = 3;              ///< of gliding

private:
    float glideDelay = 0, startGlideTime = 0;
    double startGlide = 0, startTime = 0; ///< game time
    bool gliding = false, running = false;
};

/// The wings of a hero who has some.
class WingsController final : public AgentComponent {
    ENGINE_TYPE(WingsController)
public:
    void DeactivateOther(const WingsAnimationSettings& keep);
    void DeactivateAll();

    WingsAnimationSettings upWingsAnimationSettings, idleWingsAnimationSettings, leftWingsAnimationSettings,
        rightWingsAnimationSettings, frontWingsAnimationSettings, backWingsAnimationSettings;
};

}
