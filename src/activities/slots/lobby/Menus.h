#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// The running game's menu bar and bet buttons.
class SlotMenuController final : public engine::Component {
    ENGINE_TYPE(SlotMenuController)
public:
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), isActive); }
};

class LobbyMenuController final : public engine::Component {
    ENGINE_TYPE(LobbyMenuController)
public:
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), isActive); }
    void ResetPlayer();
};

/// Keeps its button inert below a player level.
class LockButton final : public engine::Component {
    ENGINE_TYPE(LockButton)
    void OnFrame(float) override;

    int level = 0;
    Node m_Lock; ///< shown until then; may be missing
};

/// A carousel: its slides move left by one width at intervals.
class GuiSlider final : public engine::Component {
    ENGINE_TYPE(GuiSlider)
    void OnObjectEnabled() override;
    Runlet Run();
    /// `progress` is how far the current slide has come in, 0..1.
    void Place(float progress);

    List<Ref<engine::RectTransform>> sliderTransforms;
    List<Picture> navs; ///< the page dots
    SpriteAsset emptyNav, fullNav;
    float changeTime = 4; ///< seconds
    int current = 0;      ///< counts the moves
};

}
