#pragma once
#include "world/clothes/IClothesItem.h"

namespace App {

#define APP_CUSTOMIZATION_ITEM_TYPES(X) \
    X(None, 0)                          \
    X(Head, 1)                          \
    X(Body, 2)                          \
    X(Elbow, 3)                         \
    X(Foot, 4)                          \
    X(Arms, 5)                          \
    X(Hips, 6)                          \
    X(Knees, 7)                         \
    X(Glass, 8)                         \
    X(Hat, 9)                           \
    X(Haircut, 10)                      \
    X(Torso, 11)                        \
    X(Mask, 12)                         \
    X(Tatoo, 13)                        \
    X(TatooHead, 14)                    \
    X(TattoTorsoBack, 15)               \
    X(TatooTorsoFront, 16)              \
    X(TattoFace, 17)                    \
    X(TattoArm, 18)                     \
    X(TorsoDress, 19)                   \
    X(HairCut, 20)                      \
    X(Beard, 21)                        \
    X(Shorts, 30)                       \
    X(KShorts, 31)                      \
    X(Trousers, 32)                     \
    X(Shin, 40)                         \
    X(Max, 100)

/// What an item is and where it goes. The builders use `Haircut`, not `HairCut`.
enum class CustomizationItemTypes : int32_t {
#define APP_VALUE(name, number) name = number,
    APP_CUSTOMIZATION_ITEM_TYPES(APP_VALUE)
#undef APP_VALUE
};

/// Categories of trousers and of head-dress; a character shows one of each.
enum class ItemSubTypes : int32_t {
    None = 0,
    PantsShort = 1,
    PantsMiddle = 2,
    PantsLong = 4,
    HeadSimple = 8,
    HeadMask = 16
};
enum class BodyTypes : int32_t { None = 0, Normal = 2, Fat = 4, Slim = 8 };
enum class RaceTypes : int32_t { None = 0, Afro = 16, Caucasian = 32, Asian = 64 };
enum class StatureType : int32_t { Small, Normal, Tall };

struct CustomizationItemTypesExt {
    /// `Unsorted`, with an error, for types that no wardrobe offers.
    static ClothesKind Translate(CustomizationItemTypes type);
};

/// A piece that the character builder assembles characters from. All users share it, its flags included.
class CommonBaseItem : public engine::Asset, public IClothesItem {
    ENGINE_TYPE(CommonBaseItem)
public:
    const std::string& GetName() const { return m_DisplayName; }
    CustomizationItemTypes GetCustomType() const { return m_Type; }
    /// Stands for wearing nothing of its kind.
    bool GetIsOptional() const { return m_IsOptional; }
    void SetMeshSceneling(const engine::Ref<engine::Sceneling>& model) { meshSceneling = model; }

    const std::string& Id() const override { return m_Id; }
    App::ClothesKind ClothesKind() const override { return CustomizationItemTypesExt::Translate(m_Type); }
    int Price() const override { return m_Price; }
    int Order() const override { return m_Order; }
    engine::Held<engine::Material> Material() const override { return {}; }
    bool IsActiveItem() const override { return m_IsActiveItem; }
    /// Its model of the latest build.
    engine::Ref<engine::Sceneling> Sceneling() const override { return meshSceneling; }
    void SetActive(bool isActive, const engine::Ref<engine::Renderer>&) override { m_IsActiveItem = isActive; }
    void SetPrice(int price) override { m_Price = price; }
    // These throw.
    Entry Settings() override;
    void Initialize(const Entry&, const engine::Ref<GameplayDirector>&) override { Settings(); }

private:
    std::string m_DisplayName, m_Id;
    CustomizationItemTypes m_Type{};
    int m_Order = 0, m_Price = 150;
    bool m_IsOptional = false;

    engine::Ref<engine::Sceneling> meshSceneling;
    bool m_IsActiveItem = false;
};

class BaseItem : public CommonBaseItem {
    ENGINE_TYPE(BaseItem)
public:
    bool IsItemVisible(ItemSubTypes headDress, ItemSubTypes pants) const {
        return ItemSubType == ItemSubTypes::None || ItemSubType == headDress || ItemSubType == pants;
    }

    ItemSubTypes ItemSubType{};
    std::string MaskTexture; ///< address of the picture that says where it is tinted
};

/// A head, body, garment or hair: a model of skinned meshes.
class CustomizationItem : public BaseItem {
    ENGINE_TYPE(CustomizationItem)
public:
    virtual const std::string& GetItemPath(BodyTypes) const { return Widget3D; }

    std::string Widget3D; ///< address of the model
    BodyTypes bodyType{};
    RaceTypes raceType{};    ///< a head's chooses the body
    bool noHideBody = false; ///< the body parts below it stay visible
    engine::List<float> blendShapeWeight;
};

class CustomizationItemSize final : public CustomizationItem {
    ENGINE_TYPE(CustomizationItemSize)
public:
    const std::string& GetItemPath(BodyTypes body) const override {
        return body == BodyTypes::Fat ? Widget3dFat : body == BodyTypes::Slim ? Widget3dSlim : Widget3D;
    }

private:
    std::string Widget3dSlim, Widget3dFat;
};

/// A tattoo: pictures that are stretched over the texture of a body part.
class TextureItem final : public BaseItem {
    ENGINE_TYPE(TextureItem)
public:
    bool saveOriginalSize = false; ///< ignored by the builder, like `dx` and `dy`
    int dx = 0, dy = 0;
    std::string diftexture; ///< address
    std::string specular;   ///< address of what goes into the normal map; may be empty
    int zOrder = 0;         ///< lower ones are painted first
};

/// The items of one folder.
class AssetsManager {
public:
    using Item = engine::Held<CommonBaseItem>;

    AssetsManager() = default;
    explicit AssetsManager(std::string_view folder) { ReLoadCustomItems(folder); }
    /// Clears the flags of the items, and keeps only the first optional one of each kind.
    void ReLoadCustomItems(std::string_view folder);

    const engine::List<Item>& GetCustomItems() const { return _items; }
    Item FindItem(std::string_view id) const;
    engine::List<Item> FindItems(CustomizationItemTypes type) const;
    const CustomizationItem* FindHead(std::string_view id) const;
    const CustomizationItem* FindBody(RaceTypes race, BodyTypes body) const;
    /// Empty when there is no item of that type.
    std::string GetRandomID(CustomizationItemTypes type) const;

private:
    engine::List<Item> _items;
};

}
