#pragma once
#include "engine/ui/Selectable.h"
#include "foundation/gui/GUIBehaviour.h"

namespace engine {
class AudioClip;
class Camera;
class Image;
}

namespace App {

class BoringMiniMap;

/// Shows a camera of the scene in the raw image beside it, while its object is active.
class CameraPicture final : public engine::Component {
    ENGINE_TYPE(CameraPicture)
public:
    engine::Ref<engine::Camera> Camera() const;

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    std::string cameraName;     ///< of its object, below the director
    bool switchesCamera = true; ///< false when the screen's controller does that
    mutable engine::Ref<engine::Camera> m_Camera;
};

/// Shows and hides one kind of icon on the mine's map. It stands beside a toggle.
class BoringMiniMapToggle : public GUIBehaviour, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_TYPE(BoringMiniMapToggle)
public:
    bool toggleState() const { return FindComponent<engine::Toggle>()->IsOn(); }
    virtual void ToggleAction(bool isShown) = 0;
    void OnPointerDown(const engine::PointerEvent&) override;
    void OnPointerUp(const engine::PointerEvent&) override;

protected:
    engine::Ref<BoringMiniMap> boringMiniMap;

private:
    void OnInitialize() override;
    void PlaySound() const;

    engine::Held<engine::AudioClip> toggleSound;
};

class OreIconToggle final : public BoringMiniMapToggle {
    ENGINE_TYPE(OreIconToggle)
public:
    void ToggleAction(bool isShown) override;
};

class MinerIconToggle final : public BoringMiniMapToggle {
    ENGINE_TYPE(MinerIconToggle)
public:
    void ToggleAction(bool isShown) override;
};

class DepositIconToggle final : public BoringMiniMapToggle {
    ENGINE_TYPE(DepositIconToggle)
public:
    void ToggleAction(bool isShown) override;
};

class CenterOnPlayerButton final : public engine::Button {
    ENGINE_TYPE(CenterOnPlayerButton)
public:
    void OnObjectCreated() override;
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
};

/// The white flash that hides the moment in which a blasted cell changes.
class ExcavationFlash final : public GUIBehaviour {
    ENGINE_TYPE(ExcavationFlash)
public:
    void FlashEffect();

private:
    void OnInitialize() override;
    engine::Runlet Flash();
    engine::Runlet Fade(float from, float to, float seconds);

    engine::Ref<engine::Image> excavationFlashImage; ///< covers the screen; may be missing
    float targetAlpha = 0.8f;
    float m_StartAlpha = 0;
    engine::RunletHandle flashRoutine;
};

}
