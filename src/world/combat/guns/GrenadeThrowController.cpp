/*
 * Throws the hero's selected kind of grenade in stages. `Run` shows the model in his hand,
 * triggers the animation and starts two sound timers, which `OnUpdate` polls. The clip later calls
 * `OnThrowGrenade`, which spends one round, and `Release` then takes the object from the pool and
 * pushes it along the camera's view. `Stop` ends every throw, finished or cancelled. The selected
 * kind and the kind in flight are held apart, because the selection can change while the animation
 * plays.
 */
#include "world/combat/guns/GrenadeThrowController.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/SmartPooler.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/thrown/Explosive.h"
#include "world/weapons/thrown/Molotov.h"

ENGINE_DESCRIBE(App::GrenadeMesh) { ENGINE_FIELD(grenadeType); }

ENGINE_DESCRIBE(App::GrenadeThrowController) {
    ENGINE_FIELD(throwForce);
    ENGINE_FIELD(throwLocalizeID);
    ENGINE_FIELD(plantStickyLocalizeID);
    ENGINE_FIELD(lockOffPhaseClips);
    ENGINE_FIELD(lockOffTime);
    ENGINE_FIELD(throwPhaseClips);
    ENGINE_FIELD(throwTime);
    type.Operation("OnThrowGrenade", &App::GrenadeThrowController::OnThrowGrenade);
}

namespace App {

using engine::Ref;

void GrenadeThrowController::OnInitialize(const Ref<Agent>& agent) {
    UpdatablePlayerAgentComponent::OnInitialize(agent);
    // Each kind with ammo overwrites the one before, so the last such kind in `GrenadeTypes` ends
    // up selected. With no ammo at all the selection stays as it was.
    for (const GunType type : GunTypeDefinition::GrenadeTypes)
        if (const auto entry = gameplayDirector->Saves()->playerSave.GetGunSave(type); entry && entry->Ammo.Value() > 0)
            SetGrenadeType(type);
    Sceneling()->FindAllInChildren(grenadeMeshes, true);
    for (const auto& mesh : grenadeMeshes) mesh->Sceneling()->SetActive(false);
}

void GrenadeThrowController::SetGrenadeType(GunType type) {
    // The new kind is stored before the message goes out, so a receiver that asks for
    // `SelectedType` gets the new one. Selecting the same kind again sends nothing.
    if (std::exchange(_grenadeType, type) != type)
        ServiceLocator::SendMessage(MessageID::GUI::GrenadeTypeChanged, this, type);
}

std::string GrenadeThrowController::ThrowGrenadeHintText() const {
    if (_grenadeType == GunType::StickyRocket) return LocalizationManager::GetLocalizedText(plantStickyLocalizeID);
    // `Unknown` is not looked up, and a kind without settings gives an empty hint as well.
    const auto settings = _grenadeType == GunType::Unknown
                              ? nullptr
                              : SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(_grenadeType);
    return settings ? LocalizationManager::GetLocalizedText(throwLocalizeID) + " " +
                          LocalizationManager::GetLocalizedText(settings->m_NameID)
                    : "";
}

Ref<GunSaveEntity> GrenadeThrowController::GetGrenadeSave() const {
    return _grenadeType == GunType::Unknown ? nullptr : gameplayDirector->Saves()->playerSave.GetGunSave(_grenadeType);
}

int GrenadeThrowController::SelectedAmmo() const {
    const auto entry = GetGrenadeSave();
    return entry ? entry->Ammo.Value() : 0;
}

bool GrenadeThrowController::Runnable() const {
    return !active && !playerOwner->RagdollHelper()->Ragdolled() && SelectedAmmo() > 0;
}

void GrenadeThrowController::Run() {
    // Stands before the sticky branch, so a running ability that restricts grenades blocks
    // planting as well as throwing.
    if (const auto& abilities = playerOwner->AbilityManager();
        abilities && abilities->IsRunningAbilityWithRestriction(App::CharacterMode::Grenade))
        return;
    if (_grenadeType == GunType::StickyRocket) {
        // Planting is handed to its own input action. `active` stays false, so no throw animation,
        // timer or ammo check of this class takes part.
        ServiceLocator::GetInput()->StickRocket.TryInvokeAction();
        return;
    }
    if (!Runnable()) return;
    active = true;
    // Fixed for the whole throw. The mesh search and `DoesHaveOwnSounds` below read it, so it must
    // be set before them.
    thrownGrenadeType = _grenadeType;
    if (const auto mesh = grenadeMeshes.Find(
            [this](const Ref<GrenadeMesh>& each) { return each->grenadeType == thrownGrenadeType; })) {
        activeGrenadeMesh = (*mesh)->Sceneling();
        activeGrenadeMesh->SetActive(true);
    }
    playerOwner->PlayerAnimatorHandler()->TriggerThrowGrenade();
    // `Stop` leaves both timers running, so one from a cancelled throw may still be pending. They
    // are cleared before the return below, or an old sound could play over a shuriken or a
    // Molotov.
    lockOffTimer.Stop();
    throwTimer.Stop();
    if (DoesHaveOwnSounds()) return;
    lockOffTimer.Run(lockOffTime);
    throwTimer.Run(throwTime);
}

void GrenadeThrowController::Stop() {
    // The reference is emptied as the model is hidden, so a second call does nothing. It is also
    // empty when no mesh matched the kind.
    if (activeGrenadeMesh) std::exchange(activeGrenadeMesh, {})->SetActive(false);
    active = false;
    thrownGrenadeType = GunType::Unknown;
}

void GrenadeThrowController::OnUpdate(float deltaTime) {
    constexpr float BlendSpeed = 7; // a second
    // A fall before the release cancels the throw without spending ammo. The layer starts to fade
    // on the next update, since `active` is false by then.
    if (active && playerOwner->RagdollHelper()->Ragdolled()) return Stop();
    const auto& animator = playerOwner->PlayerAnimatorHandler();
    // At 7 a second a full blend takes about 0.14 seconds; a frame of 0.02 seconds moves the
    // weight by 0.14.
    animator->SetGrenadeLayerWeight(
        engine::MoveTowards(animator->GrenadeLayerWeight(), active ? 1 : 0, BlendSpeed * deltaTime));
    if (active && animator->GrenadeThrowState().Running()) FaceView();
    PlayWhenDone(lockOffTimer, lockOffPhaseClips);
    PlayWhenDone(throwTimer, throwPhaseClips);
}

bool GrenadeThrowController::DoesHaveOwnSounds() const {
    return thrownGrenadeType == GunType::Shuriken || thrownGrenadeType == GunType::Molotov;
}

void GrenadeThrowController::PlayWhenDone(DurationTimer& timer, const Clips& clips) const {
    if (!timer.Done()) return;
    // Stopped before playing, so that one run of the timer gives one sound.
    timer.Stop();
    PlayRandom(FindComponent<engine::AudioSource>(), clips);
}

void GrenadeThrowController::FaceView() const {
    // Takes only the camera's yaw. With its pitch as well, the hero would tilt when the player
    // looks up or down.
    playerOwner->Sceneling()->SetEulerAngles({0, gameplayDirector->Camera()->Sceneling()->EulerAngles().y, 0});
}

void GrenadeThrowController::OnThrowGrenade() {
    // The clip can still reach this point after a fall has stopped the throw; then nothing leaves
    // the hand.
    if (!active) return;
    const auto settings = SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(thrownGrenadeType);
    // `SelectedAmmo` and `GetGrenadeSave` go by the selected kind. Requiring it to equal the
    // thrown kind makes sure that the round comes off the right entry; after a switch in
    // mid-throw, nothing is thrown or spent.
    if (settings && settings->m_BlueprintRef.IsSet() && _grenadeType == thrownGrenadeType && SelectedAmmo() > 0) {
        // Not null here, because `SelectedAmmo` gives 0 without an entry.
        const auto entry = GetGrenadeSave();
        entry->Ammo.SetValue(entry->Ammo.Value() - 1);
        entry->Save();
        FaceView();
        Release(settings);
        // Must come before `Stop`, which resets the thrown kind to `Unknown`.
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeTypeExt::ToGrenadeChallengeType(thrownGrenadeType));
    }
    Stop();
}

void GrenadeThrowController::Release(const Ref<WeaponSettingsItem>& settings) {
    const auto blueprint = settings->m_BlueprintRef.Load();
    m_Blueprints.AddUnique(blueprint);
    // Without a model in the hand, the object starts from the hero's own position and rotation.
    const auto hero = playerOwner->Sceneling(), hand = activeGrenadeMesh ? activeGrenadeMesh : hero;
    const auto thrown = gameplayDirector->SmartPooler()->Pop(blueprint, hand->Position(), hand->Rotation());
    thrown->SetLocalScale(blueprint->Root()->LocalScale()); // it may have been stuck on something scaled
    // Comes before the push, as the object starts within reach of the hero's own colliders.
    IgnoreCollisions(thrown, hero);
    if (const auto grenade = thrown->FindComponent<IGrenade>()) {
        grenade->Initialize(settings, gameplayDirector);
        grenade->SetThrower(hero);
        grenade->Throw();
    }
    if (const auto mine = thrown->FindComponent<Explosive>()) mine->SetOwner(owner);
    const auto bottle = thrown->FindComponent<MolotovExplosion>();
    if (bottle) bottle->owner = hero;
    const engine::Vector3 view = gameplayDirector->Camera()->Sceneling()->Forward();
    // A bottle breaks where it lands. Everything else rolls on from there, so it needs no exact aim.
    if (const auto body = thrown->FindComponent<engine::Body>())
        body->AddForce((bottle ? ToCrosshair(hand->Position(), view) : view) * throwForce);
}

engine::Vector3 GrenadeThrowController::ToCrosshair(engine::Vector3 hand, engine::Vector3 view) const {
    constexpr float LargestTurn = 20; // degrees: right before a wall, the point may lie beside or behind the hand
    const engine::Vector3 direction = gameplayDirector->VirtualTarget()->DirectionFrom(hand, view);
    // A point 15 degrees off the view is aimed at exactly; at 35 degrees the throw follows the
    // view instead.
    return Angle(direction, view) <= LargestTurn ? direction : view;
}

}
