#include "activities/shop/SecondPress.h"

#include "activities/shop/ShopFeedback.h"
#include "engine/loop/Time.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"

namespace App {

bool SecondPress::Confirms(const PlayerSaveEntity& player, const PriceSettings& price) {
    constexpr int Cheap = 200, Part = 4;
    constexpr double DoubleClick = 0.3; // seconds
    const int money = player.Score.Value();
    if (price.currencyType != CurrencyType::GameMoney || price.quantity < Cheap || price.quantity < money / Part ||
        price.quantity > money)
        return true;
    const double now = engine::Time::UnscaledNow();
    if (!m_AskedAt) {
        m_AskedAt = now;
        ShopFeedback::PlaySlide();
        return false;
    }
    if (now < *m_AskedAt + DoubleClick) return false;
    m_AskedAt = {}; // the next one of its kind is asked for again
    return true;
}

bool SecondPress::IsStale() const {
    constexpr double Patience = 5; // seconds
    return m_AskedAt && engine::Time::UnscaledNow() > *m_AskedAt + Patience;
}

std::string SecondPress::Question() {
    constexpr int SureTextID = 76060;
    return ShopFeedback::Text(SureTextID);
}

}
