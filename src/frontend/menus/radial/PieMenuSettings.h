#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"

namespace App {

class PieMenu;

/// A group of settings beside a radial menu, which asks for them when it is initialised. Whoever changes a field calls
/// the operation of that field afterwards.
class PieMenuSettingsGroup : public engine::Component {
    ENGINE_TYPE(PieMenuSettingsGroup)
protected:
    virtual void Initialize() = 0;
    PieMenu& Menu() const;

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
};

class PieMenuGeneralSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuGeneralSettings)
public:
    void OnCountChange();
    void OnSpacingChange();
    void OnRotationChange();
    void OnSizeChange();

    int menuItemCount = 0;   ///< as many as there are in the beginning
    int menuItemSpacing = 0; ///< degrees
    int rotation = 0;        ///< degrees
    int size = 0;            ///< canvas units; that of the items in the beginning

private:
    void Initialize() override;
    void RestoreRotationToDefault(); ///< makes the ring symmetric
};

class MenuItemIconsSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(MenuItemIconsSettings)
public:
    void OnEnableSettingChange();
    void OnMoveValueChange();
    int Offset() const { return offsetFromCenter; }
    float Scale() const { return iconScale; }

private:
    void Initialize() override;

    bool addIcons = true;
    int offsetFromCenter = 0; ///< canvas units at the items' own size; negative, since slices start at the left
    float iconScale = 1;
};

class PieMenuPositionSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuPositionSettings)
public:
    void OnPositionChange();
    void ResetPosition();

private:
    void Initialize() override {}

    int horizontalPosition = 0, verticalPosition = 0; ///< canvas units
};

class PieMenuShapeSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuShapeSettings)
public:
    void OnListSelectionChange();

private:
    void Initialize() override;

    engine::List<engine::Held<engine::Sprite>> shapes;
    int ShapeDropdownList = 0; ///< the one that the slices have
};

class MenuItemColorSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(MenuItemColorSettings)
public:
    void OnColorValueChange();

    engine::Color normalColor = engine::Color::White, selectedColor = engine::Color::White,
                  disabledColor = engine::Color::White;

private:
    void Initialize() override { OnColorValueChange(); }
};

class PieMenuBackgroundSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuBackgroundSettings)
public:
    void OnEnableValueChange();
    void OnColorChange();

private:
    void Initialize() override;

    bool backgroundEnabled = false;
    engine::Color backgroundColor = engine::Color::White;
};

class PieMenuInfoPanelSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuInfoPanelSettings)
public:
    void OnEnableValueChange();
    void OnHeaderColorChange();
    void OnDetailsColorChange();

private:
    void Initialize() override;

    bool infoPanelEnabled = false;
    engine::Color headerColor = engine::Color::White, detailsColor = engine::Color::White;
};

class PieMenuAudioSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuAudioSettings)
public:
    void CreateHoverDropdownList(int index);
    void CreateClickDropdownList(int index);

private:
    void Initialize() override;

    engine::List<engine::Held<engine::AudioClip>> mouseHoverClips, mouseClickClips;
    int HoverClipsDropdownList = 0,
        ClickClipsDropdownList = 0; ///< the chosen ones; others than there are mean the first
    float volume = 1;               ///< 0..1
};

class PieMenuSelectionSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuSelectionSettings)
public:
    void OnConstraintValueChange();

private:
    void Initialize() override { OnConstraintValueChange(); }

    bool selectionConstrained = false; ///< the middle tenth of the ring selects nothing
};

class PieMenuCloseFunctionalitySettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuCloseFunctionalitySettings)
public:
    void OnCloseableValueChange();

private:
    void Initialize() override { OnCloseableValueChange(); }

    bool closeable = false; ///< the back key hides it
};

/// For trying settings: the menu opens again whenever it was hidden.
class PieMenuPreviewModeSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuPreviewModeSettings)
private:
    void Initialize() override {}
    void OnFrame(float) override;

    bool previewModeEnabled = false;
};

}
