/*
 * Gathers the scene's managers, camera and interactive objects in one place, so that other
 * gameplay code can reach them through the director. OnInitialize fills the references and
 * OnDeinitialize lets go of scene objects and empties caches that are not tied to one director.
 * Between the two, interactive objects come and go through Register and Unregister, which announce
 * each real change by a message.
 */
#include "foundation/app/gameplay/GameplayDirector.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/interaction/HandPropsManager.h"
#include "world/interaction/InteractiveObject.h"
#include "world/map/QuestMarkManager.h"
#include "world/player/camera/CameraManager.h"
#include "world/population/PlayerSpawnerBase.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/ExplosionManager.h"
#include "world/projectiles/ImpactEffectsManager.h"
#include "world/projectiles/ProjectileManager.h"
#include "world/sound/AudioManager.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/WeaponsManager.h"

ENGINE_DESCRIBE(App::GameplayDirector) {}
ENGINE_DESCRIBE(App::DummyGameplayDirector) {}

namespace App {

using engine::Ref;

// Null while there is no spawner, as before OnInitialize and after OnDeinitialize; callers must
// test the result.
Ref<PlayerAgent> GameplayDirector::Player() const {
    return playerSpawner ? playerSpawner->Player() : Ref<PlayerAgent>();
}

void GameplayDirector::OnInitialize() {
    interactiveObjects.Clear();
    // Objects found here enter the list without a Registered message, so a listener has to read
    // the list for them.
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
    // The main camera stands in only when there is no camera manager. A manager whose object has
    // no camera leaves this null.
    camera = cameraManager ? cameraManager->FindComponent<engine::Camera>() : engine::Camera::Main();
    crosshair = ServiceLocator::GetSceneling("CrossHair");
    // Comes last because the target is given the camera and the crosshair, which must have been
    // looked up by then.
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
    // These caches are static and would outlive the scene, still holding what was found in it.
    TargetsManager::ClearStaticCache();
    PhysicsUtils::ClearCaches();
}

void GameplayDirector::Register(const Ref<InteractiveObject>& interactiveObject) {
    // Adding an object twice changes nothing and sends nothing, so listeners hear of it once.
    if (interactiveObjects.AddUnique(interactiveObject))
        ServiceLocator::SendMessage(MessageID::InteractiveObject::Registered, this, interactiveObject);
}

void GameplayDirector::Unregister(const Ref<InteractiveObject>& interactiveObject) {
    // Silent for an object that is not in the list, so a repeated call does no harm.
    if (interactiveObjects.Remove(interactiveObject))
        ServiceLocator::SendMessage(MessageID::InteractiveObject::Unregistered, this, interactiveObject);
}

}
