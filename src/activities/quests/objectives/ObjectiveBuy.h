#pragma once
#include "activities/quests/objectives/MessageGameplayObjective.h"
#include "foundation/records/ClothesKind.h"

namespace App {

enum class ObjetiveBuyType : int32_t { Weapon, Clothes };

/// Buy a weapon or a piece of clothing in a shop of the world, where it is free meanwhile.
class ObjectiveBuy final : public MessageGameplayObjective {
    ENGINE_TYPE(ObjectiveBuy)
public:
    /// The id of the item; empty while it does not run.
    const std::string& ItemTicket() const { return m_ItemTicket; }
    App::ObjetiveBuyType ObjetiveBuyType() const { return m_ObjectiveBuyType; }
    bool IsBuyAnyFromCategory() const { return m_IsBuyAnyFromCategory; }
    App::ClothesKind ClothesKind() const { return m_ClothesKind; }
    const std::string& ClothesID() const { return m_ClothesID; }

private:
    engine::Name Message() const override;
    bool Counts(const engine::Payload& sender, const engine::Payload& data) const override;
    void OnActivated() override;
    void OnDeactivated(ObjectiveDeactiveType type) override;
    void OnUpdate(float) override;
    bool OnValidateObjective() override;
    bool IsClothes() const { return m_ObjectiveBuyType == App::ObjetiveBuyType::Clothes; }
    bool OwnsClothes() const;

    App::ObjetiveBuyType m_ObjectiveBuyType{};
    std::string m_ItemID;                ///< of a weapon
    bool m_IsBuyAnyFromCategory = false; ///< any clothes of `m_ClothesKind` count
    App::ClothesKind m_ClothesKind{};
    std::string m_ClothesID;

    bool m_IsRequiredCheckItem = true; ///< in the tutorial, clothes that he owns count too
    std::string m_ItemTicket;
};

}
