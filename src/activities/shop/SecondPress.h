#pragma once
#include "foundation/save/PriceSettings.h"
#include <optional>

namespace App {

class PlayerSaveEntity;

/// A price is easily touched: what costs a good part of his money is bought with a second press. Small things are not
/// worth the question.
class SecondPress {
public:
    /// False when this press only asks, or comes too soon after the one that did.
    bool Confirms(const PlayerSaveEntity& player, const PriceSettings& price);
    /// Something else is offered now. True when a question was open.
    bool Forget() { return std::exchange(m_AskedAt, {}).has_value(); }
    bool IsAsking() const { return m_AskedAt.has_value(); }
    /// Nobody has answered for a while.
    bool IsStale() const;

    static std::string Question();
    /// With what it is about.
    static std::string Question(const std::string& price) { return Question() + " " + price; }

private:
    std::optional<double> m_AskedAt; ///< real time
};

}
