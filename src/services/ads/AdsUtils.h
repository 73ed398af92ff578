/*
 * A compile-time switch that answers true, so rewarded adverts count as enabled.
 */
#pragma once

namespace App {

struct AdsUtils {
    static constexpr bool IsRewardedAdsEnabled() { return true; }
};

}
