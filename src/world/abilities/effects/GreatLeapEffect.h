#pragma once
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
class Light;
class Material;
}

namespace App {

/// The landing of a great leap, played each time its object is shown: a glowing cube slams down and the ground
/// shatters.
class GreatLeapEffect final : public engine::Component {
    ENGINE_TYPE(GreatLeapEffect)
private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { Rewind(); }
    void Rewind();
    void SetCubeColor(engine::Color color);
    engine::Runlet StartGroundSlam();
    engine::Runlet CubeGlow();
    engine::Runlet CubeFadeOut();
    engine::Runlet FadeLight();

    engine::Ref<engine::Sceneling> cubeChargeFX, groundSlamFX;
    engine::Ref<engine::Sceneling> groundShatterAnim; ///< has the clip "Quake"
    engine::Ref<engine::Sceneling> slamCubeAnim;      ///< has the clip "Slam"; its mesh is the one that glows
    engine::Ref<engine::Sceneling> cameraShake;       ///< shakes when shown; may be missing
    engine::Ref<engine::Light> slamLight;
    engine::Ref<engine::AudioSource> groundSlamAudio;
    float fadeStart = 0.5f, fadeEnd = 0; ///< intensity of the light
    float fadeTime = 0.5f;               ///< seconds
};

}
