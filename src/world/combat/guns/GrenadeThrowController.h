#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/player/ICharacterModeProvider.h"

namespace App {

enum class GunType : int32_t;
class GunSaveEntity;
class WeaponSettingsItem;

/// Marks the model that the hero holds while he throws that kind.
class GrenadeMesh final : public engine::Component {
    ENGINE_TYPE(GrenadeMesh)
public:
    GunType grenadeType{};
};

/// Keeps the hero's selected kind of grenade, and throws one along the camera's view.
class GrenadeThrowController final : public UpdatablePlayerAgentComponent, public ICharacterModeController {
    ENGINE_TYPE(GrenadeThrowController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Grenade; }
    bool Running() const override { return active; }
    bool Runnable() const;
    /// Starts the throw; with sticky rockets selected, plants one instead.
    void Run() override;
    void Stop() override;
    /// The clip calls it when the hand lets go.
    void OnThrowGrenade();
    /// Turns the hero to where the camera looks.
    void FaceView() const;

    GunType SelectedType() const { return _grenadeType; } ///< `Unknown` without one
    int SelectedAmmo() const;
    void SetGrenadeType(GunType type);
    /// For the throw button.
    std::string ThrowGrenadeHintText() const;

private:
    using Clips = engine::List<engine::Held<engine::AudioClip>>;

    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override { m_Blueprints.Clear(); }
    void OnUpdate(float deltaTime) override;
    engine::Ref<GunSaveEntity> GetGrenadeSave() const;
    bool DoesHaveOwnSounds() const;
    void PlayWhenDone(DurationTimer& timer, const Clips& clips) const;
    void Release(const engine::Ref<WeaponSettingsItem>& settings);
    /// The direction from the hand to the point that is aimed at, or the view's where there is none ahead.
    engine::Vector3 ToCrosshair(engine::Vector3 hand, engine::Vector3 view) const;

    float throwForce = 100;                             ///< newtons, for one physics step
    int throwLocalizeID = 0, plantStickyLocalizeID = 0; ///< texts
    Clips lockOffPhaseClips, throwPhaseClips;
    float lockOffTime = 0, throwTime = 0; ///< seconds from the start of the throw to those sounds

    engine::List<engine::Ref<GrenadeMesh>> grenadeMeshes;
    engine::Ref<engine::Sceneling> activeGrenadeMesh;
    engine::List<engine::Held<engine::Blueprint>> m_Blueprints; ///< stay loaded from their first throw on
    GunType _grenadeType{}, thrownGrenadeType{};
    bool active = false;
    DurationTimer lockOffTimer{TimeType::Fixed}, throwTimer{TimeType::Fixed};
};

}
