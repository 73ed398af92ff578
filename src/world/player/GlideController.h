#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/player/ICharacterModeProvider.h"

namespace engine {
class Body;
}

namespace App {

class GlideController;
class GlideSettings;
class PlayerAnimatorHandler;
class WingsAnimationHandler;

/// How a glider falls: leaning forward turns the fall into speed and a little lift.
class GlideBehaviour {
public:
    void Control(engine::Vector3& move, const engine::Ref<engine::Body>& rigidbody,
                 PlayerAnimatorHandler& animatorHandler, GlideController& controller);

    engine::Ref<GlideSettings> glideSettings;
    DurationTimer stopTimer; ///< since he hardly falls any more
};

/// Glides down from heights.
class GlideController final : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(GlideController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Glide; }
    bool Running() const override;
    /// He falls fast.
    bool Runnable() const;
    void Run() override;
    void Stop() override;
    /// In each physics step: the desired direction, in the world. Afterwards `move` holds the rest for walking.
    void Control(engine::Vector3& move);
    /// He knocks down people he hits.
    bool Crashable() const;
    /// Of a wingsuit, or the hero's default.
    void SetGlideSettings(const engine::Ref<GlideSettings>& settings) { glideBehaviour.glideSettings = settings; }
    bool HasWingsuit() const;

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDespawned() override { Stop(); }

    GlideBehaviour glideBehaviour;
    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<WingsAnimationHandler> wingsAnimatorHandler; ///< only heroes with wings
};

}
