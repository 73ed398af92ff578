/*
 * Lets the player sit, lie or eat at a piece of furniture and gets him up again. Rest picks a free
 * seat of the wanted type, stops his weapons, remembers where he stood, poses him and listens for
 * whatever may end the rest. StopRest puts him back where he stood, while OnPlayerGone leaves him
 * where he is; both release the pose through SetRestState and finish in EndRest, which drops the
 * listeners and the seat. During a rest, UpdateRest heals and lowers crime as far as the provider
 * allows.
 */
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/RestPosition.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraManager.h"
#include "world/props/BreakableItem.h"

ENGINE_DESCRIBE(App::RestPlaceInteractiveObject::SoundData) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(Clip);
    ENGINE_FIELD(IsLoop);
}
ENGINE_DESCRIBE(App::RestPlaceInteractiveObject) {
    ENGINE_FIELD(canSaveSpawnPosition);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(healPercentual);
    ENGINE_FIELD(criminalityLosePercentual);
}
ENGINE_DESCRIBE(App::PublicTrainRestPlaceInteractiveObject) {}
ENGINE_DESCRIBE(App::PublicRestPlaceInteractiveObject) {}

namespace App {

using engine::Ref;

constexpr int RestingText = 4050, SpawnPositionText = 4500;

// Null without a director, so callers must check it.
Ref<PlayerAgent> RestPlaceInteractiveObject::Player() const {
    return GameplayDirector() ? GameplayDirector()->Player() : nullptr;
}
void RestPlaceInteractiveObject::ShowText(int textID) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, LocalizationManager::GetLocalizedText(textID));
}

void RestPlaceInteractiveObject::OnInitialized() {
    FurnitureInteractiveObject::OnInitialized();
    Register();
    crimeManager = GameplayDirector() ? GameplayDirector()->GetManager<CrimeManager>() : nullptr;
    cameraManager = GameplayDirector() ? GameplayDirector()->CameraManager() : nullptr;
    audioSource = FindComponent<engine::AudioSource>();
    // Null if the owner is no such provider; then resting still works, but healing, crime
    // reduction and spawn positions are skipped.
    restPlaceProvider = m_Owner.As<IRestPlaceProvider>();
    if (!CameraPosition) CameraPosition = Sceneling()->FindDeep("CameraPosition");
    restPositions.Clear();
    Sceneling()->FindAllInChildren(restPositions, true);
    // If the furniture breaks under him, the player gets up.
    if (const auto item = FindComponent<BreakableItem>())
        item->Broken().AddUnique(this, &RestPlaceInteractiveObject::StopRest);
}

// A seat without an activity point cannot be taken by ambient characters, so it counts as free.
static bool IsFree(const Ref<RestPosition>& seat) {
    const auto activity = seat->FindComponent<AIActivityPoint>();
    return !activity || !activity->IsAssigned();
}

// One free seat of whatever type is enough, so Rest may still find none of the type asked for. A
// place without seats is not offered.
bool RestPlaceInteractiveObject::IsOfferedTo(const Agent&) const { return std::ranges::any_of(restPositions, IsFree); }

void RestPlaceInteractiveObject::Rest(RestType restType) {
    engine::List<Ref<RestPosition>> seats;
    for (const auto& seat : restPositions)
        if (seat->Type() == restType && IsFree(seat)) seats.Add(seat);
    const Ref<PlayerAgent> player = Player();
    // Checked before StopRest, so a request that cannot be met leaves a rest in progress
    // undisturbed.
    if (seats.IsEmpty() || !player) return;
    // Ends an earlier rest first. Otherwise the old seat would be remembered as the standing
    // place, and the weapons, already stopped, as not running.
    StopRest();
    const Ref<RestPosition> seat = seats[engine::Random::Range(0, seats.Count())];

    // Tells whether the controller was running, with a missing one counting as not. StopRest can
    // therefore run it again without a null check.
    const auto putAway = [](AgentWeaponController* weapons) {
        const bool wasRunning = weapons && weapons->Running();
        if (weapons) weapons->Stop();
        return wasRunning;
    };
    wasShotControllerRunnig = putAway(player->ShotController().Get());
    wasMeleeWeaponControllerRunnig = putAway(player->MeleeWeaponController().Get());

    // Taken before he is moved to the seat, and in local coordinates, so that it travels with the
    // furniture: if he stood a metre in front of a seat in a train that has since gone 50 metres,
    // he gets up a metre in front of it.
    standPosition = Sceneling()->PointToLocal(player->Position());
    SetRestState(player, restType, true);
    player->Sceneling()->SetPose(seat->Position(), seat->Rotation());
    ShowText(RestingText);
    if (cameraManager) cameraManager->SetRestPlaceCamera(CameraPosition, IsCameraFollow());
    selectedPosition = seat;
    player->Respawned().AddUnique(this, &RestPlaceInteractiveObject::OnPlayerGone);
    player->Health()->OnDie().AddUnique(this, &RestPlaceInteractiveObject::OnPlayerGone);
    player->RagdollHelper()->OnRaggdolled().AddUnique(this, &RestPlaceInteractiveObject::OnKnockedDown);
    ServiceLocator::SendMessage(MessageID::Player::RestStarted, this, seat);
    // Subscribed only after RestStarted is sent, so a view change made during that call does not
    // end the rest at once.
    ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &RestPlaceInteractiveObject::OnViewChanged);
}

// Does nothing when nobody rests, so the breaking of the furniture and Rest itself may call it at
// whatever time.
void RestPlaceInteractiveObject::StopRest() {
    const Ref<PlayerAgent> player = Player();
    if (!IsResting() || !player) return;
    SetRestState(player, selectedPosition->Type(), false);
    player->SetPosition(Sceneling()->PointToWorld(standPosition));
    if (wasShotControllerRunnig) player->ShotController()->Run();
    if (wasMeleeWeaponControllerRunnig) player->MeleeWeaponController()->Run();
    EndRest(player);
}

/// After a death or respawn, do not move him back to where he stood before.
void RestPlaceInteractiveObject::OnPlayerGone() {
    const Ref<PlayerAgent> player = Player();
    if (!IsResting() || !player) return;
    // Serves a knock-down too: pose, controls and physics are released on the spot, and the
    // weapons stopped by Rest are not started from here.
    SetRestState(player, selectedPosition->Type(), false);
    EndRest(player);
}

void RestPlaceInteractiveObject::OnKnockedDown(bool isRagdolled) {
    // The event also reports the end of the ragdoll state, which must not count as being knocked
    // down.
    if (isRagdolled) OnPlayerGone();
}

/// A delivery leads from the shop past the screen with the button to get up.
void RestPlaceInteractiveObject::OnViewChanged(const engine::Payload&, const engine::Payload& view) {
    if (view.Value<PanelType>() == PanelType::Game) StopRest();
}

void RestPlaceInteractiveObject::EndRest(const Ref<PlayerAgent>& player) {
    // Unsubscribed before RestEnded goes out, because the seat is still set then and a return to
    // the game view in answer to that message would enter StopRest again.
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::ViewChanged, this, &RestPlaceInteractiveObject::OnViewChanged);
    player->Respawned().Remove(this, &RestPlaceInteractiveObject::OnPlayerGone);
    player->Health()->OnDie().Remove(this, &RestPlaceInteractiveObject::OnPlayerGone);
    player->RagdollHelper()->OnRaggdolled().Remove(this, &RestPlaceInteractiveObject::OnKnockedDown);
    if (cameraManager) cameraManager->SetPlayerCamera();
    ServiceLocator::SendMessage(MessageID::Player::RestEnded, this);
    // Cleared last: the callers still need the seat's type to release the matching pose.
    selectedPosition = {};
}

// Switches pose, control, physics and sound together. Leaving must pass the same type as entering,
// or the controller would keep the old pose set.
void RestPlaceInteractiveObject::SetRestState(const Ref<PlayerAgent>& player, RestType type, bool isResting) {
    const Ref<PlayerController>& controller = player->PlayerController();
    switch (type) {
    case RestType::SitDown: controller->SetIsSitting(isResting); break;
    case RestType::LieDown: controller->SetIsLyingDown(isResting); break;
    case RestType::Eat: controller->SetIsEatSitting(isResting); break;
    }
    controller->controlled = !isResting;
    player->RigidbodyHelper()->SetKinematic(isResting, this);
    if (isResting)
        PlaySound(type);
    else if (audioSource)
        audioSource->Stop();
}

void RestPlaceInteractiveObject::PlaySound(RestType type) {
    // Entries without a clip are passed over, so a later one of the same type can still be found.
    // If none fits, the rest is silent.
    const SoundData* sound = sounds.Find([&](const SoundData& data) { return data.Type == type && data.Clip; });
    if (!audioSource || !sound) return;
    audioSource->SetClip(sound->Clip);
    audioSource->SetLooping(sound->IsLoop);
    audioSource->Play();
}

// Works in steps, one for each call. A share of 0.1 with a maximum health of 200 heals 20.
void RestPlaceInteractiveObject::UpdateRest() {
    const Ref<PlayerAgent> player = Player();
    if (!IsResting() || !restPlaceProvider || !player) return;
    const Ref<App::Health> health = player->Health();
    if (restPlaceProvider->CanHeal() && health->GetCurrentHealth() < 1)
        health->Heal(healPercentual * health->MaxHealth());
    if (restPlaceProvider->CanReduceCrime() && crimeManager && crimeManager->CriminalityValue() > 0)
        crimeManager->SetCrime(
            std::max(crimeManager->CriminalityValue() - criminalityLosePercentual * crimeManager->maxCrime, 0.f));
}

void RestPlaceInteractiveObject::SetSpawnPosition() {
    if (restPlaceProvider) restPlaceProvider->SetSpawnPosition();
    ShowText(SpawnPositionText);
}
void RestPlaceInteractiveObject::CleanSpawnPosition() {
    if (restPlaceProvider) restPlaceProvider->CleanSpawnPosition();
    ShowText(SpawnPositionText);
}

// Adds one entry per seat, taken or not, without clearing the list: a bench with three places to
// sit adds the same type three times.
void RestPlaceInteractiveObject::GetRestTypes(engine::List<RestType>& types) const {
    for (const auto& seat : restPositions) types.Add(seat->Type());
}

// Offered only to someone under the same root, as a passenger becomes when MovingPlatformGeneric
// makes him its child. Free seats are not asked for here; Rest looks for them itself and does
// nothing if there are none.
bool PublicTrainRestPlaceInteractiveObject::IsOfferedTo(const Agent& agent) const {
    return agent.Component::Sceneling()->Root() == Sceneling()->Root();
}

}
