#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Image;
}

namespace App {

class PieMenu;

/// Items have an icon holder as their first child, which has the icon as its first.
struct MenuItemIconsSettingsHandler {
    ENGINE_RECORD(MenuItemIconsSettingsHandler)
    void HandleIconEnableSettingChange(PieMenu& menu, bool addIcons) const;
    static void HandleIconOffsetChange(PieMenu& menu, int offset);
    static void HandleIconScaleChange(PieMenu& menu, float scale);
    /// Icons grow with the menu, and keep their place in the slices.
    void Resize(PieMenu& menu) const;
    static int CalculateNewOffset(const PieMenu& menu, float initialOffset);

    engine::Ref<engine::Sceneling> iconDir; ///< the holder that new icons are copied from
};

struct PieMenuShapeSettingsHandler {
    ENGINE_RECORD(PieMenuShapeSettingsHandler)
    void HandleShapeChange(PieMenu& menu, int index) const;

    engine::List<engine::Held<engine::Sprite>> shapes; ///< of slices
};

struct PieMenuAudioSettingsHandler {
    ENGINE_RECORD(PieMenuAudioSettingsHandler)
    using Clips = engine::List<engine::Held<engine::AudioClip>>;

    /// Indexes that the lists don't have mean the first clip.
    void SetHoverClip(PieMenu& menu, int index, float volume) const;
    void SetClickClip(PieMenu& menu, int index, float volume) const;

    Clips mouseHoverClips, mouseClickClips;
};

/// How a menu opens: it grows from nothing while it turns into place.
struct PieMenuAnimation {
    ENGINE_RECORD(PieMenuAnimation)
    std::string name;
    float length = 0.5f; ///< seconds at speed 1
    float turn = 90;     ///< degrees
};

struct PieMenuAnimationsSettingsHandler {
    ENGINE_RECORD(PieMenuAnimationsSettingsHandler)
    void SwapAnimationControllers(PieMenu& menu, int index) const;

    engine::List<PieMenuAnimation> animatorOverrideControllers;
};

/// Opens the previewed menu again whenever it was closed.
struct PieMenuPreviewModeSettingsHandler {
    void HandleEnableValueChange(PieMenu& menu, bool isPreviewed);
    void ShowPieMenuAgainAfterClosingIt();

private:
    engine::Ref<PieMenu> pieMenuReference; ///< none while there is no preview
    bool updateEnabled = false;            ///< it has been open since it was last shown
};

struct PieMenuPositionSettingsHandler {
    static void Handle(PieMenu& menu, int horizontal, int vertical);
};

struct MenuItemColorSettingsHandler {
    /// Only the normal, selected and disabled colours; the buttons keep the others.
    static void HandleColorChange(PieMenu& menu, const engine::ColorBlock& colors);
};

struct PieMenuBackgroundSettingsHandler {
    static void SetActive(const engine::Ref<engine::Image>& background, bool isActive);
    static void ChangeColor(const engine::Ref<engine::Image>& background, engine::Color color);
};

struct PieMenuInfoPanelSettingsHandler {
    static void HandleEnableValueChange(PieMenu& menu, bool isEnabled);
    static void ChangeHeaderColor(PieMenu& menu, engine::Color color);
    static void ChangeDetailsColor(PieMenu& menu, engine::Color color);
    static void ChangeScale(PieMenu& menu, float scale);
    /// The panel grows with the menu.
    static void Resize(PieMenu& menu);
};

struct PieMenuSelectionSettingsHandler {
    /// The middle tenth of a constrained menu selects nothing.
    static void ConstraintSelection(PieMenu& menu, bool isConstrained);
};

struct PieMenuCloseFunctionalitySettingsHandler {
    static void Handle(PieMenu& menu, bool isCloseable);
};

/// What all radial menus share: templates, and the lists that their settings choose from.
class PieMenuShared final : public engine::Component {
    ENGINE_TYPE(PieMenuShared)
public:
    /// Missing until a `PieMenuSharedLifecycleHandler` has made it; it goes with its scene.
    static engine::Ref<PieMenuShared> Instance;

    engine::Ref<engine::Sceneling> menuItem; ///< what the first item of a menu is copied from
    MenuItemIconsSettingsHandler IconsSettingsHandler;
    PieMenuShapeSettingsHandler ShapeSettingsHandler;
    PieMenuAudioSettingsHandler AudioSettingsHandler;
    PieMenuAnimationsSettingsHandler AnimationsSettingsHandler;
    PieMenuPreviewModeSettingsHandler PreviewModeSettingsHandler;

private:
    void OnFrame(float) override { PreviewModeSettingsHandler.ShowPieMenuAgainAfterClosingIt(); }
};

class PieMenuSharedLifecycleHandler final : public engine::Component {
    ENGINE_TYPE(PieMenuSharedLifecycleHandler)
public:
    /// Before a menu is shown for the first time.
    void InitInstance();

private:
    engine::Held<engine::Blueprint> pieMenuShared;
};

}
