#pragma once

namespace App {

/// On the object of a piece of clothing.
class IClothesItem {
public:
    virtual ~IClothesItem() = default;
    /// False while it is only tried on.
    virtual bool IsBuyed() const = 0;
};

}
