/*
 * Describes promo codes and their period of validity, and offers authors tools to make a code and
 * check the catalogue. The dates stay as text and are parsed when asked for.
 */
#include "foundation/settings/catalogues/PromoCodeSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "foundation/services/misc/PromoCodeUtils.h"

ENGINE_DESCRIBE(App::PromoCodeSettingsItem) {
    ENGINE_FIELD(m_ValidFrom);
    ENGINE_FIELD(m_ValidTo);
    ENGINE_FIELD(m_VendorItemIDs);
}
ENGINE_DESCRIBE(App::PromoCodeSettings) {
    DescribeItems(type);
    ENGINE_FIELD(m_PromoCode);
    ENGINE_FIELD(m_PromoCodeLenght);
}

namespace App {

bool PromoCodeSettingsItem::IsValid(engine::DateTime universal) const {
    const auto from = ValidFrom(), to = ValidTo();
    // Both dates must be readable before they are dereferenced; a code with only one of them is
    // not valid.
    return from && to && *from <= universal && universal <= *to;
}

void PromoCodeSettings::GenerateUniquePromoCode() {
    engine::List<std::string> codes;
    for (const PromoCodeSettingsItem& item : items) codes.Add(item.ID());
    // Only m_PromoCode changes. No item is added, so the new code is not among the known ones
    // until an author enters it.
    m_PromoCode = PromoCodeUtils::GenerateCode(m_PromoCodeLenght, codes);
}

void PromoCodeSettings::CheckPromocodeIDs() const {
    std::map<std::string, int> counts;
    // Comparing with exactly 2 reports a repeated ID once: three uses count 1, 2, 3 and log only
    // at the second.
    for (const PromoCodeSettingsItem& item : items)
        if (++counts[item.ID()] == 2) engine::Log::Error("Duplicitni ID = {0}", item.ID());
}

void PromoCodeSettings::Check() const {
    for (const PromoCodeSettingsItem& item : items)
        if (!item.ValidFrom() || !item.ValidTo())
            engine::Raise(engine::FormatFixed("{0}: dates read like 2026-12-24 18:00:00", item.ID()));
}

}
