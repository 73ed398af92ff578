/*
 * Shows one currency's balance as text beside its icon. `OnInitialize` finds the save and the
 * icon, then enabling subscribes to the saves of the matching number and draws it, and disabling
 * unsubscribes. Until the save is known, enabling and disabling do nothing.
 */
#include "foundation/save/wallet/CurrencyQuantityTextControl.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/CurrencySettings.h"

ENGINE_DESCRIBE(App::CurrencyQuantityTextControl) {
    ENGINE_FIELD(m_CurrencyType);
    ENGINE_FIELD(m_QuantityText);
    ENGINE_FIELD(m_Image);
}

namespace App {

void CurrencyQuantityTextControl::OnInitialize() {
    const auto director = frontend->GameplayDirector();
    m_playerSave = &director->Saves()->playerSave;
    m_CurrencySetting = (*SettingsManager::CurrencySettings())[m_CurrencyType];
    if (m_CurrencySetting) m_Image->SetSprite(m_CurrencySetting->currencySprite);
    // Hiding comes before the check below, so a hidden control does not go on to subscribe.
    if (m_CurrencyType == CurrencyType::Jx_Coin &&
        !IsAvailableJxCoin(director->GameConfig()->PlatformRestrictionSettings()))
        Sceneling()->SetActive(false);
    // The object may have been enabled before the save was known, and that call returned early. It
    // is made up for here; `AddUnique` suits a method that can run twice.
    if (IsActiveAndEnabled()) OnObjectEnabled();
}

void CurrencyQuantityTextControl::OnObjectEnabled() {
    if (!m_playerSave) return;
    if (m_CurrencyType == CurrencyType::GameMoney)
        m_playerSave->Score.PropertySavedEvent.AddUnique(this, &CurrencyQuantityTextControl::Score_PropertySaved);
    if (m_CurrencyType == CurrencyType::Jx_Coin)
        m_playerSave->JxcoinsQuantity.PropertySavedEvent.AddUnique(
            this, &CurrencyQuantityTextControl::JxcoinsQuantity_PropertySaved);
    UpdateQuantity();
}

void CurrencyQuantityTextControl::OnObjectDisabled() {
    if (!m_playerSave) return;
    // Both handlers are taken off whatever the currency, though at most one was added.
    m_playerSave->Score.PropertySavedEvent.Remove(this, &CurrencyQuantityTextControl::Score_PropertySaved);
    m_playerSave->JxcoinsQuantity.PropertySavedEvent.Remove(
        this, &CurrencyQuantityTextControl::JxcoinsQuantity_PropertySaved);
}

// Needs `m_playerSave`; it is reached only after `OnObjectEnabled` has checked it.
void CurrencyQuantityTextControl::UpdateQuantity() {
    m_QuantityText->SetText(
        GetFormatWithoutSymbol(m_CurrencyType, CurrencyManager::GetCurrencyQuantity(*m_playerSave, m_CurrencyType)));
}

}
