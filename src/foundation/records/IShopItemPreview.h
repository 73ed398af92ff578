#pragma once

namespace App {

/// Something that keeps still while it is displayed in a shop or lies about as a pickup.
class IShopItemPreview {
public:
    virtual ~IShopItemPreview() = default;
    virtual void ActivatePreview() = 0;
    virtual void DeactivatePreview() = 0;
};

}
