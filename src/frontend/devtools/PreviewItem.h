/*
 * Pairs a finished picture with the settings item it was made from, and shows the two as a
 * selectable entry. The owner passes data and callback to Initialize and can read the selection
 * and the framing back later.
 */
#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"
#include "foundation/settings/SettingsAsset.h"
#include "foundation/settings/catalogues/PreviewSettings.h"

namespace engine {
class Button;
class Image;
class Text;
}

namespace App::GUI::Shop {

/// A finished picture and what it shows.
struct PreviewItemData {
    engine::Ref<SettingsItem> Settings;
    engine::Held<engine::Sprite> Sprite;
    std::string Category;
};

/// One picture in the preview creator's grid. A click selects it, the next one lets it go.
class PreviewItem final : public engine::Component {
    ENGINE_TYPE(PreviewItem)
public:
    using Callback = std::function<void(PreviewItem&)>;

    void Initialize(PreviewItemData data, bool isSelected, Callback onSelected);
    void Deinitialize();
    void OnClick();

    bool IsSelected() const { return m_IsSelected; }
    void SetIsSelected(bool isSelected);
    void SetColor();
    // Reads, despite its name: it returns the framing that Initialize took from the item.
    const PreviewSettings& SetPreviewSettings() const { return m_PreviewSettings; }
    // Needs an initialized entry, since Deinitialize empties Data and leaves no Settings to ask
    // for an ID.
    std::string ToText() const { return Data.Settings->ID(); }

    PreviewItemData Data;
    Callback m_OnSelected;

private:
    engine::Ref<engine::Text> m_TextCategory, m_TextName;
    engine::Ref<engine::Image> m_ImageSprite, m_Backgroud;
    engine::Ref<engine::Button> m_Button;
    engine::Color m_SelectedColor{0, 1, 0, 1}, m_DisabledColor{0.5f, 0.5f, 0.5f, 1};
    PreviewSettings m_PreviewSettings;
    bool m_IsSelected = false;
};

}
