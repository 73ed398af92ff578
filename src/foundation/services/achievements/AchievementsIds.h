/*
 * Holds the text keys under which progress is counted, for use as the ID given to
 * IAchievementsManager::AddProgress. AchievementSettings::GetAchievement compares IDs as whole
 * strings, case included, so a key must be spelled exactly as in the settings data. Changing a
 * text here without changing the data breaks the match.
 */
#pragma once

namespace App {

/// What is sent with progress.
struct AchievementsIds {
    // These are plain pointers: comparing two of them with == compares addresses, not letters.
    // Turn one into a string or string_view first.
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
    static constexpr const char* hack_atms = "hack_atms";
    // The keys mix two styles, underscores and inner capitals. Keep each as it is, since the
    // comparison sees the difference.
    static constexpr const char* buyHouses = "buyHouses";
    static constexpr const char* invest = "invest";
    static constexpr const char* work = "work";
    static constexpr const char* buyGuns = "buyGuns";
    static constexpr const char* buyMasks = "buyMasks";
    static constexpr const char* buyHats = "buyHats";
    static constexpr const char* buyGlasses = "buyGlasses";
    static constexpr const char* quests = "quests";
    static constexpr const char* planes = "planes";
    static constexpr const char* steal_cars = "steal_cars";
    static constexpr const char* skate_skins = "skate_skins";
    static constexpr const char* steal_skateboards = "steal_skateboards";
    static constexpr const char* steal_bicycles = "steal_bicycles";
    static constexpr const char* steal_motorbikes = "steal_motorbikes";
    static constexpr const char* barber = "barber";
    static constexpr const char* casino_money = "casino_money";
    static constexpr const char* cannon_clown = "cannon_clown";
    static constexpr const char* glass_break = "glass_break";
    // Locks and money from lockpicking are separate counters; see lockpick_money at the end.
    static constexpr const char* lockpick_locks = "lockpick_locks";
    static constexpr const char* lootboxes = "lootboxes";
    static constexpr const char* mechs = "mechs";
    static constexpr const char* ambulance = "ambulance";
    static constexpr const char* garage_cars = "garage_cars";
    static constexpr const char* dancing = "dancing";
    static constexpr const char* junkyard = "junkyard";
    // The one key whose text differs from its constant's name, so searching the data for "taxi" as
    // a whole ID finds nothing.
    static constexpr const char* taxi = "taxidriver";
    static constexpr const char* fireman = "fireman";
    static constexpr const char* policeman = "policeman";
    static constexpr const char* lockpick_money = "lockpick_money";
};

}
