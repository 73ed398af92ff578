#pragma once
#include "engine/core/DateTime.h"
#include "foundation/settings/SettingsAsset.h"

namespace App {

/// A code that gives something; its ID is the code. Dates are universal and read "2026-12-24 18:00:00"; a code with one
/// that cannot be read is never valid.
class PromoCodeSettingsItem final : public SettingsItem {
    ENGINE_TYPE(PromoCodeSettingsItem)
public:
    std::string m_ValidFrom, m_ValidTo;
    APP_SETTING(engine::List<std::string>, m_VendorItemIDs, ItemIDs) ///< what shops sell under these IDs

    std::optional<engine::DateTime> ValidFrom() const { return engine::DateTime::Read(m_ValidFrom); }
    std::optional<engine::DateTime> ValidTo() const { return engine::DateTime::Read(m_ValidTo); }
    /// Both ends included.
    bool IsValid(engine::DateTime universal) const;
};

class PromoCodeSettings final : public SettingsAsset<PromoCodeSettingsItem> {
    ENGINE_TYPE(PromoCodeSettings)
public:
    std::string m_PromoCode;   ///< the last one made
    int m_PromoCodeLenght = 5; ///< characters

    // For authors.
    void GenerateUniquePromoCode();
    void CheckPromocodeIDs() const;
    void Check() const override;
};

}
