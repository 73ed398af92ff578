#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Map.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"
#include "frontend/menus/radial/PieMenuSelection.h"
#include "frontend/menus/radial/PieMenuSettings.h"
#include "frontend/menus/radial/PieMenuShared.h"

namespace engine {
class AudioSource;
class Button;
class Image;
class Text;
}

namespace App {

class PieMenu;

/// One slice. Its first child, if it has one, is the holder of its icon.
class PieMenuItem final : public engine::Component {
    ENGINE_TYPE(PieMenuItem)
public:
    int Id() const { return id.value_or(0); }
    /// Only the first call counts.
    void SetId(int newId) { id = id.value_or(newId); }
    const std::string& Header() const;
    const std::string& Details() const;
    engine::Ref<engine::Button> Button() const;
    engine::Ref<engine::Image> Slice() const;
    engine::Ref<engine::Image> Icon() const; ///< may be missing
    engine::Ref<engine::AudioSource> HoverAudioSource() const;

    void OnPointerEnter();
    void OnPointerExit();
    /// Tells the menu, then sends the item's message.
    void OnClick();
    void SetClickMessageID(std::string messageID) { clickMessageID = std::move(messageID); }
    void ResetAnimator();
    void RefreshColors(const engine::ColorBlock& chosen);

private:
    void OnObjectEnabled() override;
    void OnFrame(float) override;
    bool CanShowEffectForSkills() const;

    engine::Ref<PieMenu> pieMenu; ///< the nearest one above unless set
    std::string clickMessageID;
    int headerLocalizedID = 0, detailsLocalizedID = 0; ///< texts
    std::optional<int> id;
    bool mouseOverButton = false;
};

/// The state of a menu, and what follows from its settings.
struct PieMenuInfo {
    bool IsActive = false;        ///< it has finished opening
    bool IsTransitioning = false; ///< from the start of opening until it hides
    bool IsCloseable = false, SelectionConstrained = false;
    bool BackgroundEnabled = false, InfoPanelEnabled = false, IconsEnabled = false;
    int Rotation = 0;             ///< degrees
    float MenuItemFillAmount = 1; ///< of the circle, 0..1
    int MenuItemDegrees = 360;
    int MenuItemSpacing = 0;                       ///< degrees between two slices
    int MenuItemPreservedSpacing = -1;             ///< kept while a single item fills the circle; -1 for none
    int MenuItemInitialSize = 0, MenuItemSize = 0; ///< canvas units
    PieMenuAnimation Animation;
    engine::Held<engine::AudioClip> MouseHover, MouseClick;
    float Scale() const { return MenuItemInitialSize > 0 ? float(MenuItemSize) / MenuItemInitialSize : 1; }
};

struct PieMenuElements {
    ENGINE_RECORD(PieMenuElements)
    engine::Ref<engine::Sceneling> pieMenuCanvas; ///< shown and hidden
    engine::Ref<engine::Sceneling> menuItemsDir, hiddenMenuItemsDir, infoPanel;
    engine::Ref<engine::Image> background;
    engine::Ref<engine::Text> header, details;
    std::string animator; ///< the name of its opening animation
    engine::Ref<engine::AudioSource> mouseClickAudioSource;
};

struct MenuItemsTracker {
    /// Reads the holder's children in order; an item keeps the id that it got first.
    void Initialize(const engine::Sceneling& holder);
    /// Of those that are shown.
    engine::Ref<PieMenuItem> GetMenuItem(int id) const;

    engine::List<engine::Ref<PieMenuItem>> PieMenuItems;
    engine::Map<int, engine::Ref<PieMenuItem>> HiddenMenuItems; ///< by id
};

/// A ring of slices. Pointing at one with the mouse, a finger or a stick selects it; a click sends its message.
class PieMenu final : public engine::Component {
    ENGINE_TYPE(PieMenu)
public:
    /// Opens it with its animation; selection starts when that has ended.
    void ShowPieMenu();
    /// At once. An opening that is under way is cancelled.
    void HidePieMenu();
    void CloseOnReturnPressed();
    bool SelectionEnabled() const { return SelectionHandler.SelectionEnabled(); }
    /// Clicks the selected item if a selection input fires in this frame.
    void ForceClickSelectedItem() { SelectionHandler.DetectClick(); }
    /// Finds the items and asks for the settings.
    void InitializePieMenu();
    /// The first item, or the shared template of a menu that has none.
    engine::Ref<engine::Sceneling> GetTemplate() const;

    PieMenuElements Elements;
    PieMenuInfo Info;
    MenuItemsTracker Tracker;
    MenuItemSelectionHandler SelectionHandler{*this};
    engine::Color m_HighlightColor{1, 0.85f, 0.3f, 1}; ///< of the skills item while points are unspent

    engine::Event<> OnComponentsInitialized;
    engine::Event<const engine::Ref<PieMenuItem>&> OnMenuItemSelected;
    engine::Event<> AnimationFinished;

private:
    void OnFrame(float) override;
    void OnObjectDisabled() override;
    void ShowOpening(float progress);
    void FinishOpening();

    float AnimatorSpeed = 4; ///< above 0
    bool isInitialized = false;
    std::optional<float> openingTime; ///< real seconds since the opening began, while it runs
};

}
