/*
 * Drives the paint, particles and sound that farm vehicles leave on a field. A ray between two
 * points of a vehicle finds the ground and passes the hit to the handlers below it. The crop
 * streams turn that ray on and off by a phase which eases towards a counter, and the straw stream
 * flows while progress messages for the player's Grown field keep arriving. Dust and volume follow
 * the distance moved between timed checks, gated by a flag that hits and progress messages set and
 * each check resets.
 */
#include "activities/farming/vehicles/PaintEffects.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/painting/PaintableTexture.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/core/Ref.h"
#include "engine/effects/Particles.h"
#include "engine/math/Vector.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/FieldState.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/trailers/Trailer.h"

// The numbers run from 0 to 10 and then jump to 99, so a state's number can't serve as its
// position in a list.
ENGINE_DESCRIBE_ENUM(App::FieldState) {
    type.values = {{"Grassy", 0},    {"Cutted", 1},    {"Bought", 2},  {"Ploughed", 3},
                   {"Planted", 4},   {"Watered", 5},   {"Growing", 6}, {"Grown", 7},
                   {"Harvested", 8}, {"Resetting", 9}, {"Dead", 10},   {"Enclosure", 99}};
}
// The fields current, prevPosition and hitHandlers are left out here: they are filled while the
// vehicle runs.
ENGINE_DESCRIBE(App::DabroBetweenRaycastFarming) {
    ENGINE_FIELD(pointA);
    ENGINE_FIELD(pointB);
    ENGINE_FIELD(layers);
    ENGINE_FIELD(offset);
    ENGINE_FIELD(useHitNormal);
    ENGINE_FIELD(delay);
    ENGINE_FIELD(preview);
    ENGINE_FIELD(usableOnlyInStates);
    ENGINE_FIELD(useOnlyOnField);
    ENGINE_FIELD(checkDistance);
}
ENGINE_DESCRIBE(App::CropStream) { ENGINE_FIELD(WheatFallRenderer); }
ENGINE_DESCRIBE(App::TintworkWheatFallController) {
    ENGINE_FIELD(CheckInterval);
    ENGINE_FIELD(rotators);
}
ENGINE_DESCRIBE(App::TintworkTrailerFillerController) {}
ENGINE_DESCRIBE(App::TintworkParticlesController) {
    ENGINE_FIELD(CheckInterval);
    ENGINE_FIELD(EmissionRatio);
    ENGINE_FIELD(VolumeRatio);
    ENGINE_FIELD(MaxEmission);
    ENGINE_FIELD(OnlyMovementControlled);
    ENGINE_FIELD(ParticleSystems);
}

namespace App {

using engine::Ref, engine::Vector3, engine::Payload;

static Ref<Field> FieldOfPlayer() {
    const auto fields = ServiceLocator::Get<FieldsManager>(false);
    return fields ? fields->ActiveField() : nullptr;
}

// Not initialized gives false; with useOnlyOnField off, being initialized is enough. Otherwise it
// takes an active field, a player, this object inside the field's trigger and a permitted state.
bool DabroBetweenRaycastFarming::canBeUsed() const {
    if (!isInitialized || !useOnlyOnField) return isInitialized;
    const auto field = FieldOfPlayer();
    const auto player = gameplayDirector ? gameplayDirector->Player() : nullptr;
    if (!field || !player) return false;
    // A trailer works only while it is coupled to the vehicle the player sits in, so it stops when
    // he gets out.
    if (vehicle->trailer && (!player->GetVehicle() || vehicle->trailer->ConnectedVehicle() != player->GetVehicle()))
        return false;
    return field->IsWithinTrigger(Sceneling()) &&
           (usableOnlyInStates.IsEmpty() || usableOnlyInStates.Contains(field->State()));
}

void DabroBetweenRaycastFarming::OnLateFrame(float deltaTime) {
    constexpr float LeastMove = 0.05f; // metres
    if (!pointA || !pointB || !canBeUsed()) return;
    current += deltaTime;
    // The distance is measured from the last cast, not from the last frame, so slow driving still
    // adds up: at 0.02 m a frame the third frame reaches 0.06 m and casts.
    if (current < delay || (checkDistance && Distance(Position(), prevPosition) <= LeastMove)) return;
    prevPosition = Position();
    const float length = Distance(pointA->Position(), pointB->Position());
    // Two points in the same place give no direction, and the division below would be by zero.
    if (length < 0.00001f) return;
    const Vector3 direction = (pointB->Position() - pointA->Position()) / length;
    const auto hit =
        engine::Physics::CastRay(pointA->Position(), direction, length, {layers, false, vehicle->Sceneling()});
    if (!hit) return;
    for (const auto& handler : hitHandlers)
        handler->HandleHit(hit.point + hit.normal * offset, useHitNormal ? hit.normal : -direction, preview, 1);
}

// A parabola over the phase, with its peak of 1 at phase 1. Phase 0.75 gives 1 - 0.25 = 0.75;
// below 0.5 and above 1.5 the result is clamped to 0.
float CropStream::Strength() const {
    const float fromPeak = 2 * std::fmod(wheatFall, 2.0f) - 2;
    return std::clamp(1 - fromPeak * fromPeak, 0.0f, 1.0f);
}

void CropStream::OnInitialize() {
    // A second run would read the rate that the first one set to 0 and take it for the maximum.
    if (paintSphere) return;
    paintSphere = FindComponent<PaintSphere>();
    fallParticles = FindInChildren<engine::Particles>(true);
    maxRadius = paintSphere->Radius;
    maxXscale = Sceneling()->LocalScale().x;
    maxParticlesEmmision = std::exchange(fallParticles->m_Rate, 0);
    FindComponent<DabroBetweenRaycastFarming>()->SetEnabled(false);
}

void CropStream::SetFlowing(bool isFlowing) {
    // Only a change counts. Repeating the same value must not move targetFall, or its parity would
    // no longer tell flowing from stopped.
    if (std::exchange(m_IsFlowing, isFlowing) != isFlowing) ++targetFall;
}

void CropStream::OnUpdate(float deltaTime) {
    constexpr float FollowSpeed = 0.6f, LeastWidth = 0.25f;
    // The phase covers a share of the remaining way each frame and moves only forward: from 0 to 1
    // on starting, from 1 towards 2 on stopping. The cap of 1 keeps a long frame from
    // overshooting.
    wheatFall = std::lerp(wheatFall, targetFall, std::min(deltaTime * FollowSpeed, 1.0f));
    const float phase = std::fmod(wheatFall, 2.0f), width = std::lerp(LeastWidth, 1.0f, Strength());
    paintSphere->Radius = maxRadius * width;
    Sceneling()->SetLocalScale({maxXscale * width, Sceneling()->LocalScale().y, Sceneling()->LocalScale().z});
    fallParticles->m_Rate = maxParticlesEmmision * Strength();
    if (WheatFallRenderer) WheatFallRenderer->Values().SetFloat("_Fall", phase);
    // Paint needs a phase well inside the cycle; both resting ends, near 0 and near 2, leave the
    // ray off.
    FindComponent<DabroBetweenRaycastFarming>()->SetEnabled(phase > 0.2f && phase < 1.8f);
}

bool TintworkWheatFallController::IsUsed() const {
    return gameplayDirector->Player() && gameplayDirector->Player()->GetVehicle() == vehicle;
}

void TintworkWheatFallController::OnInitialize() {
    CropStream::OnInitialize();
    ServiceLocator::SubscribeMessage(MessageID::Farming::FieldProgressChanged, this,
                                     &TintworkWheatFallController::OnFieldProgress);
}

void TintworkWheatFallController::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Farming::FieldProgressChanged, this,
                                       &TintworkWheatFallController::OnFieldProgress);
}

void TintworkWheatFallController::OnFieldProgress(const Payload& sender, const Payload&) {
    const auto field = sender.As<Field>();
    // The null check comes first because with no active field two empty references would compare
    // equal.
    if (field && field == FieldOfPlayer() && field->State() == FieldState::Grown) SetFlowing(true);
    checkerTimer.Run(CheckInterval);
}

void TintworkWheatFallController::OnUpdate(float deltaTime) {
    constexpr float SpinSpeed = 240; // degrees a second
    CropStream::OnUpdate(deltaTime);
    // May be repeated on later frames without harm, since SetFlowing ignores a value it already
    // has.
    if (checkerTimer.Done()) SetFlowing(false);
    if (IsUsed())
        for (const auto& rotator : rotators) rotator->Rotate({SpinSpeed * deltaTime, 0, 0});
}

void TintworkParticlesController::OnInitialize() {
    if (ParticleSystems.IsEmpty()) Sceneling()->FindAllInChildren(ParticleSystems, true);
    for (const auto& particles : ParticleSystems) particles->m_Rate = 0;
    checkerTimer.Run(CheckInterval);
    // With OnlyMovementControlled the flag stays true for good, so movement alone drives the
    // effect and no progress message is needed.
    painting = OnlyMovementControlled;
    if (!OnlyMovementControlled)
        ServiceLocator::SubscribeMessage(MessageID::Farming::FieldProgressChanged, this,
                                         &TintworkParticlesController::OnFieldProgress);
}

void TintworkParticlesController::OnFieldProgress(const Payload& sender, const Payload&) {
    if (const auto field = sender.As<Field>(); field && field == FieldOfPlayer()) painting = true;
    checkerTimer.Run(CheckInterval);
}

void TintworkParticlesController::OnUpdate(float) {
    if (!checkerTimer.Done()) return;
    const float moved = Distance(std::exchange(memPos, Position()), Position());
    // With the default ratio, 0.5 m between checks gives 40 - 10 = 30 particles a second; 0.125 m
    // or less gives none, and 0.75 m reaches the limit of 50. A longer CheckInterval raises the
    // rate at the same speed.
    for (const auto& particles : ParticleSystems)
        if (particles)
            particles->m_Rate = painting ? std::clamp(moved * EmissionRatio - 10, 0.0f, float(MaxEmission)) : 0;
    // While painting, the volume starts above 0.5 m a check and reaches 0.8 at 0.54 m. Without
    // paint it fades by 0.1 a check instead of breaking off.
    if (const auto sound = FindComponent<engine::AudioSource>())
        sound->SetVolume(std::clamp(painting ? moved * VolumeRatio - 10 : sound->Volume() - 0.1f, 0.0f, 0.8f));
    checkerTimer.Run(CheckInterval);
    // Cleared after use, so the next check sees only paint reported since this one.
    painting = OnlyMovementControlled;
}

}
