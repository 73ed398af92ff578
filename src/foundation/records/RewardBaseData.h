#pragma once
#include "engine/core/Type.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/Setting.h"

namespace App {

/// Money that somebody is given.
struct RewardBaseData {
    ENGINE_RECORD(RewardBaseData)
    APP_SETTING(int, money, Money)
    APP_SETTING(App::CurrencyType, currencyType, CurrencyType)

    RewardBaseData() = default;
    RewardBaseData(int money, App::CurrencyType currencyType) { Initialize(money, currencyType); }
    void Initialize(int amount, App::CurrencyType type) { money = amount, currencyType = type; }
};

/// Money and experience for a piece of work.
struct Reward {
    ENGINE_RECORD(Reward)
    int Money = 0;
    int Experience = 0;
};

}
