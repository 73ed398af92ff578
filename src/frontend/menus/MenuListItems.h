/*
 * Declares the widgets that the menu lists are built from: two kinds of rows and a city entry. The
 * rows follow one pattern, with an optional record that decides whether they are visible, a
 * selection state driven by the event system and a Selected callback for clicks. Initialize has to
 * run before a row can react to its button. The city entry has no such record; it takes all it
 * needs in Initialize, and Deinitialize undoes the parts that hold on to the button and the
 * picture.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"
#include "frontend/menus/LanguageSelectionViewController.h"
#include "frontend/menus/SaveResetMenuViewController.h"

namespace engine {
class Button;
class Image;
class RawImage;
class RectTransform;
class Text;
class Texture;
}

namespace App {

class LocalizedText;

/// A row of the language list. Without data it hides.
class LanguageListItemControl final : public engine::Component, public engine::ISelect, public engine::IDeselect {
    ENGINE_TYPE(LanguageListItemControl)
public:
    using ItemData = LanguageSelectionViewController::ItemData;

    // Connects the button and looks up the frame, so RectFrame is empty until this has run.
    void Initialize();
    const std::optional<ItemData>& Data() const { return data; }
    // Replaces the record and redraws. An empty optional clears the text and hides the row, which
    // lets a list keep spare rows.
    void SetData(std::optional<ItemData> newData);
    bool IsSelected() const { return m_IsSelected; } ///< keys or a gamepad are on it
    // Stores the state and redraws the row. This is the focus of keys or a gamepad and is separate
    // from IsEnabled in the data, which marks the language in use.
    void SetSelected(bool isSelected);
    void Refresh();
    void OnSelect(const engine::SelectionEvent&) override { SetSelected(true); }
    void OnDeselect(const engine::SelectionEvent&) override { SetSelected(false); }

    const engine::Ref<engine::Button>& ButtonEnable() const { return buttonEnable; }
    const engine::Ref<engine::RectTransform>& RectFrame() const { return m_RectFrame; }
    std::function<void(const ItemData&)> Selected; ///< clicked
    std::function<void()> OnSelected;              ///< for the list's own use

private:
    void OnClicked();

    engine::Ref<engine::Image> imageSelected; ///< marks the language in use
    engine::Ref<engine::Text> text;
    engine::Ref<engine::Button> buttonEnable;
    engine::Ref<engine::RectTransform> m_RectFrame;
    bool m_IsSelected = false;
    // Empty while the row stands for no language; clicks are then ignored.
    std::optional<ItemData> data;
};

/// A row of the list of progress to throw away. Without data it hides.
class SaveResetListItemControl final : public engine::Component, public engine::ISelect, public engine::IDeselect {
    ENGINE_TYPE(SaveResetListItemControl)
public:
    using ItemData = SaveResetMenuViewController::ItemData;

    void Initialize();
    const std::optional<ItemData>& Data() const { return data; }
    void SetData(std::optional<ItemData> newData);
    bool IsSelected() const { return m_IsSelected; }
    // Just stored, since nothing that Refresh draws here depends on it.
    void SetSelected(bool isSelected) { m_IsSelected = isSelected; }
    void Refresh();
    void OnSelect(const engine::SelectionEvent&) override { SetSelected(true); }
    void OnDeselect(const engine::SelectionEvent&) override { SetSelected(false); }

    const engine::Ref<engine::Button>& ButtonSelect() const { return buttonSelect; }
    const engine::Ref<engine::RectTransform>& RectFrame() const { return m_RectFrame; }
    std::function<void(const ItemData&)> Selected; ///< clicked
    std::function<void()> OnSelected;              ///< for the list's own use

private:
    void OnClicked();

    engine::Ref<engine::Text> text;
    engine::Ref<engine::Button> buttonSelect;
    engine::Ref<engine::RectTransform> m_RectFrame;
    bool m_IsSelected = false;
    std::optional<ItemData> data;
};

/// A city to travel to. Its picture is loaded only while it is seen.
class CitySelectionListItemControl final : public engine::Component {
    ENGINE_TYPE(CitySelectionListItemControl)
public:
    using SelectedCallback = std::function<void(const std::string& sceneID)>;

    // Keeps the link to the picture without loading it; Show does that. The callback must not be
    // empty, because a click calls it without a check and an empty std::function throws.
    void Initialize(const std::string& sceneID, int titleID, const engine::AssetLink<engine::Texture>& textureReference,
                    SelectedCallback selectedCallback);
    // Disconnects the button and drops the picture. The scene, the title and the link are kept.
    void Deinitialize();
    void Show();
    void Hide() { ReleaseAssets(); }
    void SelectButton();
    void ReleaseAssets();
    const std::string& SceneID() const { return m_SceneID; }

private:
    // Passes on the scene given to Initialize, so one callback can serve many entries.
    void OnClicked() { m_SelectedCallback(m_SceneID); }

    engine::Ref<LocalizedText> m_TitleText;
    engine::Ref<engine::RawImage> m_Image;
    std::string m_SceneID;
    SelectedCallback m_SelectedCallback;
    engine::Ref<engine::Button> m_Button;
    // Kept for the whole life of the entry, so that the picture can be loaded again after each
    // release.
    engine::AssetLink<engine::Texture> m_TextureReference;
};

}
