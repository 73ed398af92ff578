#pragma once

namespace App {

/// What is sent with progress.
struct AchievementsIds {
    static constexpr const char* earn_money = "earn_money";
    static constexpr const char* spending_money = "spending_money";
};

}
