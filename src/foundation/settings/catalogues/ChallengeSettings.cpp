/*
 * Describes challenges to the engine and answers questions about them. One item stands for a kind
 * of challenge, and holds a ChallengeSpecifics record with reward and target for a duration;
 * RewardAmount and TargetValue both go through FindDurationSpecifics to reach it. Names and
 * descriptions are stored as text IDs and looked up when asked for. An item's ID can be derived
 * from its type with UpdateId, and CheckForDuplicateId tells how often an ID occurs in the
 * catalogue.
 */
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"

// Flags, so the values are single bits that can be combined: Daily with Weekly is 1 | 2 = 3, and
// all three together are 7. A further duration would need the next free bit, 8.
ENGINE_DESCRIBE_ENUM(App::ChallengeDuration) {
    type.isFlags = true;
    type.values = {{"Daily", 1}, {"Weekly", 2}, {"Monthly", 4}};
}
// The position of a name decides its number: ChopOffLimbs is 0, BuySportsCars is 25 and
// UndefinedChallenge is 76. Inserting, removing or moving a name shifts the numbers of those after
// it, so they would no longer agree with the enum. New names go at the end, as the Buy entries
// after UndefinedChallenge do.
ENGINE_DESCRIBE_ENUM(App::ChallengeType) {
    static constexpr const char* names[] = {"ChopOffLimbs",
                                            "ImpalePeopleWithSpear",
                                            "InfectPeopleWithLeprosy",
                                            "VaccinatePeople",
                                            "KillPeopleWithClaws",
                                            "KillPeopleWithChainsaw",
                                            "KillPeopleWithInflateBeam",
                                            "KillPeopleWithParasiteGun",
                                            "KillPeopleWithHeadCracker",
                                            "KillPeopleWithBeeGun",
                                            "AttachBalloonsWithBalloonGun",
                                            "KillPeopleDanceWithTechnoGun",
                                            "KillPeopleWithKittyGun",
                                            "KillPeopleWithBubbleGun",
                                            "KillPeopleWithPigGun",
                                            "ThrowPeopleWithGravityGun",
                                            "ThrowObjectsWithGravityGun",
                                            "GasPeopleWithRiotGun",
                                            "KillPeopleWithFrogGun",
                                            "DestroyCarsWithFrogGun",
                                            "HooverThingsWithVacuumGun",
                                            "ImpalePeopleWithCrossbow",
                                            "SetupProximityMines",
                                            "ThrowShuriken",
                                            "UseBearTraps",
                                            "BuySportsCars",
                                            "BuyAnyCars",
                                            "BuyBikes",
                                            "BuyFunnyCars",
                                            "BuyFuturisticCars",
                                            "BuyAtmInvestmentsShops",
                                            "OrderAtmInvestmentsAdvertisements",
                                            "FinishTracksInAirTracks",
                                            "UnlockLocks",
                                            "FinishDancingSongs",
                                            "FinishFightingPitFights",
                                            "SmashThingsWithTreeOrPole",
                                            "ThrowThings",
                                            "StickThingsWithItemSticker",
                                            "MakePeopleVomitFromToxicFart",
                                            "HealHpWithHealingAbility",
                                            "KillPeopleWithDragonAbility",
                                            "DestroyThingsWithDragonAbility",
                                            "KillPeopleWithGolemAbility",
                                            "DestroyThingsWithGolemAbility",
                                            "KillPeopleWithGroundBurstAbility",
                                            "DestroyThingsWithGroundBurstAbility",
                                            "KillPeopleWithLargeMeteorAbility",
                                            "DestroyThingsWithLargeMeteorAbility",
                                            "KillPeopleWithSharkAbility",
                                            "KillPeopleWithStoneFallAbility",
                                            "DestroyThingsWithStoneFallAbility",
                                            "KillPeopleWithWormHoleAbility",
                                            "DestroyThingsWithWormHoleAbility",
                                            "KillPeopleWithThrowingAxeAbility",
                                            "DestroyThingsWithThrowingAxeAbility",
                                            "TeleportAnythingWithRiftAbility",
                                            "KillPeopleWithAcidSphereAbility",
                                            "DestroyThingsWithAcidSphereAbility",
                                            "KillPeopleWithWaterBendingAbility",
                                            "DestroyThingsWithWaterBendingAbility",
                                            "KillPeopleWithWaterSnakeAbility",
                                            "DestroyThingsWithWaterSnakeAbility",
                                            "KillPeopleWithGroundHitAbility",
                                            "DestroyThingsWithGroundHitAbility",
                                            "KillPeopleWithSkullDashAbility",
                                            "DestroyThingsWithSkullDashAbility",
                                            "KillPeopleWithEarthquakeAbility",
                                            "DestroyThingsWithEarthquakeAbility",
                                            "KillPeopleWithGreatLeapAbility",
                                            "DestroyThingsWithGreatLeapAbility",
                                            "KillPeopleWithHellGateAbility",
                                            "DestroyThingsWithHellGateAbility",
                                            "KillPeopleWithVoodooAbility",
                                            "DestroyThingsWithVoodooAbility",
                                            "DestroyCarsWithKittyGun",
                                            "UndefinedChallenge",
                                            "BuyProxyMine",
                                            "BuyGravityGrenade",
                                            "BuyShuriken",
                                            "BuyGrenade",
                                            "BuyMolotov",
                                            "BuyStickyRocket"};
    // The size is read before the name is added, so the first entry gets 0 and the last of the 83
    // gets 82. This holds as long as the list starts out empty.
    for (const char* name : names) type.values.push_back({name, int64_t(type.values.size())});
}
// The duration is what tells the records of one item apart; the reward and the target belong to
// it.
ENGINE_DESCRIBE(App::ChallengeSpecifics) {
    ENGINE_FIELD(rewardAmount);
    ENGINE_FIELD(targetValue);
    ENGINE_FIELD(challengeDuration);
}
ENGINE_DESCRIBE(App::ChallengeSettingsItem) {
    ENGINE_FIELD(challengeType);
    ENGINE_FIELD(challengeName);
    ENGINE_FIELD(challengeDescription);
    ENGINE_FIELD(activeDurations);
    ENGINE_FIELD(challengeSpecifics);
    // Offers UpdateId to the engine by name, so it can be run on an item without a direct call in
    // code.
    type.Operation("UpdateId", &ChallengeSettingsItem::UpdateId);
}
ENGINE_DESCRIBE(App::ChallengeSettings) { DescribeItems(type); }

namespace App {

// The stored value is a text ID. Unlike a boss's name, the text isn't kept in the item, so the
// lookup happens on each call; the description below works the same way.
const std::string& ChallengeSettingsItem::ChallengeName() const {
    return LocalizationManager::GetLocalizedText(challengeName);
}
const std::string& ChallengeSettingsItem::ChallengeDescription() const {
    return LocalizationManager::GetLocalizedText(challengeDescription);
}

// Compares for equality and doesn't test bits: asking for Daily | Weekly (3) won't find a record
// for Daily (1). It doesn't look at activeDurations either, so a record can be found for a
// duration that isn't active. The result is null when nothing fits, and otherwise points into the
// item's own list, so it must not be kept across a change to that list.
const ChallengeSpecifics* ChallengeSettingsItem::FindDurationSpecifics(ChallengeDuration duration) const {
    return challengeSpecifics.Find(
        [&](const ChallengeSpecifics& specifics) { return specifics.challengeDuration == duration; });
}

// A duration without a record pays 0, which looks the same as a record whose reward is 0.
int ChallengeSettingsItem::RewardAmount(ChallengeDuration duration) const {
    const auto* specifics = FindDurationSpecifics(duration);
    return specifics ? specifics->rewardAmount : 0;
}

// Here too 0 stands for a missing record. Code that compares progress with the target should rule
// that out first, as a progress of 0 would already reach it.
int ChallengeSettingsItem::TargetValue(ChallengeDuration duration) const {
    const auto* specifics = FindDurationSpecifics(duration);
    return specifics ? specifics->targetValue : 0;
}

// Overwrites whatever ID the item had with the text of its type. It doesn't run by itself when the
// type changes, and two items of the same type end up with the same ID.
void ChallengeSettingsItem::UpdateId() { SetID(engine::EnumText(challengeType)); }

// Counts all items with this ID, including the one that the caller may be asking about: 0 means
// unknown, 1 unique, and 2 or more a duplicate. Disabled items aren't left out, unlike in
// AdsInGameSettings::FindItem.
int ChallengeSettings::CheckForDuplicateId(std::string_view id) const {
    return int(std::ranges::count_if(items, [&](const ChallengeSettingsItem& item) { return item.ID() == id; }));
}

}
