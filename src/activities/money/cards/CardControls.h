#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "foundation/records/ActionCardType.h"

namespace engine {
class Button;
class Image;
class Sprite;
class Text;
}

namespace App {

struct CardInfo {
    int ID = 0; ///< from 1, in grid order
    ActionCardType Type = ActionCardType::Default;
    int Reward = 0; ///< money, or the damage of a harmful card
};

/// A card on a grid that turns over when it is touched.
class CardControlBase : public engine::Component {
    ENGINE_TYPE(CardControlBase)
public:
    using OnClick = std::function<void(const engine::Ref<CardControlBase>&)>;

    void Initialize(int id, OnClick onClick);
    void InitializeCardInfo(ActionCardType type, int reward) { CardInfo.Type = type, CardInfo.Reward = reward; }
    void SetCardResolved(bool isResolved) { IsResolved = isResolved; }
    void SetToDefaultState(const engine::Held<engine::Sprite>& back);
    void StartTurningCard(const engine::Held<engine::Sprite>& face);
    void Deinitialize() { m_OnClick = {}; }
    /// Face down and touchable again.
    void Restart(OnClick onClick);

    App::CardInfo CardInfo;
    bool IsResolved = false, Interactable = true;

protected:
    /// Shows one side.
    virtual void ShowSide(bool isFace);

    engine::Ref<engine::Image> m_ImageBackground, m_ImageHidden, m_ImageExposed;

private:
    void OnFrame(float) override;

    engine::Ref<engine::Button> m_Button;
    OnClick m_OnClick;
    bool m_IsRequiredRotateCard = false, m_IsFacedUp = false;
    float m_Angle = 0; ///< degrees of the turn so far
};

class CardTreasureControl final : public CardControlBase {
    ENGINE_TYPE(CardTreasureControl)
};

/// Its back shows its number.
class CardNumberControl final : public CardControlBase {
    ENGINE_TYPE(CardNumberControl)
public:
    void DisableCard();
    void HightlightCard();
    void HideCard();

private:
    void ShowSide(bool isFace) override;
    engine::Ref<engine::Text> m_Text;
};

}
