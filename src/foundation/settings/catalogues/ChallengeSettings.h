/*
 * Describes a catalogue of challenges, each pairing one kind of deed with its own targets and
 * rewards for daily, weekly and monthly play. ChallengeSettings holds the list of records, and
 * each record carries a ChallengeType, a mask of durations in activeDurations and a list of
 * ChallengeSpecifics. A caller picks a single duration, and the lookups by duration answer from
 * that list. The mask and the list are separate data: numbers may be present for a duration whose
 * flag is not set.
 */
#pragma once
#include "foundation/settings/SettingsAsset.h"

namespace App {

/// Flags.
enum class ChallengeDuration : int32_t { Daily = 1, Weekly = 2, Monthly = 4 };

/// The deeds that are counted.
enum class ChallengeType : int32_t {
    // No enumerator has a written value, so they count up from 0 in this order. Inserting or
    // moving a name shifts every one after it, and a stored number would then stand for another
    // deed; a new deed therefore belongs at the end.
    ChopOffLimbs,
    ImpalePeopleWithSpear,
    InfectPeopleWithLeprosy,
    VaccinatePeople,
    KillPeopleWithClaws,
    KillPeopleWithChainsaw,
    KillPeopleWithInflateBeam,
    KillPeopleWithParasiteGun,
    KillPeopleWithHeadCracker,
    KillPeopleWithBeeGun,
    AttachBalloonsWithBalloonGun,
    KillPeopleDanceWithTechnoGun,
    KillPeopleWithKittyGun,
    KillPeopleWithBubbleGun,
    KillPeopleWithPigGun,
    ThrowPeopleWithGravityGun,
    ThrowObjectsWithGravityGun,
    GasPeopleWithRiotGun,
    KillPeopleWithFrogGun,
    DestroyCarsWithFrogGun,
    HooverThingsWithVacuumGun,
    ImpalePeopleWithCrossbow,
    SetupProximityMines,
    ThrowShuriken,
    UseBearTraps,
    BuySportsCars,
    BuyAnyCars,
    BuyBikes,
    BuyFunnyCars,
    BuyFuturisticCars,
    BuyAtmInvestmentsShops,
    OrderAtmInvestmentsAdvertisements,
    FinishTracksInAirTracks,
    UnlockLocks,
    FinishDancingSongs,
    FinishFightingPitFights,
    SmashThingsWithTreeOrPole,
    ThrowThings,
    StickThingsWithItemSticker,
    MakePeopleVomitFromToxicFart,
    HealHpWithHealingAbility,
    KillPeopleWithDragonAbility,
    DestroyThingsWithDragonAbility,
    KillPeopleWithGolemAbility,
    DestroyThingsWithGolemAbility,
    KillPeopleWithGroundBurstAbility,
    DestroyThingsWithGroundBurstAbility,
    KillPeopleWithLargeMeteorAbility,
    DestroyThingsWithLargeMeteorAbility,
    KillPeopleWithSharkAbility,
    KillPeopleWithStoneFallAbility,
    DestroyThingsWithStoneFallAbility,
    KillPeopleWithWormHoleAbility,
    DestroyThingsWithWormHoleAbility,
    KillPeopleWithThrowingAxeAbility,
    DestroyThingsWithThrowingAxeAbility,
    TeleportAnythingWithRiftAbility,
    KillPeopleWithAcidSphereAbility,
    DestroyThingsWithAcidSphereAbility,
    KillPeopleWithWaterBendingAbility,
    DestroyThingsWithWaterBendingAbility,
    KillPeopleWithWaterSnakeAbility,
    DestroyThingsWithWaterSnakeAbility,
    KillPeopleWithGroundHitAbility,
    DestroyThingsWithGroundHitAbility,
    KillPeopleWithSkullDashAbility,
    DestroyThingsWithSkullDashAbility,
    KillPeopleWithEarthquakeAbility,
    DestroyThingsWithEarthquakeAbility,
    KillPeopleWithGreatLeapAbility,
    DestroyThingsWithGreatLeapAbility,
    KillPeopleWithHellGateAbility,
    DestroyThingsWithHellGateAbility,
    KillPeopleWithVoodooAbility,
    DestroyThingsWithVoodooAbility,
    DestroyCarsWithKittyGun,
    // It has the value 76 and is neither the last entry nor a count: the six purchases below take
    // 77 to 82, so a loop that stops here would miss them.
    UndefinedChallenge, ///< never counted
    BuyProxyMine,
    BuyGravityGrenade,
    BuyShuriken,
    BuyGrenade,
    BuyMolotov,
    BuyStickyRocket
};

/// The numbers of a challenge for one duration.
struct ChallengeSpecifics {
    ENGINE_RECORD(ChallengeSpecifics)
    int rewardAmount = 0; ///< points of the track
    int targetValue = 0;  ///< deeds
    APP_SETTING(App::ChallengeDuration, challengeDuration, ChallengeDuration, App::ChallengeDuration::Daily)
};

class ChallengeSettingsItem final : public SettingsItem {
    ENGINE_TYPE(ChallengeSettingsItem)
public:
    APP_SETTING(App::ChallengeType, challengeType, ChallengeType)
    int challengeName = 0, challengeDescription = 0; ///< texts
    // The values are bits and can be added together: 5 is Daily (1) plus Monthly (4). Such a sum
    // equals no single enumerator, so test it with a mask and not with ==.
    APP_SETTING(ChallengeDuration, activeDurations,
                ActiveDurations) ///< one challenge for each; none when there is no flag
    engine::List<ChallengeSpecifics> challengeSpecifics{{.challengeDuration = ChallengeDuration::Daily},
                                                        {.challengeDuration = ChallengeDuration::Weekly},
                                                        {.challengeDuration = ChallengeDuration::Monthly}};

    const std::string& ChallengeName() const;
    const std::string& ChallengeDescription() const;
    const ChallengeSpecifics* FindDurationSpecifics(ChallengeDuration duration) const;
    int RewardAmount(ChallengeDuration duration) const; ///< 0 where it has no numbers
    int TargetValue(ChallengeDuration duration) const;
    /// For authors: the ID is the name of the deed.
    void UpdateId();
};

class ChallengeSettings final : public SettingsAsset<ChallengeSettingsItem> {
    ENGINE_TYPE(ChallengeSettings)
public:
    // Hands out the asset's own list and not a copy, so a change made through it changes the
    // catalogue.
    engine::List<ChallengeSettingsItem>& Challenges() { return items; }
    /// For authors: how many records have this ID.
    int CheckForDuplicateId(std::string_view id) const;
};

}
