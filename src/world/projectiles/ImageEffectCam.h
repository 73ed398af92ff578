#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/rendering/PostEffects.h"

namespace engine {
class Particles;
}

namespace App {

/// On the game's camera: switches its screen effects and sound filters between the normal view and that under water, as
/// the saved options allow.
class ImageEffectCam final : public GameplayManager {
    ENGINE_TYPE(ImageEffectCam)
public:
    bool CanEnableImageEffecs() const;
    void enableImageEffecsMethod();
    void disableImageEffecsMethod() { mPp->SetEnabled(false); }
    void UnderWaterOn();
    void UnderWaterOff();
    bool IsUnderwaterLookOn() const;

    engine::Ref<MobilePostProcessing> mPp, mPpWater; ///< above and under water

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnLateFrame(float) override;
    void OnPlayerRespawned();
    void SetGrading(MobilePostProcessing& view, engine::Color color) const;
    void UnderwaterCheck();
    void ShowNormalView();
    void SetMuffled(bool isMuffled) const;
    int Quality() const;

    engine::Ref<UnderwaterVolume> UnderWaterVolume;
    engine::Ref<engine::Sceneling> UnderwaterEffect;        ///< active exactly while under water
    engine::Ref<engine::Sceneling> StaticUnderwaterEffects; ///< its child; stays in the world during a dive
    float trigger_top_Y_pos = 0;                            ///< metres: the height of that child then
    bool useWaterBodiesBursted = false;                     ///< looks for water in every frame
    bool menu = false;                                      ///< no effects at all
    engine::Color colorEffect = engine::Color::White;       ///< the tint under water
    bool ChromaticAbberation = true;                        ///< of the normal view
    bool Bloom = false;
    float Contrast = 0.12f, Brigtness = 0.155f, Saturation = 0.34f, Exposure = 0.295f, Gamma = 0.275f;

    engine::Ref<DesaturateEffect> desaturateEffect; ///< the view under water at the lowest quality; may be missing
    engine::List<engine::Ref<engine::Particles>> particleSystems;
    DurationTimer turnOffParticlesTimer, underwaterCheckTimer;
};

}
