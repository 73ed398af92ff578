/*
 * Runs an intro for as long as the component is enabled. Enabling silences the music, covers the
 * screen and starts two runlets, one for the delayed camera and tune and one for the dots.
 * Disabling stops both and hands music, detail settings and the main camera tag back. It may come
 * at any moment, so `played` records how far the intro got.
 */
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/sound/MusicPlayer.h"
#include "world/rendering/details/DetailsInstancedRenderer.h"

namespace App {

/// While it is enabled an intro runs: a black screen with waiting dots, then its own camera and tune.
class IntroMusicTrigger final : public engine::Component {
    ENGINE_TYPE(IntroMusicTrigger)
private:
    static constexpr float delayTime = 2;                                     ///< seconds of black
    static constexpr float IntroGrassDistance = 20, UsualGrassDistance = 150; ///< metres

    void OnObjectEnabled() override {
        ServiceLocator::Get<ViewsManager>()->ShowLastGameplayView(); // nobody could see or end a pause below the black
        const auto tagged = engine::Scenes::FindByTag(Tags::MusicPlayer);
        // Without a tagged player the reference stays empty and the intro runs silently; later
        // uses check for that.
        musicPlayer = tagged ? tagged->FindComponent<MusicPlayer>() : engine::Ref<MusicPlayer>();
        if (musicPlayer) musicPlayer->Stop();
        originalLodBias = engine::Quality::Current().detailBias;
        if (grass) grass->cullingSettings.RenderDistance = IntroGrassDistance;
        Black_Canvas->SetActive(true);
        HandOverMainCamera(innerCamera, delayedCamera);
        StartRunlet(PlayIntroAndActivateCamera());
        if (uiText) StartRunlet(AnimateDots());
    }

    void OnObjectDisabled() override {
        // Stopped first, so that the delayed part cannot start the tune or switch the camera on
        // after the clean-up below.
        StopAllRunlets();
        // Still false when the intro ended within its two seconds of black or had no clip; the
        // music then starts with Play instead of resuming. The exchange also resets it for the
        // next time.
        const bool hasPlayed = std::exchange(played, false);
        if (musicPlayer) hasPlayed ? musicPlayer->ResumeNormalMusic() : musicPlayer->Play();
        engine::Quality::Current().detailBias = originalLodBias;
        if (grass) grass->cullingSettings.RenderDistance = UsualGrassDistance;
        if (Black_Canvas) Black_Canvas->SetActive(false); // the intro may end before its delay has
        HandOverMainCamera(delayedCamera, innerCamera);
    }

    // The old camera loses the tag before the new one gets it, so the two never carry it together.
    // Either may be missing.
    static void HandOverMainCamera(const engine::Ref<engine::Camera>& from, const engine::Ref<engine::Camera>& to) {
        if (from) from->Sceneling()->SetTag(Tags::Untagged);
        if (to) to->Sceneling()->SetTag(Tags::MainCamera);
    }

    engine::Runlet PlayIntroAndActivateCamera() {
        co_await engine::Seconds(delayTime);
        // Set before the tune starts and only if there is both a clip and a player, since
        // OnObjectDisabled chooses by it how the music returns.
        played = introClip && musicPlayer;
        if (played) musicPlayer->PlayIntroMusic(introClip);
        if (delayedCamera) delayedCamera->Sceneling()->SetActive(true);
        Black_Canvas->SetActive(false);
    }

    engine::Runlet AnimateDots() {
        while (true) {
            // Counts 1, 2, 3, 0 and round again. With a cycle of 2 seconds each step lasts 0.5,
            // and the loop ends only when the runlets are stopped.
            dotCount = (dotCount + 1) % 4;
            uiText->SetText(std::string(dotCount, '.'));
            co_await engine::Seconds(cycleDuration * 0.25f);
        }
    }

    MusicPlayer::Clip introClip;
    engine::Ref<engine::Camera> delayedCamera, innerCamera;
    engine::Ref<engine::Sceneling> Black_Canvas;
    engine::Ref<Zt::DetailsRenderingSystem::DetailsInstancedRenderer> grass; ///< may be missing
    engine::Ref<engine::Text> uiText;                                        ///< may be missing
    float cycleDuration = 2;                                                 ///< seconds from no dots to no dots

    engine::Ref<MusicPlayer> musicPlayer;
    int dotCount = 0;
    bool played = false;
    float originalLodBias = 1;
};

}

ENGINE_DESCRIBE(App::IntroMusicTrigger) {
    ENGINE_FIELD(introClip);
    ENGINE_FIELD(delayedCamera);
    ENGINE_FIELD(innerCamera);
    ENGINE_FIELD(Black_Canvas);
    ENGINE_FIELD(grass);
    ENGINE_FIELD(uiText);
    ENGINE_FIELD(cycleDuration);
}
