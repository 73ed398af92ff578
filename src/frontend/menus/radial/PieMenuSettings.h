#pragma once
#include "engine/core/List.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "engine/ui/Selectable.h"

namespace App {

class PieMenu;

/// A group of settings beside a radial menu, which asks for them when it is initialised. Whoever changes a field calls
/// the operation of that field afterwards; lists of names tell what the field beside them chooses from.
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
    void RestoreRotationToDeafault();

    int menuItemCount = 0;   ///< as many as there are in the beginning
    int menuItemSpacing = 0; ///< degrees
    int rotation = 0;        ///< degrees
    int size = 0;            ///< canvas units; that of the items in the beginning

private:
    void Initialize() override;
    void ValidateFields(); ///< a single item has no neighbour
};

class MenuItemIconsSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(MenuItemIconsSettings)
public:
    void OnEnableSettingChange();
    void OnMoveValueChange();
    void OnScaleValueChange();
    void SetOffset(int offset) { offsetFromCenter = offset; }
    void SetScale(float scale) { iconScale = scale; }

    bool addIcons = true;
    int offsetFromCenter = 0; ///< canvas units; negative, since slices start at the left
    float iconScale = 1;

private:
    void Initialize() override;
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

    int ShapeDropdownList = 0;
    engine::List<std::string> ShapeNames;
};

class MenuItemColorSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(MenuItemColorSettings)
public:
    void OnColorValueChange();
    engine::ColorBlock Colors() const;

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
    void OnScaleChange();
    void SetScale(float newScale) { scale = newScale; }

private:
    void Initialize() override;

    bool infoPanelEnabled = false;
    engine::Color headerColor = engine::Color::White, detailsColor = engine::Color::White;
    float scale = 1; ///< 0..2
};

class PieMenuAudioSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuAudioSettings)
public:
    void CreateHoverDropdownList(int index);
    void CreateClickDropdownList(int index);

private:
    void Initialize() override;

    int HoverClipsDropdownList = 0, ClickClipsDropdownList = 0; ///< -1 for a clip that is not in the list
    engine::List<std::string> MouseHoverClipNames, MouseClickClipNames;
    float volume = 1; ///< 0..1
};

class PieMenuAnimationsSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuAnimationsSettings)
public:
    void SwapAnimations();

    int AnimationDropdownList = 0;
    engine::List<std::string> AnimationNames;

private:
    void Initialize() override;
};

class PieMenuSelectionSettings final : public PieMenuSettingsGroup {
    ENGINE_TYPE(PieMenuSelectionSettings)
public:
    void OnConstraintValueChange();

private:
    void Initialize() override { OnConstraintValueChange(); }

    bool selectionConstrained = false;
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
public:
    void OnEnableValueChange();

    bool previewModeEnabled = false;

private:
    void Initialize() override;
};

enum class AvailableInputDevices : int32_t { MouseAndKeyboard_OLD_INPUT_SYSTEM };

class PieMenuInputSettings final : public engine::Component {
    ENGINE_TYPE(PieMenuInputSettings)
public:
    void OnInputDeviceChange(); ///< remembers it on this device

private:
    AvailableInputDevices inputDevice = AvailableInputDevices::MouseAndKeyboard_OLD_INPUT_SYSTEM;
};

}
