/*
 * Kills or otherwise treats one victim per weapon and checks that the matching challenge makes
 * progress exactly once. A subscriber puts each progress message into `deeds`, which is emptied
 * for each weapon, and into `done`, which keeps everything. After the people comes a car, and at
 * the end `done` is compared with the challenges in the settings, so the loop has to run first.
 */
#include "Armoury.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"

namespace {

using namespace App;
using namespace support;
using engine::Payload, engine::Vector3;

// A new weapon with a people challenge in the settings needs a row in this table, or the last loop
// fails.
TEST_F(Armoury, EachWeaponWithAChallengeCountsForItOnceAVictim) {
    using enum ChallengeType;
    const FrameRate rate(30);
    std::multiset<ChallengeType> deeds;
    std::set<ChallengeType> done;
    // The multiset keeps repeats, which the count below relies on. Its insert returns an iterator
    // to the new entry, and that value goes on into the set.
    ServiceLocator::SubscribeMessage(
        MessageID::Challenges::AddProgress, hero.Get(),
        [&](const Payload&, const Payload& deed) { done.insert(*deeds.insert(*deed.Value<ChallengeType>())); });
    float lane = 0;
    // Weapons used at arm's length get 1.2 metres. KittyGun has two rows because it counts for two
    // challenges, each with a fresh victim.
    for (const auto& [weapon, challenge, distance] : {std::tuple("Chainsaw", KillPeopleWithChainsaw, 1.2f),
                                                      {"WolwerineClaws", KillPeopleWithClaws, 1.2f},
                                                      {"CrazyVaccine", VaccinatePeople, 1.2f},
                                                      {"Spear", ImpalePeopleWithSpear, 6},
                                                      {"HeadCracker", KillPeopleWithHeadCracker, 9},
                                                      {"BeeGun", KillPeopleWithBeeGun, 9},
                                                      {"FrogGun", KillPeopleWithFrogGun, 9},
                                                      {"ParasiteGun", KillPeopleWithParasiteGun, 9},
                                                      {"PigGun", KillPeopleWithPigGun, 9},
                                                      {"InflateBeam", KillPeopleWithInflateBeam, 9},
                                                      {"KittyGun", ImpalePeopleWithCrossbow, 9},
                                                      {"KittyGun", KillPeopleWithKittyGun, 9},
                                                      {"TechnoGun", KillPeopleDanceWithTechnoGun, 9},
                                                      {"RiotGun", GasPeopleWithRiotGun, 9},
                                                      {"GravityGun", ThrowPeopleWithGravityGun, 9},
                                                      {"VacuumGun", HooverThingsWithVacuumGun, 9},
                                                      {"BalloonGun", AttachBalloonsWithBalloonGun, 9}}) {
        SCOPED_TRACE(weapon);
        Draw(weapon);
        // Emptied after the draw and before the new victim appears, so late messages about the
        // previous one are not counted.
        deeds.clear();
        const auto person = Dummy({lane, 0, distance});
        EXPECT_TRUE(FireUntil([&] { return deeds.contains(challenge); }, 15, [&] { return Hips(person); }));
        // A second message for the same victim would come in during this second.
        StepSeconds(1);
        if (challenge != GasPeopleWithRiotGun) // its smoke catches them again and again
            EXPECT_EQ(deeds.count(challenge), 1u);
        person->Despawn();
        lane = lane < -15 ? 20 : lane - 10;
        hero->SetPosition(Origin + Vector3{lane, 0, 0});
        hero->Health()->HealToMaximum();
        StepSeconds(1);
    }
    const auto car = SpawnVehicle("Vehicle.Car", {lane, 0, 10}, 90);
    Draw("KittyGun");
    // A car takes far longer to destroy than a person, hence the limit of 60 seconds.
    EXPECT_TRUE(FireUntil([&] { return deeds.contains(DestroyCarsWithKittyGun); }, 60,
                          [&] { return car->Position() + Vector3::Up * 0.7f; }));

    // Guns whose challenge has no entry in the settings are skipped. Those that have one must have
    // been seen at some point above.
    for (const WeaponSettingsItem& gun : SettingsManager::WeaponSettings()->Items()) // players get no other challenge
        if (const auto deed = ChallengeTypeExt::ToPeopleChallengeType(gun.m_GunType, true);
            SettingsManager::ChallengeSettings()->Find(engine::EnumText(deed)))
            EXPECT_TRUE(done.contains(deed)) << gun.ID();
}

}
