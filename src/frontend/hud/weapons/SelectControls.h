#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Button;
class Image;
class RectTransform;
}

namespace App {

class ExoskeletonSettingsItem;
class GunSaveEntity;
class SettingsItem;
class WeaponSettingsItem;
enum class WeaponCategory : int32_t;

/// What the wheel's centre shows of an entry.
struct DescriptionData {
    engine::Held<engine::Sprite> Icon;
    std::string Name, Ammo;
};

/// An entry of the weapon wheel or of its list.
class SelectControlBase : public engine::Component, public engine::IPointerEnter, public engine::IPointerExit {
    ENGINE_TYPE(SelectControlBase)
public:
    using Control = engine::Ref<SelectControlBase>;
    using Equipment = engine::List<engine::Ref<SettingsItem>>;

    /// Content can keep an entry unavailable whatever the player owns.
    bool IsActive() const { return m_IsActive; }
    bool IsAvailable() const { return m_IsAvailable; }
    void SetIsAvailable(bool isAvailable);
    /// What he owns may be unavailable for a while, as on a wall; only what he does not own is locked.
    void SetIsOwned(bool isOwned) const;
    engine::Ref<engine::RectTransform> RectFrame() const;

    void Register();
    void Unregister();
    void SetImage(const engine::Held<engine::Sprite>& sprite);
    void SetColor(engine::Color normal, std::optional<engine::Color> highlighted = {},
                  std::optional<engine::Color> selected = {}, std::optional<engine::Color> disabled = {});
    /// Nothing happens while it is unavailable.
    void SimulateClick();

    /// The weapons and exoskeletons that it stands for.
    virtual Equipment GetEquipmentInSettings() const = 0;
    engine::Ref<SettingsItem> FindEquipmentInSettings(std::string_view id) const;
    /// Nothing for an entry whose id is unknown.
    virtual std::optional<DescriptionData> CreateOrRefreshDescriptionData() const = 0;

    /// A cursor that rests where the wheel or another list appears points at nothing.
    void OnPointerEnter(const engine::PointerEvent& event) override {
        const bool isResting = event.pointer == engine::PointerEvent::Mouse && event.delta.Length() == 0;
        if (!isResting) OnPointerEnterEvent.Raise(this);
    }
    void OnPointerExit(const engine::PointerEvent&) override { OnPointerExitEvent.Raise(this); }

    Control ChildControl; ///< may be missing; a held stick steps on to it
    Control ParentControl;
    bool IsPrimaryControl = false; ///< on the wheel, not in the list
    engine::Event<const Control&> OnButtonClick, OnPointerEnterEvent, OnPointerExitEvent;

protected:
    /// The image that takes the button's colour besides the button itself; may be missing.
    virtual engine::Ref<engine::Image> TintedImage() const { return m_ChildImage; }

    engine::Ref<engine::Image> m_Image;
    engine::Ref<engine::Image> m_ChildImage; ///< may be missing
    engine::Ref<engine::Sceneling> m_Lock;   ///< on what he does not own; may be missing

private:
    void OnButtonClick_Internal() { OnButtonClick.Raise(this); }

    bool m_IsActive = true;
    engine::Ref<engine::Button> m_Button;
    bool m_IsAvailable = false;
};

struct WeaponCategoryDataItem {
    ENGINE_RECORD(WeaponCategoryDataItem)
    WeaponCategory m_WeaponCategory{};
    engine::Held<engine::Sprite> m_Icon;
    engine::List<std::string> m_EquipmentIDs; ///< weapons and exoskeletons, in display order
    std::string Name() const;
};

class WeaponCategoryItemControl final : public SelectControlBase {
    ENGINE_TYPE(WeaponCategoryItemControl)
public:
    std::string Name() const { return m_WeaponCategoryDataItem.Name(); }
    bool ContainsSettingsID(std::string_view id) const { return bool(FindEquipmentInSettings(id)); }
    Equipment GetEquipmentInSettings() const override;
    std::optional<DescriptionData> CreateOrRefreshDescriptionData() const override;

private:
    WeaponCategoryDataItem m_WeaponCategoryDataItem;
    mutable std::optional<Equipment> m_EquipmentItems; ///< looked up on first use
};

class WeaponItemControl final : public SelectControlBase {
    ENGINE_TYPE(WeaponItemControl)
public:
    void Initialize(const App::WeaponSettingsItem& settings);
    engine::Ref<App::WeaponSettingsItem> WeaponSettingsItem() const;
    const engine::Ref<App::GunSaveEntity>& GunSaveEntity() const { return m_GunSaveEntity; }
    void SetGunData(const engine::Ref<App::GunSaveEntity>& save) { m_GunSaveEntity = save; }
    Equipment GetEquipmentInSettings() const override;
    std::optional<DescriptionData> CreateOrRefreshDescriptionData() const override;

private:
    std::string GetAmmoDescription() const;

    std::string m_WeaponID;
    engine::Ref<App::GunSaveEntity> m_GunSaveEntity; ///< missing unless it is owned
};

class ExoskeletonItemControl final : public SelectControlBase {
    ENGINE_TYPE(ExoskeletonItemControl)
public:
    void Initialize(const App::ExoskeletonSettingsItem& settings);
    engine::Ref<App::ExoskeletonSettingsItem> ExoskeletonSettingsItem() const;
    Equipment GetEquipmentInSettings() const override;
    std::optional<DescriptionData> CreateOrRefreshDescriptionData() const override;

private:
    engine::Ref<engine::Image> TintedImage() const override { return m_ChildImage ? m_ChildImage : m_Image; }

    std::string m_ExoskeletonID;
};

}
