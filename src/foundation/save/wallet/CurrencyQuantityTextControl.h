#pragma once
#include "foundation/gui/MvcApp.h"
#include "foundation/save/CurrencyType.h"

namespace engine {
class Image;
class Text;
}

namespace App {

class PlayerSaveEntity;
struct CurrencySetting;

/// How much the player has of one currency, with its icon. Game money and the premium currency stay current, the others
/// are those of the moment it appeared.
class CurrencyQuantityTextControl final : public GUIBehaviour {
    ENGINE_TYPE(CurrencyQuantityTextControl)
private:
    void OnInitialize() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void Score_PropertySaved() { UpdateQuantity(); }
    void JxcoinsQuantity_PropertySaved() { UpdateQuantity(); }
    void UpdateQuantity();

    CurrencyType m_CurrencyType{};
    engine::Ref<engine::Text> m_QuantityText;
    engine::Ref<engine::Image> m_Image;
    engine::Ref<PlayerSaveEntity> m_playerSave; ///< nothing until it is initialised
    const CurrencySetting* m_CurrencySetting = nullptr;
};

}
