/*
 * Gives shop products a common base that stores texts, picture and prices and serves them through
 * IVendorProduct.
 */
#pragma once
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

/// A product of the shop's own.
class ShopSettingsItemBase : public SettingsItem, public IVendorProduct {
    ENGINE_TYPE(ShopSettingsItemBase)
public:
    int m_TitleID = 0, m_DescriptionID = 0; ///< texts
    engine::Held<engine::Sprite> m_Image;
    ShopPrices m_Prices;

    // The qualifier matters: a plain ID() would call this same method again without end.
    const std::string& ID() const override { return SettingsItem::ID(); }
    int TitleID() const override { return m_TitleID; }
    int DescriptionID() const override { return m_DescriptionID; }
    const engine::Held<engine::Sprite>& Image() const override { return m_Image; }
    const ShopPrices& Prices() const override { return m_Prices; }

protected:
    // Protected, so only derived products can be created.
    ShopSettingsItemBase() = default;
};

}
