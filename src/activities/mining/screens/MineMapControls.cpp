/*
 * Holds the small parts around the mine's maps: a picture that shows a camera's view, toggles for
 * the icon groups, a button that centres on the player, and a flash after a blast. The picture
 * gives its camera a texture when it is enabled. The toggles pass their state to the mini-map, and
 * the pressable controls raise BoringMoveMap's static zoomOn flag while held down.
 */
#include "activities/mining/screens/MineMapControls.h"
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/BoringUtils.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/sound/CameraSounds.h"

ENGINE_DESCRIBE(App::CameraPicture) {
    ENGINE_FIELD(cameraName);
    ENGINE_FIELD(switchesCamera);
}
ENGINE_DESCRIBE(App::BoringMiniMapToggle) { ENGINE_FIELD(toggleSound); }
ENGINE_DESCRIBE(App::OreIconToggle) {}
ENGINE_DESCRIBE(App::MinerIconToggle) {}
ENGINE_DESCRIBE(App::DepositIconToggle) {}
ENGINE_DESCRIBE(App::CenterOnPlayerButton) {}
ENGINE_DESCRIBE(App::ExcavationFlash) {
    ENGINE_FIELD(excavationFlashImage);
    ENGINE_FIELD(targetAlpha);
}

namespace App {

engine::Ref<engine::Camera> CameraPicture::Camera() const {
    // Looked up by name on first use and then kept, so the named object must exist below the
    // gameplay director by that time.
    if (!m_Camera)
        m_Camera =
            ServiceLocator::Get<GameplayDirector>()->Sceneling()->FindDeep(cameraName)->FindComponent<engine::Camera>();
    return m_Camera;
}

void CameraPicture::OnObjectEnabled() {
    const auto image = FindComponent<engine::RawImage>();
    const engine::Vector2 size = FindComponent<engine::RectTransform>()->Size();
    // A rectangle without a size yet would ask for an empty texture, so each side is at least one
    // pixel.
    const engine::TextureInfo info{
        .width = std::max(1, int(size.x)), .height = std::max(1, int(size.y)), .hasDepth = true};
    const auto& texture = image->GetTexture();
    // A texture that already fits is reused. A new one is made only on first use or after the
    // rectangle has changed size.
    if (!texture || texture->Width() != info.width || texture->Height() != info.height)
        image->SetTexture(engine::NewAsset<engine::Texture>(cameraName, info));
    Camera()->SetTarget(image->GetTexture());
    if (switchesCamera) Camera()->Sceneling()->SetActive(true);
}

void CameraPicture::OnObjectDisabled() {
    // Reads the cached camera directly: if none was ever looked up, there is nothing to switch
    // off, and disabling starts no search.
    if (switchesCamera && m_Camera) m_Camera->Sceneling()->SetActive(false);
}

void BoringMiniMapToggle::OnInitialize() {
    boringMiniMap = frontend->GetGUIBehaviour<BoringMiniMap>();
    if (const auto visibilityToggle = FindComponent<engine::Toggle>())
        visibilityToggle->Changed().Add(this, [this](bool isOn) {
            ToggleAction(isOn);
            PlaySound();
        });
}

void BoringMiniMapToggle::PlaySound() const { ServiceLocator::Get<CameraSounds>()->PlayOneShot(toggleSound, 1); }
void BoringMiniMapToggle::OnPointerDown(const engine::PointerEvent&) { BoringMoveMap::zoomOn = true; }
void BoringMiniMapToggle::OnPointerUp(const engine::PointerEvent&) { BoringMoveMap::zoomOn = false; }

void OreIconToggle::ToggleAction(bool isShown) { boringMiniMap->ToggleOreIcons(isShown); }
void MinerIconToggle::ToggleAction(bool isShown) { boringMiniMap->ToggleMinerIcons(isShown); }
void DepositIconToggle::ToggleAction(bool isShown) { boringMiniMap->ToggleDepositIcons(isShown); }

void CenterOnPlayerButton::OnObjectCreated() {
    // Without a registered map at creation time, the button is left without this click action.
    if (const auto map = ServiceLocator::Get<BoringMoveMap>()) Clicked().Add(map.Get(), &BoringMoveMap::CenterOnPlayer);
}

void CenterOnPlayerButton::OnPointerDown(const engine::PointerEvent& event) {
    // The base handler still has to run, or the ordinary button behaviour on press would be lost.
    Button::OnPointerDown(event);
    BoringMoveMap::zoomOn = true;
}

void CenterOnPlayerButton::OnPointerUp(const engine::PointerEvent& event) {
    Button::OnPointerUp(event);
    BoringMoveMap::zoomOn = false;
}

void ExcavationFlash::OnInitialize() {
    // Remembered once as the resting value. Reading it at each flash could pick up a half-faded
    // alpha from an interrupted one.
    if (excavationFlashImage) m_StartAlpha = excavationFlashImage->Alpha();
}

void ExcavationFlash::FlashEffect() {
    if (!excavationFlashImage) return;
    // Two running fades would write the same alpha in turn, so a repeated blast starts the flash
    // over.
    flashRoutine.Stop();
    flashRoutine = StartRunlet(Flash());
}

engine::Runlet ExcavationFlash::Flash() {
    co_await Fade(m_StartAlpha, targetAlpha, BoringUtils::Settings().AlphaUpDuration());
    co_await Fade(targetAlpha, m_StartAlpha, BoringUtils::Settings().AlphaDownDuration());
}

engine::Runlet ExcavationFlash::Fade(float from, float to, float seconds) {
    // In real time: a tutorial page that opens after the blast stops the game.
    for (float elapsed = 0; elapsed < seconds; elapsed += engine::Time::UnscaledDelta()) {
        // Fading from 0 to 0.8 over 0.5 seconds gives 0.4 after 0.25 seconds.
        excavationFlashImage->SetAlpha(std::lerp(from, to, elapsed / seconds));
        co_await engine::NextFrame();
    }
    // The loop stops before writing the end value, so it is set here. With a duration of zero the
    // loop and its division are skipped and only this line acts.
    excavationFlashImage->SetAlpha(to);
}

}
