/*
 * Gives the achievement ids as compile-time strings, each spelled like its constant.
 * AchievementsManager::AddProgress takes a plain std::string, so a misspelt literal would still
 * compile, while a misspelt constant would not.
 */
#pragma once

namespace App {

/// What is sent with progress.
struct AchievementsIds {
    static constexpr const char* earn_money = "earn_money";
    static constexpr const char* spending_money = "spending_money";
    static constexpr const char* kill_people = "kill_people";
    static constexpr const char* kill_people_acid = "kill_people_acid";
    static constexpr const char* kill_people_fire = "kill_people_fire";
    static constexpr const char* kung_fu = "kung_fu";
    static constexpr const char* helicopters = "helicopters";
    static constexpr const char* beat_people = "beat_people";
    static constexpr const char* steal_money = "steal_money";
    static constexpr const char* sticky_rockets = "sticky_rockets";
};

}
