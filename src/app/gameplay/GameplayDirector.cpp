/*
 * Gathers the managers and scene objects of the gameplay in one place, so that other code reaches
 * them through the director. OnInitialize looks them up, and OnDeinitialize empties the list of
 * interactive objects and lets go of references. Between the two, Register and Unregister keep
 * that list and announce its changes as messages.
 */
#include "app/gameplay/GameplayDirector.h"
#include "agents/AudioManager.h"
#include "agents/StatusEffectsManager.h"
#include "agents/world/HandPropsManager.h"
#include "agents/world/InteractiveObject.h"
#include "ai/TargetsManager.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "gui/hud/QuestMarkManager.h"
#include "input/InputLockerManager.h"
#include "player/camera/CameraManager.h"
#include "population/PlayerSpawnerBase.h"
#include "population/SmartPooler.h"
#include "projectiles/EffectsManager.h"
#include "projectiles/ExplosionManager.h"
#include "projectiles/ImpactEffectsManager.h"
#include "projectiles/ProjectileManager.h"
#include "settings/QualitySchemeManager.h"
#include "util/physics/PhysicsUtils.h"
#include "weapons/VirtualTarget.h"
#include "weapons/WeaponsManager.h"

ENGINE_DESCRIBE(App::GameplayDirector) {}
ENGINE_DESCRIBE(App::DummyGameplayDirector) {}

namespace App {

using engine::Ref;

// Empty as long as there is no spawner, which is so before OnInitialize and after OnDeinitialize.
Ref<PlayerAgent> GameplayDirector::Player() const {
    return playerSpawner ? playerSpawner->Player() : Ref<PlayerAgent>();
}

void GameplayDirector::OnInitialize() {
    interactiveObjects.Clear();
    Sceneling()->FindAllInChildren(interactiveObjects);
    virtualTarget = FindInChildren<App::VirtualTarget>(true);
    cameraManager = GetManager<App::CameraManager>();
    smartPooler = GetManager<App::SmartPooler>();
    playerSpawner = GetManager<PlayerSpawnerBase>();
    effectsManager = GetManager<App::EffectsManager>();
    impactEffectsManager = GetManager<ImpactEffectsManager>();
    statusEffectsManager = GetManager<App::StatusEffectsManager>();
    qualityScheme = GetManager<QualitySchemeManager>();
    weaponsManager = GetManager<App::WeaponsManager>();
    audioManager = GetManager<App::AudioManager>();
    explosionManager = GetManager<App::ExplosionManager>();
    projectileManager = GetManager<App::ProjectileManager>();
    questMarkManager = GetManager<App::QuestMarkManager>();
    inputLockerManager = ServiceLocator::Get<App::InputLockerManager>();
    handPropsManager = GetManager<App::HandPropsManager>();
    // Needs cameraManager from above. The main camera steps in only when there is no manager; a
    // manager without a camera component leaves this empty.
    camera = cameraManager ? cameraManager->FindComponent<engine::Camera>() : engine::Camera::Main();
    crosshair = ServiceLocator::GetSceneling("CrossHair");
    // Comes last because it hands over the camera and crosshair found just before.
    if (virtualTarget) virtualTarget->Initialize(camera, crosshair);
}

void GameplayDirector::OnDeinitialize() {
    interactiveObjects.Clear();
    virtualTarget = {};
    cameraManager = {};
    smartPooler = {};
    playerSpawner = {};
    effectsManager = {};
    qualityScheme = {};
    weaponsManager = {};
    camera = {};
    crosshair = {};
    TargetsManager::ClearStaticCache();
    PhysicsUtils::ClearCaches();
}

// The message goes out only when the object was new to the list, and after it was added, so a
// receiver already finds it there. Objects collected in OnInitialize enter without a message.
void GameplayDirector::Register(const Ref<InteractiveObject>& interactiveObject) {
    if (interactiveObjects.AddUnique(interactiveObject))
        ServiceLocator::SendMessage(MessageID::InteractiveObject::Registered, this, interactiveObject);
}

// Receivers find the object already gone from the list. After OnDeinitialize the list is empty, so
// a late call sends nothing.
void GameplayDirector::Unregister(const Ref<InteractiveObject>& interactiveObject) {
    if (interactiveObjects.Remove(interactiveObject))
        ServiceLocator::SendMessage(MessageID::InteractiveObject::Unregistered, this, interactiveObject);
}

}
