/*
 * Runs a short timed show when its object is enabled. The parts first go back to their starting
 * look, then a cube slams down while it brightens. A quarter of a second later the cube and a
 * light begin to fade, and the ground animation, the shake and the slam effect start. One main
 * runlet sets the order, and the steps that last several frames are runlets of their own beside
 * it.
 */
#include "world/abilities/effects/GreatLeapEffect.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::GreatLeapEffect) {
    ENGINE_FIELD(cubeChargeFX);
    ENGINE_FIELD(groundSlamFX);
    ENGINE_FIELD(groundShatterAnim);
    ENGINE_FIELD(slamCubeAnim);
    ENGINE_FIELD(cameraShake);
    ENGINE_FIELD(slamLight);
    ENGINE_FIELD(groundSlamAudio);
    ENGINE_FIELD(fadeStart);
    ENGINE_FIELD(fadeEnd);
    ENGINE_FIELD(fadeTime);
}

namespace App {

using engine::ClipPlayer, engine::Color, engine::Lerp, engine::MeshRenderer, engine::NextFrame, engine::Ref,
    engine::Runlet, engine::RunletHandle, engine::Seconds, engine::Time;

namespace {

constexpr float CubeGrey = 0.4f;
constexpr float GlowSpeed = 0.6f; ///< grey a second
constexpr float CubeFadeSeconds = 0.4f;

void PlayClip(const Ref<engine::Sceneling>& object, std::string_view clip) {
    object->SetActive(true);
    object->FindComponent<ClipPlayer>()->Play(clip);
}

}

void GreatLeapEffect::OnObjectEnabled() {
    Rewind();
    StartRunlet(StartGroundSlam());
}

// Runs on disabling too, so a show that is cut short leaves no effect or shake switched on for the
// next one.
void GreatLeapEffect::Rewind() {
    for (const auto& part : {cubeChargeFX, groundSlamFX, groundShatterAnim, cameraShake}) SetActiveSafe(part, false);
    SetCubeColor({CubeGrey, CubeGrey, CubeGrey, 1});
}

void GreatLeapEffect::SetCubeColor(Color color) {
    if (slamCubeAnim) slamCubeAnim->FindInChildren<MeshRenderer>(true)->Values().SetColor("_Color", color);
}

Runlet GreatLeapEffect::StartGroundSlam() {
    RunletHandle glow = StartRunlet(CubeGlow());
    SetActiveSafe(cubeChargeFX, true);
    PlayClip(slamCubeAnim, "Slam");
    groundSlamAudio->Play();
    co_await Seconds(0.25);
    glow.Stop(); // the fade-out writes the same colour
    StartRunlet(CubeFadeOut());
    StartRunlet(FadeLight());
    PlayClip(groundShatterAnim, "Quake");
    SetActiveSafe(cameraShake, true);
    SetActiveSafe(groundSlamFX, true);
}

Runlet GreatLeapEffect::CubeGlow() {
    // Stopped after a quarter of a second: from 0.4 at 0.6 a second, the grey gets to about 0.55
    // before the fade-out jumps to full white.
    for (float grey = CubeGrey; grey <= 1; grey += GlowSpeed * Time::Delta()) {
        SetCubeColor({grey, grey, grey, 1});
        co_await NextFrame();
    }
}

Runlet GreatLeapEffect::CubeFadeOut() {
    // Alpha is the share of the time left: 0.1 of the 0.4 seconds gives 0.25. The cube is hidden
    // at the end, and PlayClip shows it again at the next landing.
    for (float left = CubeFadeSeconds; left > 0; left -= Time::Delta()) {
        SetCubeColor({1, 1, 1, left / CubeFadeSeconds});
        co_await NextFrame();
    }
    SetActiveSafe(slamCubeAnim, false);
}

Runlet GreatLeapEffect::FadeLight() {
    for (float t = 0; t < fadeTime;) {
        // Time is added before the write, so the last pass writes a share of 1 or more and does
        // not stop short of fadeEnd.
        t += Time::Delta();
        slamLight->SetIntensity(Lerp(fadeStart, fadeEnd, t / fadeTime));
        co_await NextFrame();
    }
}

}
