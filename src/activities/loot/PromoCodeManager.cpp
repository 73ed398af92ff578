/*
 * Redeems a promo code against the settings catalogue and the list of codes the player has already
 * used. The code is looked up, checked for validity and earlier use, and then its products are
 * collected one after another. Only after that is the use recorded and saved. The outcome goes
 * back as a coloured, localized text through one of the two callbacks.
 */
#include "activities/loot/PromoCodeManager.h"
#include "activities/loot/CollectServices.h"
#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/VendorProductSettingsProvider.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/TextColors.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/PromoCodeSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"

ENGINE_DESCRIBE(App::PromoCodeManager) {}

namespace App {

// Exactly one of the callbacks runs, before this method returns. Both must be set, since calling
// an empty std::function throws.
void PromoCodeManager::TryReceivePromo(const std::string& code, const Answer& onSuccess, const Answer& onError) {
    constexpr int InvalidTextID = 1037, RedeemedTextID = 1038, UsedTextID = 1039, YouGetTextID = 4011;
    const engine::Color red = TextColors::Refusal, green{0, 1, 0};
    const LocalizationManager& texts = LocalizationManager::Instance();
    // The comparison is exact, so letter case and surrounding spaces count.
    const PromoCodeSettingsItem* promo = SettingsManager::PromoCodeSettings()->Items().Find(
        [&](const PromoCodeSettingsItem& item) { return item.ID() == code; });
    if (!promo || !promo->IsValid(engine::DateTime::UtcNow())) return onError(texts.GetColoredText(InvalidTextID, red));
    PromoCodeItemsManager& redeemed = m_GameplayDirector->GetManager<OwnedItemsManager>()->PromoCodeItemsManager;
    if (redeemed.GetDataItems().Find([&](const auto& record) { return record->ID() == promo->ID(); }))
        return onError(texts.GetColoredText(UsedTextID, red));

    for (const std::string& id : promo->ItemIDs()) {
        const auto product = VendorProductSettingsProvider::Instace().GetVendorProduct(id);
        // An item without a product is skipped; the remaining ones are still given and the code
        // still counts as used.
        if (!product) continue;
        m_GameplayDirector->GetManager<CollectServices>()->Collect(product.As<ICollectableItem>(), true, true);
        // Vehicles alone get a line of their own on screen; other products are collected without
        // one.
        if (const auto vehicle = product.As<VehicleSettingsItem>()) {
            const std::string line = engine::Format("{0} {1} - {2}", texts.GetText(YouGetTextID),
                                                    LocalizationManager::GetEnumText(vehicle->Type()), vehicle->Name());
            ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, texts.GetColoredText(line, green));
        }
    }
    const auto record = std::make_shared<PromoCodeSaveDataItem>();
    record->Initialize(promo->ID());
    redeemed.Add(record);
    // Saved before success is reported, so the code is on record by the time the caller reacts.
    redeemed.Save();
    onSuccess(texts.GetColoredText(RedeemedTextID, green));
}

}
