/*
 * Gives the entries of the weapon wheel and its list their colours, lock and contents. The base
 * class handles the button and raises the events, while the derived entries supply the settings
 * they stand for and the description of the wheel's centre. Entries for a single weapon or
 * exoskeleton keep just an id and look it up whenever they are asked, whereas a category keeps its
 * list after the first lookup. Clicks of the button arrive only after Register.
 */
#include "frontend/hud/weapons/SelectControls.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/save/player/GunSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"

ENGINE_DESCRIBE(App::SelectControlBase) {
    ENGINE_FIELD(ChildControl);
    ENGINE_FIELD(m_IsActive);
    ENGINE_FIELD(m_Button);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_ChildImage);
    ENGINE_FIELD(m_Lock);
}
ENGINE_DESCRIBE(App::WeaponCategoryDataItem) {
    ENGINE_FIELD(m_WeaponCategory);
    ENGINE_FIELD(m_Icon);
    ENGINE_FIELD(m_EquipmentIDs);
}
ENGINE_DESCRIBE(App::WeaponCategoryItemControl) { ENGINE_FIELD(m_WeaponCategoryDataItem); }
ENGINE_DESCRIBE(App::WeaponItemControl) { ENGINE_FIELD(m_WeaponID); }
ENGINE_DESCRIBE(App::ExoskeletonItemControl) { ENGINE_FIELD(m_ExoskeletonID); }

namespace App {

using engine::Color, engine::Ref;

Ref<engine::RectTransform> SelectControlBase::RectFrame() const { return FindComponent<engine::RectTransform>(); }
// Registering again does not add a second handler, so one click still raises OnButtonClick once.
void SelectControlBase::Register() { m_Button->Clicked().AddUnique(this, &SelectControlBase::OnButtonClick_Internal); }
// Removes all handlers of the button's click, not only the one added by Register.
void SelectControlBase::Unregister() { m_Button->Clicked().Clear(); }
void SelectControlBase::SetImage(const engine::Held<engine::Sprite>& sprite) { m_Image->SetSprite(sprite); }

void SelectControlBase::SetIsAvailable(bool isAvailable) {
    m_IsAvailable = isAvailable;
    m_Button->SetInteractable(isAvailable);
    if (const auto image = TintedImage())
        image->SetColor(isAvailable ? m_Button->Colors().normal : m_Button->Colors().disabled);
    constexpr Color Whole{1, 1, 1, 1}, Pale{1, 1, 1, 0.5f};
    // Where the tint goes to another image, or to none, the icon only fades to half its opacity.
    // Where m_Image is the tinted image itself, this must be skipped, or white would replace the
    // colour set just above.
    if (TintedImage() != m_Image) m_Image->SetColor(isAvailable ? Whole : Pale);
}

void SelectControlBase::SetIsOwned(bool isOwned) const {
    if (m_Lock) m_Lock->SetActive(!isOwned);
}

void SelectControlBase::SetColor(Color normal, std::optional<Color> highlighted, std::optional<Color> selected,
                                 std::optional<Color> disabled) {
    engine::ColorBlock colors = m_Button->Colors();
    colors.normal = normal;
    // A colour that is left out keeps the button's present value; only the normal one has to be
    // given.
    colors.highlighted = highlighted.value_or(colors.highlighted);
    colors.selected = selected.value_or(colors.selected);
    colors.disabled = disabled.value_or(colors.disabled);
    m_Button->SetColors(colors);
    // The child image is coloured here directly, so a new colour shows without waiting for the
    // next SetIsAvailable.
    if (m_ChildImage) m_ChildImage->SetColor(m_IsAvailable ? normal : colors.disabled);
}

// Raises the event without going through m_Button, so it works whether or not Register was called.
void SelectControlBase::SimulateClick() {
    if (m_IsAvailable) OnButtonClick_Internal();
}

// Items are used without a null check, so each GetEquipmentInSettings has to leave out what it
// cannot find, as the three here do.
Ref<SettingsItem> SelectControlBase::FindEquipmentInSettings(std::string_view id) const {
    for (const auto& item : GetEquipmentInSettings())
        if (item->ID() == id) return item;
    return {};
}

std::string WeaponCategoryDataItem::Name() const { return LocalizationManager::GetEnumText(m_WeaponCategory); }

SelectControlBase::Equipment WeaponCategoryItemControl::GetEquipmentInSettings() const {
    if (m_EquipmentItems) return *m_EquipmentItems;
    // Created before the loop, so even an empty result counts as looked up and is not searched for
    // again.
    m_EquipmentItems.emplace();
    for (const std::string& id : m_WeaponCategoryDataItem.m_EquipmentIDs) {
        Ref<SettingsItem> item = SettingsManager::WeaponSettings()->Find(id);
        // Weapons are searched first, exoskeletons only when that fails. Unknown ids are dropped:
        // three ids with one unknown give two items, still in the order of m_EquipmentIDs.
        if (!item) item = SettingsManager::ExoskeletonSettings()->Find(id);
        if (item) m_EquipmentItems->Add(item);
    }
    return *m_EquipmentItems;
}

std::optional<DescriptionData> WeaponCategoryItemControl::CreateOrRefreshDescriptionData() const {
    return DescriptionData{m_WeaponCategoryDataItem.m_Icon, Name()};
}

void WeaponItemControl::Initialize(const App::WeaponSettingsItem& settings) {
    // An id that is already set wins over that of the settings, whereas the icon is replaced in
    // either case.
    if (m_WeaponID.empty()) m_WeaponID = settings.ID();
    SetImage(settings.Icon());
}

Ref<WeaponSettingsItem> WeaponItemControl::WeaponSettingsItem() const {
    return SettingsManager::WeaponSettings()->Find(m_WeaponID);
}

SelectControlBase::Equipment WeaponItemControl::GetEquipmentInSettings() const {
    const auto item = WeaponSettingsItem();
    return item ? Equipment{item} : Equipment();
}

std::string WeaponItemControl::GetAmmoDescription() const {
    const auto item = WeaponSettingsItem();
    // No text for a gun without save data or with infinite ammo. Otherwise an Ammo of 30 and an
    // AmmoReserve of 90 give "30/90".
    if (!m_GunSaveEntity || (item && item->AmmoSettings().IsInfinite())) return "";
    return engine::Format("{0}/{1}", m_GunSaveEntity->Ammo.Value(), m_GunSaveEntity->AmmoReserve.Value());
}

std::optional<DescriptionData> WeaponItemControl::CreateOrRefreshDescriptionData() const {
    const auto item = WeaponSettingsItem();
    if (!item) return {};
    // Put together anew on each call, so the ammo text follows the save data.
    return DescriptionData{item->Icon(), LocalizationManager::GetLocalizedText(item->NameID()), GetAmmoDescription()};
}

void ExoskeletonItemControl::Initialize(const App::ExoskeletonSettingsItem& settings) {
    if (m_ExoskeletonID.empty()) m_ExoskeletonID = settings.ID();
    SetImage(settings.Image());
}

Ref<ExoskeletonSettingsItem> ExoskeletonItemControl::ExoskeletonSettingsItem() const {
    // Looked up by id each time; an unknown id yields nothing, which both methods below turn into
    // an empty result.
    return SettingsManager::ExoskeletonSettings()->Find(m_ExoskeletonID);
}

SelectControlBase::Equipment ExoskeletonItemControl::GetEquipmentInSettings() const {
    const auto item = ExoskeletonSettingsItem();
    return item ? Equipment{item} : Equipment();
}

std::optional<DescriptionData> ExoskeletonItemControl::CreateOrRefreshDescriptionData() const {
    const auto item = ExoskeletonSettingsItem();
    if (!item) return {};
    // Ammo is left out and stays empty, as an exoskeleton has none to show.
    return DescriptionData{item->Image(), LocalizationManager::GetLocalizedText(item->m_NameID)};
}

}
