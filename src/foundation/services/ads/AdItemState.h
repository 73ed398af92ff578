#pragma once

namespace App {

/// Whether a player can have the reward of an advert.
enum class AdItemState : int32_t {
    Disabled = 0,
    NotAvaiableAd = 1, ///< there is no advert now
    Waiting = 2,
    Ready = 3,  ///< an advert can be watched
    Reward = 4, ///< it is free
    DisabledByAppType = 5
};

/// The networks that were tried.
enum class AdsProviderType : int32_t { None = 0, Velmo = 1, Drassik = 2, Vexlor = 3, Plindt = 4, Brolvec = 5 };

}
