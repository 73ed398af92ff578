#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Button;
class Image;
class RectTransform;
class Text;
}

// The rows and buttons of the skills screen and of the ability selection screen.
namespace App {

class SkillSettingsItem;

/// One power on offer for a slot.
struct AbilityData {
    std::string AbilityID;
    engine::Held<engine::Sprite> Icon;
    std::string Name; ///< localised
    bool CanSelect = true;
};

/// One skill with its level and its upgrade button.
class SkillItemControl final : public engine::Component {
    ENGINE_TYPE(SkillItemControl)
public:
    void Initialize(const engine::Ref<SkillSettingsItem>& settings);
    const engine::Ref<SkillSettingsItem>& Settings() const { return m_Settings; }
    const std::string& ID() const;
    /// In the present language.
    void ShowName();
    int Level() const { return level; }
    void SetLevel(int value);
    bool CanUpgrade() const { return canUpgrade; }
    /// Shows or hides the upgrade button.
    void SetCanUpgrade(bool value);
    void Select();
    /// Shows it as the selected row, or not.
    void Mark(bool isMark);
    bool IsSelected() const { return m_IsSelected; }
    const engine::Ref<engine::Button>& MainButton() const { return button; }
    const engine::Ref<engine::Button>& UpgradeButton() const { return buttonUpgrade; }

    engine::Event<const engine::Ref<SkillItemControl>&> Selected, Upgrade;

private:
    engine::Ref<engine::Button> button, buttonUpgrade;
    engine::Ref<engine::Image> image; ///< the row's background
    engine::Ref<engine::Image> imageIcon;
    engine::Ref<engine::Text> textName, textLevel;
    engine::Held<engine::Sprite> defaultSprite, selectedSprite, upg_defaultSprite, upg_selectedSprite;
    engine::Color selectedColor; ///< of the level
    engine::Color colorLevelBackup;
    engine::Ref<SkillSettingsItem> m_Settings;
    int level = 0;
    bool canUpgrade = false;
    bool m_IsSelected = false;
};

/// One power in the list of the ability selection screen.
class AbilityItemControl final : public engine::Component {
    ENGINE_TYPE(AbilityItemControl)
public:
    void Initialize(engine::Listener<const engine::Ref<AbilityItemControl>&> selected);
    const AbilityData& Data() const { return data; }
    void SetData(AbilityData value);
    const engine::Ref<engine::Button>& Button() const { return button; }
    engine::Ref<engine::RectTransform> ButtonRect() const;

private:
    engine::Ref<engine::Image> imageIcon;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Text> textName;
    AbilityData data;
};

/// One of the hero's three ability slots. The button on its object is tinted while a gamepad hovers it.
class AbilitySlotControl final : public engine::Component {
    ENGINE_TYPE(AbilitySlotControl)
public:
    static constexpr engine::Color SelectedColor{0.2f, 1, 0, 1};

    void Initialize(int index, engine::Listener<const engine::Ref<AbilitySlotControl>&> select);
    const engine::Held<engine::Sprite>& Icon() const { return icon; }
    /// Without one it shows the empty text.
    void SetIcon(const engine::Held<engine::Sprite>& sprite);
    /// Draws the eye to the power that has come into it.
    void Pulse();
    void SelectHover();
    void DeselectHover();
    int Index() const { return m_Index; }
    bool IsSelected() const { return m_IsSelected; }
    const engine::Ref<engine::Button>& Button() const { return button; }

private:
    void Tint(engine::Color color);

    engine::Ref<engine::Image> imageIcon;
    engine::Ref<engine::Text> textEmpty;
    engine::Ref<engine::Button> button;
    engine::Held<engine::Sprite> icon;
    int m_Index = 0;
    bool m_IsSelected = false;
};

}
