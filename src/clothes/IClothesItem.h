#pragma once

namespace App {

enum class ClothesKind : int32_t;

/// On the object of a piece of clothing.
class IClothesItem {
public:
    virtual ~IClothesItem() = default;
    /// False while it is only tried on.
    virtual bool IsBuyed() const = 0;
    virtual App::ClothesKind ClothesKind() const = 0;
    virtual const std::string& SettingsItemID() const = 0; ///< of its clothing settings
};

}
