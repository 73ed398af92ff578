/*
 * Lists the names and numbers of Ratio for the engine, spelled just like the enumerators,
 * "Ration_37_18" and "Ration_77_36" included.
 */
#include "foundation/app/Ratio.h"
#include "engine/core/Value.h"

ENGINE_DESCRIBE_ENUM(App::Ratio) {
    type.values = {{"Undefine", 0},    {"Ratio_4_3", 10},    {"Ratio_3_2", 20},    {"Ratio_16_10", 30},
                   {"Ratio_5_3", 40},  {"Ratio_128_75", 50}, {"Ratio_71_40", 60},  {"Ratio_16_9", 70},
                   {"Ratio_9_5", 80},  {"Ration_37_18", 90}, {"Ration_77_36", 95}, {"Ratio_195_90", 100},
                   {"Ratio_15_6", 110}};
}
