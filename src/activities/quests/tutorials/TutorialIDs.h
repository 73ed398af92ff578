/*
 * Holds the text ids by which code asks for a tutorial, grouped in nested structs without state or
 * methods. An id is the prefix of its group followed by the name of its constant, so equal names
 * in different groups stay apart. The ids are written out in full and not joined from PREFIX, so a
 * new prefix has to be repeated in the ids of its group. They are plain C strings: compare their
 * text, because == on two const char* compares addresses.
 */
#pragma once

namespace App {

/// The ids of the tutorials that code asks for. Those of quests and screens are content.
struct TutorialIDs {
    struct Farming {
        // The dot is part of the prefix, so a test of how an id starts cannot take in a group
        // whose name merely begins with the same letters.
        static constexpr const char* PREFIX = "farming.";
        static constexpr const char* WELCOME_FARMING = "farming.WELCOME_FARMING";
        static constexpr const char* REACHED_EMPTY_PLACE = "farming.REACHED_EMPTY_PLACE";
        static constexpr const char* BUY_LAWN_TRACTOR = "farming.BUY_LAWN_TRACTOR";
        static constexpr const char* CUT_GRASS = "farming.CUT_GRASS";
        static constexpr const char* MAKE_PURCHASE = "farming.MAKE_PURCHASE";
        static constexpr const char* WELCOME_SHOP = "farming.WELCOME_SHOP";
        static constexpr const char* SHOP_CROPS = "farming.SHOP_CROPS";
        static constexpr const char* SHOP_ANIMALS = "farming.SHOP_ANIMALS";
        static constexpr const char* CREATED_FIELD = "farming.CREATED_FIELD";
        static constexpr const char* BUY_TRACTOR = "farming.BUY_TRACTOR";
        static constexpr const char* CREATE_PLOUGH = "farming.CREATE_PLOUGH";
        static constexpr const char* BUY_PLOUGH = "farming.BUY_PLOUGH";
        static constexpr const char* ATTACH_PLOUGH = "farming.ATTACH_PLOUGH";
        static constexpr const char* PLOUGH_FIELD = "farming.PLOUGH_FIELD";
        // PLOUGH_FIELD is the beginning of this text, so ids have to be compared whole and not by
        // their start.
        static constexpr const char* PLOUGH_FIELD2 = "farming.PLOUGH_FIELD2";
        static constexpr const char* CREATE_PLANTER = "farming.CREATE_PLANTER";
        static constexpr const char* SEED_FIELD = "farming.SEED_FIELD";
        static constexpr const char* CREATE_SPRAYER = "farming.CREATE_SPRAYER";
        static constexpr const char* SPRAY_FIELD = "farming.SPRAY_FIELD";
        static constexpr const char* WAIT_GROW = "farming.WAIT_GROW";
        static constexpr const char* FIELDS_LIST = "farming.FIELDS_LIST";
        static constexpr const char* READY_FOR_HARVEST_WH = "farming.READY_FOR_HARVEST_WH";
        static constexpr const char* READY_FOR_HARVEST_CR = "farming.READY_FOR_HARVEST_CR";
        static constexpr const char* BUY_HARVESTER = "farming.BUY_HARVESTER";
        static constexpr const char* MANUAL_HARVEST = "farming.MANUAL_HARVEST";
        static constexpr const char* HARVEST_FIELD = "farming.HARVEST_FIELD";
        // Four separate ids; nothing here links them or puts them in order.
        static constexpr const char* ENCLOSURE1 = "farming.ENCLOSURE1";
        static constexpr const char* ENCLOSURE2 = "farming.ENCLOSURE2";
        static constexpr const char* ENCLOSURE3 = "farming.ENCLOSURE3";
        static constexpr const char* ENCLOSURE4 = "farming.ENCLOSURE4";
        static constexpr const char* BUY_SPRAYER = "farming.BUY_SPRAYER";
        static constexpr const char* BUY_PLANTER = "farming.BUY_PLANTER";
        static constexpr const char* CREATE_HARVESTER = "farming.CREATE_HARVESTER";
        static constexpr const char* RELEASE_GRAIN = "farming.RELEASE_GRAIN";
        static constexpr const char* CONTROL_RELEASE = "farming.CONTROL_RELEASE";
        static constexpr const char* TRAILER_FULL = "farming.TRAILER_FULL";
        // Another id that begins with a shorter one, TRAILER_FULL.
        static constexpr const char* TRAILER_FULL_MSG = "farming.TRAILER_FULL_MSG";
        static constexpr const char* DEAD_FIELD = "farming.DEAD_FIELD";
        static constexpr const char* FILL_UP_TRAILER = "farming.FILL_UP_TRAILER";
        static constexpr const char* MOVE_TO_SILO = "farming.MOVE_TO_SILO";
    };
    struct Boring {
        static constexpr const char* PREFIX = "boring.";
        static constexpr const char* WELCOME_BORING = "boring.WELCOME_BORING";
        static constexpr const char* HIRE_MINER = "boring.HIRE_MINER";
        // Distinct from HIRE_MINER by its last character alone.
        static constexpr const char* HIRE_MINER5 = "boring.HIRE_MINER5";
        static constexpr const char* SELL_MINERAL = "boring.SELL_MINERAL";
        static constexpr const char* SELL_MINERAL3 = "boring.SELL_MINERAL3";
    };
    struct FoodTruck {
        // The capital inside counts: a comparison that respects case does not match "foodtruck."
        // with it.
        static constexpr const char* PREFIX = "foodTruck.";
        // Farming has a constant of the same name, but its text is "farming.WELCOME_SHOP", so name
        // the group wherever this is used.
        static constexpr const char* WELCOME_SHOP = "foodTruck.WELCOME_SHOP";
    };
    struct Dog {
        static constexpr const char* PREFIX = "dog.";
        static constexpr const char* LEARN_DOG_ATTACK = "dog.LEARN_DOG_ATTACK";
    };
};

}
