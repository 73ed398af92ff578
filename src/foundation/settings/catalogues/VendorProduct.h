#pragma once
#include "engine/assets/Assets.h"
#include "engine/ui/Sprite.h"
#include "foundation/records/ShopPrices.h"
#include "foundation/settings/SettingsAsset.h"
#include "foundation/settings/catalogues/PreviewSettings.h"

namespace engine {
class Blueprint;
}

namespace App {

/// A record that shops sell, whatever its catalogue.
class IVendorProduct {
public:
    virtual ~IVendorProduct() = default;
    virtual const std::string& ID() const = 0;
    virtual int TitleID() const = 0;       ///< text
    virtual int DescriptionID() const = 0; ///< text; 0 for none
    virtual const engine::Held<engine::Sprite>& Image() const = 0;
    virtual const ShopPrices& Prices() const = 0;
};

/// A record with a model and a picture that are loaded when they are shown.
class IKeyloadSettingsItem {
public:
    virtual ~IKeyloadSettingsItem() = default;
    virtual const engine::AssetLink<engine::Blueprint>& BlueprintReference() const = 0;
    /// Without one the picture is taken of the model.
    virtual const engine::AssetLink<engine::Sprite>& SpriteReference() const = 0;
};

class IPreviewSettings {
public:
    virtual ~IPreviewSettings() = default;
    virtual const App::PreviewSettings& PreviewSettings() const = 0;
};

/// A catalogue that offers its records to the shops.
class IVendorProductItemsProvider {
public:
    virtual ~IVendorProductItemsProvider() = default;
    virtual bool IsSupportedInGUIVendorID() const = 0;
    /// In the catalogue's order, disabled ones too.
    virtual engine::List<engine::Ref<IVendorProduct>> GetVendorProducts() = 0;
};

/// A catalogue of which every record is sold.
template <class T>
class VendorProductsAsset : public SettingsAsset<T>, public IVendorProductItemsProvider {
public:
    bool IsSupportedInGUIVendorID() const override { return true; }
    engine::List<engine::Ref<IVendorProduct>> GetVendorProducts() override {
        engine::List<engine::Ref<IVendorProduct>> products;
        for (T& item : this->items) products.Add(engine::Ref<T>(&item));
        return products;
    }
};

}
