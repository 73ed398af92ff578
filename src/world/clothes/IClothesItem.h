#pragma once
#include "engine/render/Material.h"
#include "foundation/records/ClothesKind.h"

namespace engine {
class Renderer;
class Sceneling;
}

namespace App {

class CharacterClothingItemSettingsItem;
class GameplayDirector;

/// Something that a wardrobe can show, sell and put on.
class IClothesItem {
public:
    using Entry = engine::Ref<CharacterClothingItemSettingsItem>;
    virtual ~IClothesItem() = default;

    /// In the clothing catalogue; may be missing.
    virtual Entry Settings() = 0;
    /// What the saved lists hold.
    virtual const std::string& Id() const = 0;
    virtual App::ClothesKind ClothesKind() const = 0;
    virtual int Price() const = 0; ///< game money, before discounts
    virtual int Order() const = 0;
    virtual engine::Held<engine::Material> Material() const = 0;
    /// Shown now: worn, or being tried on.
    virtual bool IsActiveItem() const = 0;
    /// Empty once it is destroyed.
    virtual engine::Ref<engine::Sceneling> Sceneling() const = 0;
    virtual bool IsLocked() { return false; }
    virtual bool IsQuestItem() { return false; }
    /// Showing assigns its material to the renderer, if both exist.
    virtual void SetActive(bool isActive, const engine::Ref<engine::Renderer>& renderer) = 0;
    virtual void SetPrice(int price) = 0;
    virtual void Initialize(const Entry& settings, const engine::Ref<GameplayDirector>& director) = 0;

    bool IsBuyed() const { return m_IsBuyed; }
    bool IsWeared() const { return m_IsWeared; }
    /// Created from the catalogue at run time.
    bool IsFromResources() const { return m_IsFromResources; }
    void SetIsBuyed(bool isBought) { m_IsBuyed = isBought; }
    void SetIsWeared(bool isWorn) { m_IsWeared = isWorn; }
    void SetIsFromResorces(bool isFromResources) { m_IsFromResources = isFromResources; }

private:
    bool m_IsBuyed = false, m_IsWeared = false, m_IsFromResources = false;
};

class IClothesItemPart {
public:
    virtual ~IClothesItemPart() = default;
    /// Of the piece that it belongs to.
    virtual ClothesKind ParentClothesKind() const = 0;
};

using ClothesPiece = engine::Ref<IClothesItem>;
using ClothesPieces = engine::List<ClothesPiece>;

}
