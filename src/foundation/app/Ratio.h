/*
 * Sorts a screen's width divided by its height into one of twelve classes, by a search through a
 * fixed table of ranges. The enumeration's numbers are only identifiers and take no part in the
 * search.
 */
#pragma once
#include "engine/core/List.h"

namespace App {

/// How wide a screen is for its height.
enum class Ratio : int32_t {
    Undefine = 0,
    Ratio_4_3 = 10,
    Ratio_3_2 = 20,
    Ratio_16_10 = 30,
    Ratio_5_3 = 40,
    Ratio_128_75 = 50,
    Ratio_71_40 = 60,
    Ratio_16_9 = 70,
    Ratio_9_5 = 80,
    Ration_37_18 = 90,
    Ration_77_36 = 95,
    Ratio_195_90 = 100,
    Ratio_15_6 = 110
};

class RatioSettings {
public:
    RatioSettings(App::Ratio ratio, float min, float max) : m_Ratio(ratio), m_Min(min), m_Max(max) {}
    App::Ratio Ratio() const { return m_Ratio; }
    float Min() const { return m_Min; } ///< width by height, both ends included
    float Max() const { return m_Max; }

private:
    App::Ratio m_Ratio;
    float m_Min, m_Max;
};

class RatioSettingsProvider {
public:
    /// What two classes share belongs to the narrower one.
    Ratio GetRatio(float aspecRatio) const {
        // 1920 by 1080 is about 1.7778, which lies between 1.777 and 1.8 and gives Ratio_16_9. An
        // upright screen is below 1.33 and gives Undefine, as does anything above 2.8.
        const auto* found =
            items.Find([&](const RatioSettings& item) { return item.Min() <= aspecRatio && aspecRatio <= item.Max(); });
        return found ? found->Ratio() : Ratio::Undefine;
    }

private:
    // Each range starts where the one before it ends, so there are no gaps. The ascending order
    // decides the shared ends: 2.4 fits the last two ranges and gives Ratio_195_90, the earlier
    // one.
    engine::List<RatioSettings> items{
        {Ratio::Ratio_4_3, 1.33f, 1.5f},     {Ratio::Ratio_3_2, 1.5f, 1.6f},      {Ratio::Ratio_16_10, 1.6f, 1.66f},
        {Ratio::Ratio_5_3, 1.66f, 1.7f},     {Ratio::Ratio_128_75, 1.7f, 1.775f}, {Ratio::Ratio_71_40, 1.775f, 1.777f},
        {Ratio::Ratio_16_9, 1.777f, 1.8f},   {Ratio::Ratio_9_5, 1.8f, 2.055f},    {Ratio::Ration_37_18, 2.055f, 2.12f},
        {Ratio::Ration_77_36, 2.12f, 2.16f}, {Ratio::Ratio_195_90, 2.16f, 2.4f},  {Ratio::Ratio_15_6, 2.4f, 2.8f}};
};

}
