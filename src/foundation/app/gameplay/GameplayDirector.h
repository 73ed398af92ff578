/*
 * Extends the base director with direct access to the managers and objects that ordinary game
 * scenes share. The base drives the life of the scene and calls the two hooks overridden here,
 * while the getters hand out what the fields hold. The fields are refs that start empty, so a
 * getter called before they are filled gives an empty ref. A second, bare director serves scenes
 * that need none of this.
 */
#pragma once
#include "foundation/app/gameplay/GameplayDirectorBase.h"

namespace App {

class AudioManager;
class CameraManager;
class EffectsManager;
class ExplosionManager;
class HandPropsManager;
class ImpactEffectsManager;
class InputLockerManager;
class InteractiveObject;
class PlayerSpawnerBase;
class ProjectileManager;
class QualitySchemeManager;
class QuestMarkManager;
class SmartPooler;
class StatusEffectsManager;
class VirtualTarget;
class WeaponsManager;

/// The director of ordinary game scenes: knows their main managers, the player, the camera and the crosshair.
class GameplayDirector : public GameplayDirectorBase {
    ENGINE_TYPE(GameplayDirector)
public:
    using GameplayDirectorBase::Register;
    using GameplayDirectorBase::Unregister;
    // Declaring Register and Unregister here would hide the base overloads of the same names; the
    // using lines above keep those callable on this class.
    void Register(const engine::Ref<InteractiveObject>& interactiveObject);
    void Unregister(const engine::Ref<InteractiveObject>& interactiveObject);

    // Allowed by default; a derived director can override this and the next to forbid them in its
    // scenes.
    virtual bool EnableAbilities() const { return true; }
    virtual bool EnableShooting() const { return true; }

    engine::Ref<PlayerAgent> Player() const override;
    engine::Ref<engine::Camera> Camera() const override { return camera; }
    // Inside the class the method name hides the type of the same name, hence App:: in this and
    // similar getters.
    const engine::Ref<App::VirtualTarget>& VirtualTarget() const { return virtualTarget; }
    const engine::Ref<App::CameraManager>& CameraManager() const { return cameraManager; }
    const engine::Ref<App::SmartPooler>& SmartPooler() const { return smartPooler; }
    const engine::Ref<App::EffectsManager>& EffectsManager() const { return effectsManager; }
    const engine::Ref<ImpactEffectsManager>& ImpatEffectsManager() const { return impactEffectsManager; }
    const engine::Ref<App::StatusEffectsManager>& StatusEffectsManager() const { return statusEffectsManager; }
    const engine::Ref<QualitySchemeManager>& QualityScheme() const { return qualityScheme; }
    // Refers to the member list, not a snapshot, so copy it before a loop whose body may register
    // or unregister objects.
    const engine::List<engine::Ref<InteractiveObject>>& InteractiveObjects() const { return interactiveObjects; }
    const engine::Ref<engine::Sceneling>& Crosshair() const { return crosshair; }
    const engine::Ref<App::WeaponsManager>& WeaponsManager() const { return weaponsManager; }
    const engine::Ref<App::AudioManager>& AudioManager() const { return audioManager; }
    const engine::Ref<App::ExplosionManager>& ExplosionManager() const { return explosionManager; }
    const engine::Ref<App::ProjectileManager>& ProjectileManager() const { return projectileManager; }
    const engine::Ref<App::QuestMarkManager>& QuestMarkManager() const { return questMarkManager; }
    const engine::Ref<App::InputLockerManager>& InputLockerManager() const { return inputLockerManager; }
    const engine::Ref<App::HandPropsManager>& HandPropsManager() const { return handPropsManager; }

protected:
    // The base calls this when its lists are gathered but before it initialises the managers in
    // them.
    void OnInitialize() override;
    // Runs after the base has deinitialised and cleared its managers and objects; Scene() still
    // answers here.
    void OnDeinitialize() override;

private:
    engine::Ref<App::StatusEffectsManager> statusEffectsManager;
    engine::Ref<App::WeaponsManager> weaponsManager;
    engine::Ref<App::AudioManager> audioManager;
    engine::Ref<App::ExplosionManager> explosionManager;
    engine::Ref<App::ProjectileManager> projectileManager;
    engine::Ref<App::QuestMarkManager> questMarkManager;
    engine::Ref<App::InputLockerManager> inputLockerManager;
    engine::Ref<App::HandPropsManager> handPropsManager;
    engine::Ref<App::VirtualTarget> virtualTarget;
    engine::Ref<App::CameraManager> cameraManager;
    engine::Ref<App::SmartPooler> smartPooler;
    // The only field here without a getter of its own.
    engine::Ref<PlayerSpawnerBase> playerSpawner;
    engine::Ref<App::EffectsManager> effectsManager;
    engine::Ref<ImpactEffectsManager> impactEffectsManager;
    engine::Ref<QualitySchemeManager> qualityScheme;
    engine::Ref<engine::Camera> camera;
    engine::Ref<engine::Sceneling> crosshair;
    engine::List<engine::Ref<InteractiveObject>> interactiveObjects;
};

/// For scenes that need no more than the frame.
class DummyGameplayDirector final : public GameplayDirectorBase {
    // Player() and Camera() keep the empty answers of the base. As this is not a GameplayDirector,
    // managers and objects under it cannot get one from their cast in Initialize.
    ENGINE_TYPE(DummyGameplayDirector)
};

}
