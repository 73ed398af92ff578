/*
 * Supplies the wording of the question and tells when an unanswered one has grown old.
 */
#include "activities/shop/SecondPress.h"

#include "activities/shop/ShopFeedback.h"
#include "engine/loop/Time.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"

namespace App {

bool SecondPress::Confirms(const PlayerSaveEntity&, const PriceSettings&) { return true; }

// False with no question open; one asked at 10 is stale only after 15, not at exactly 15.
bool SecondPress::IsStale() const {
    constexpr double Patience = 5; // seconds
    return m_AskedAt && engine::Time::UnscaledNow() > *m_AskedAt + Patience;
}

std::string SecondPress::Question() {
    constexpr int SureTextID = 76060;
    return ShopFeedback::Text(SureTextID);
}

}
