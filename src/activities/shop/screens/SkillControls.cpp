/*
 * Shows skill rows, offered abilities and ability slots, and reports clicks on them to their
 * owner. The controls keep display state only; levels, points and slot contents are changed by the
 * owner, which then sets the new values here. Initialize comes first, since it connects the clicks
 * and stores what later calls need. For a skill row, selection makes a round trip: Select raises
 * Selected, and the owner answers by calling Mark on the rows.
 */
#include "activities/shop/screens/SkillControls.h"

#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/controls/UIEffects.h"
#include "foundation/settings/catalogues/SkillSettings.h"

ENGINE_DESCRIBE(App::SkillItemControl) {
    ENGINE_FIELD(button);
    ENGINE_FIELD(buttonUpgrade);
    ENGINE_FIELD(image);
    ENGINE_FIELD(imageIcon);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(textLevel);
    ENGINE_FIELD(defaultSprite);
    ENGINE_FIELD(selectedSprite);
    ENGINE_FIELD(upg_defaultSprite);
    ENGINE_FIELD(upg_selectedSprite);
    ENGINE_FIELD(selectedColor);
}

ENGINE_DESCRIBE(App::AbilityItemControl) {
    ENGINE_FIELD(imageIcon);
    ENGINE_FIELD(button);
    ENGINE_FIELD(textName);
}

ENGINE_DESCRIBE(App::AbilitySlotControl) {
    ENGINE_FIELD(imageIcon);
    ENGINE_FIELD(textEmpty);
}

namespace App {

using engine::Color, engine::Held, engine::Ref;

// Must run before the first Mark, because the level text's present colour is stored here and
// Mark(false) puts it back.
void SkillItemControl::Initialize(const Ref<SkillSettingsItem>& settings) {
    m_Settings = settings;
    colorLevelBackup = textLevel->GetColor();
    imageIcon->SetSprite(settings->Icon());
    button->Clicked().Add(this, [this] { Selected.Raise(this); });
    buttonUpgrade->Clicked().Add(this, [this] {
        // Selecting first lets the owner show this skill's details before it handles the upgrade,
        // which then refreshes those same details.
        Select();
        Upgrade.Raise(this);
    });
}

const std::string& SkillItemControl::ID() const { return m_Settings->ID(); }

void SkillItemControl::ShowName() { textName->SetText(LocalizationManager::GetLocalizedText(m_Settings->NameID())); }

void SkillItemControl::SetLevel(int value) {
    level = value;
    textLevel->SetText(std::to_string(level));
}

void SkillItemControl::SetCanUpgrade(bool value) {
    canUpgrade = value;
    buttonUpgrade->Sceneling()->SetActive(value);
}

// Does not mark the row itself. The owner's Selected handler marks this one and unmarks the
// others, which keeps a single row highlighted.
void SkillItemControl::Select() {
    button->Select();
    Selected.Raise(this);
}

// Changes the look and the flag but raises no event, so a Selected handler can call it without
// starting another round.
void SkillItemControl::Mark(bool isMark) {
    image->SetSprite(isMark ? selectedSprite : defaultSprite);
    buttonUpgrade->FindComponent<engine::Image>()->SetSprite(isMark ? upg_selectedSprite : upg_defaultSprite);
    textLevel->SetColor(isMark ? selectedColor : colorLevelBackup);
    m_IsSelected = isMark;
}

void AbilityItemControl::Initialize(engine::Listener<const Ref<AbilityItemControl>&> selected) {
    button->Clicked().Add(this, [this, selected] {
        if (selected) selected(this);
    });
}

// An ability that cannot be chosen gets a coloured name, but its button is not disabled here, so
// whoever handles the click has to check CanSelect.
void AbilityItemControl::SetData(AbilityData value) {
    data = std::move(value);
    textName->SetText(data.CanSelect ? data.Name
                                     : LocalizationManager::Instance().GetColoredText(data.Name, TextColors::Refusal));
    imageIcon->SetSprite(data.Icon);
}

Ref<engine::RectTransform> AbilityItemControl::ButtonRect() const {
    return button->FindComponent<engine::RectTransform>();
}

// The button is taken from this object and not from a described field, so Button, SelectHover and
// DeselectHover need this call first.
void AbilitySlotControl::Initialize(int index, engine::Listener<const Ref<AbilitySlotControl>&> select) {
    m_Index = index;
    button = FindComponent<engine::Button>();
    button->Clicked().Add(this, [this, select] {
        if (select) select(this);
    });
    DeselectHover();
}

// Icon and empty text exclude each other: a null sprite hides the image and shows the text.
void AbilitySlotControl::SetIcon(const Held<engine::Sprite>& sprite) {
    icon = sprite;
    imageIcon->SetSprite(sprite);
    imageIcon->Sceneling()->SetActive(bool(sprite));
    textEmpty->Sceneling()->SetActive(!sprite);
}

void AbilitySlotControl::Pulse() { imageIcon->FindComponent<UIScaleEffect>()->Activate(0, true, 2); }

void AbilitySlotControl::Tint(Color color) { button->SetColors({color, color, color, color, Color::Clear, 1, 0}); }

void AbilitySlotControl::SelectHover() {
    Tint(SelectedColor);
    button->Select();
    m_IsSelected = true;
}

void AbilitySlotControl::DeselectHover() {
    Tint(Color::Black);
    // Focus is cleared only if this slot holds it. The skills screen deselects its slots right
    // after focusing a list row, and an unconditional clear would take the focus from that row.
    if (engine::EventSystem::Selected() == Sceneling()) engine::EventSystem::Select({});
    m_IsSelected = false;
}

}
