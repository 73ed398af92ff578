/*
 * Watches whether the camera's eye is in water and swaps the whole look and sound when that
 * changes. Initialization grades both views, starts from the normal one and runs the check timer,
 * which is also the switch that lets the late frame work at all. From there a check compares the
 * water test with the active flag of `UnderwaterEffect` and calls `UnderWaterOn` or
 * `UnderWaterOff`. A second timer lets the particles play on for a while after surfacing.
 */
#include "world/projectiles/ImageEffectCam.h"
#include "engine/audio/AudioListener.h"
#include "engine/effects/Particles.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/PlayerAgent.h"
#include "world/rendering/water/WaterSystem.h"
#include "world/water/WaterManager.h"

ENGINE_DESCRIBE(App::ImageEffectCam) {
    type.Order(engine::Hook::LateFrame, 1000); // after the camera has moved
    ENGINE_FIELD(UnderWaterVolume);
    ENGINE_FIELD(UnderwaterEffect);
    ENGINE_FIELD(StaticUnderwaterEffects);
    ENGINE_FIELD(useWaterBodiesBursted);
    ENGINE_FIELD(menu);
    ENGINE_FIELD(mPpWater);
    ENGINE_FIELD(mPp);
    ENGINE_FIELD(colorEffect);
    ENGINE_FIELD(ChromaticAbberation);
    ENGINE_FIELD(Bloom);
    ENGINE_FIELD(Contrast);
    ENGINE_FIELD(Brigtness);
    ENGINE_FIELD(Saturation);
    ENGINE_FIELD(Exposure);
    ENGINE_FIELD(Gamma);
    ENGINE_FIELD(trigger_top_Y_pos);
}

namespace App {

constexpr float UnderwaterCheckInterval = 0.1f; // seconds

void ImageEffectCam::OnInitialize() {
    // In a menu the check timer is not started, so `OnLateFrame` leaves at its first test and the
    // views stay untouched.
    if (menu) return;
    SetGrading(*mPpWater.Get(), colorEffect);
    mPpWater->ImageFiltering = mPpWater->Blur = true;
    SetGrading(*mPp.Get(), engine::Color::White);
    mPp->Blur = mPp->Distortion = false;
    mPp->ChromaticAberration = ChromaticAbberation;
    mPp->Bloom = Bloom;
    desaturateEffect = FindComponent<DesaturateEffect>();
    // Comes after the search for `desaturateEffect`, which it has to switch off too.
    ShowNormalView();
    StaticUnderwaterEffects->FindAllInChildren(particleSystems, true);
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this, &ImageEffectCam::OnPlayerRespawned);
    underwaterCheckTimer.Run(UnderwaterCheckInterval);
}

void ImageEffectCam::OnDeinitialize() {
    underwaterCheckTimer.Stop();
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Respawned, this, &ImageEffectCam::OnPlayerRespawned);
}

void ImageEffectCam::SetGrading(MobilePostProcessing& view, engine::Color color) const {
    view.Color = color;
    view.Contrast = Contrast;
    view.Brightness = Brigtness;
    view.Saturation = Saturation;
    view.Exposure = Exposure;
    view.Gamma = Gamma;
}

bool ImageEffectCam::CanEnableImageEffecs() const {
    const auto saves = m_GameplayDirector->Saves();
    return saves && saves->settingsSave.enableImageEffecs;
}

int ImageEffectCam::Quality() const {
    const auto saves = m_GameplayDirector->Saves();
    // Without saves the quality counts as 1, so a dive then shows `mPpWater` and not the
    // desaturated view.
    return saves ? saves->settingsSave.graphicQuality : 1;
}

void ImageEffectCam::enableImageEffecsMethod() {
    mPpWater->SetEnabled(false);
    UnderWaterVolume->SetWeight(0);
    mPp->SetEnabled(Quality() > 0);
}

void ImageEffectCam::ShowNormalView() {
    if (desaturateEffect) desaturateEffect->SetEnabled(false);
    enableImageEffecsMethod();
    // The order matters: the call before turns `mPp` on by quality alone, and this takes it back
    // when the player has disabled effects. The other way round, the option would be overruled.
    if (!CanEnableImageEffecs()) disableImageEffecsMethod();
    SetMuffled(false);
}

void ImageEffectCam::SetMuffled(bool isMuffled) const {
    if (const auto audioReverb = FindComponent<engine::AudioReverb>()) audioReverb->SetEnabled(isMuffled);
    if (const auto audioLowPassFilter = FindComponent<engine::AudioLowPass>())
        audioLowPassFilter->SetEnabled(isMuffled);
}

void ImageEffectCam::OnLateFrame(float) {
    if (!underwaterCheckTimer.Running()) return;
    // Stopping the timer as well makes this happen once per surfacing and not in every later
    // frame.
    if (turnOffParticlesTimer.Done()) {
        turnOffParticlesTimer.Stop();
        for (const auto& particles : particleSystems) particles->Stop();
    }
    // Without water bodies the test runs about ten times a second, at 60 frames a second in
    // roughly every sixth frame.
    if (!useWaterBodiesBursted && !underwaterCheckTimer.Done()) return;
    underwaterCheckTimer.Run(UnderwaterCheckInterval);
    UnderwaterCheck();
}

void ImageEffectCam::UnderwaterCheck() {
    const engine::Vector3 eye = Sceneling()->Position();
    const bool isInside =
        useWaterBodiesBursted ? Zt::Water::WaterSystem::WaterCheck(eye) : WaterManager::IsInsideWater(eye);
    // The active flag serves as the remembered state, so nothing happens while it agrees with the
    // test. If `UnderWaterOn` refuses for want of a player, the flag stays off and the next check
    // tries again.
    if (isInside != UnderwaterEffect->IsActiveSelf()) isInside ? UnderWaterOn() : UnderWaterOff();
}

bool ImageEffectCam::IsUnderwaterLookOn() const {
    return mPpWater->IsEnabled() || (desaturateEffect && desaturateEffect->IsEnabled()) ||
           UnderWaterVolume->Weight() == 1;
}

void ImageEffectCam::UnderWaterOn() {
    const auto player = m_GameplayDirector->Player();
    if (!player || IsUnderwaterLookOn()) return;
    mPp->SetEnabled(false);
    if (Quality() > 0) {
        mPpWater->SetEnabled(true);
        UnderWaterVolume->SetWeight(1);
    } else if (desaturateEffect) {
        desaturateEffect->SetEnabled(true);
    }
    // Detached from the camera's effects, the particles stay where the dive began. With the player
    // at (12, -3, 40) and a top height of 1.5 they are placed at (12, 1.5, 40).
    StaticUnderwaterEffects->SetParent({});
    StaticUnderwaterEffects->SetPose({player->Position().x, trigger_top_Y_pos, player->Position().z}, {});
    UnderwaterEffect->SetActive(true);
    // A running timer means that the last dive ended less than 5 seconds ago and the particles
    // still play. Clearing them would make them visibly start anew.
    if (!turnOffParticlesTimer.Running()) {
        for (const auto& particles : particleSystems) {
            particles->Clear();
            particles->Play();
        }
    }
    // Otherwise the stop left over from the last surfacing would cut off the particles in the
    // middle of this dive.
    turnOffParticlesTimer.Stop();
    SetMuffled(true);
}

void ImageEffectCam::UnderWaterOff() {
    ShowNormalView();
    UnderwaterEffect->SetActive(false);
    StaticUnderwaterEffects->SetParent(UnderwaterEffect);
    StaticUnderwaterEffects->SetLocalPosition({});
    turnOffParticlesTimer.Run(5);
}

void ImageEffectCam::OnPlayerRespawned() {
    // Restores the normal look at once, without waiting for the next check. Should the eye still
    // be in water, that check turns the look on again.
    if (IsUnderwaterLookOn()) UnderWaterOff();
}

}
