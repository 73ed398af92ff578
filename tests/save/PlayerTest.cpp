/*
 * Checks that player progress survives restarts, updates, damaged records, merges, time zones and
 * a killed process. Several tests change entities, save them and call Start(), which builds the
 * entities anew, so that later checks see what was stored instead of what was in memory. Others
 * compare stored keys and texts directly, which pins the format. The last two open a store on disk
 * and direct the entities to it with a Scope.
 */
#include "activities/loot/saves/DailyRewardsSaveEntity.h"
#include "engine/core/DateTime.h"
#include "engine/storage/Preferences.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/GameConfigDataform.h"
#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using namespace App;
using engine::List, engine::Preferences, engine::Records;
namespace fs = std::filesystem;

namespace {

/// A game of its own title, started as often as needed.
struct Player : testing::Test {
    Player() {
        Records::Restore(config,
                         R"({"title": 5, "skills": {"skills": [{"skillID": "aim", "level": 2}, {"skillID": "run"}]}})");
        store.DeletePrefix("");
        Start();
    }
    void Start() {
        // The old entities are destroyed before new ones are built; plain assignment would build
        // the new set while the old one still lives on the same store.
        saves.reset();
        saves = std::make_unique<SaveEntities>(engine::Ref<IGameConfig>(&config));
    }
    PlayerSaveEntity& Saved() { return saves->playerSave; }

    Preferences& store = Preferences::Shared();
    GameConfigDataform config;
    // Holds a reference to config, so it is declared after it and thus destroyed before it.
    std::unique_ptr<SaveEntities> saves;
};

}

TEST_F(Player, FirstStartAndRestart) {
    EXPECT_TRUE(saves->historySave.isFirstInstallation && saves->historySave.IsChangedVersion());
    // Title 5 puts this progress under SaveRootMorrid, whereas settingsSave further down is found
    // under plain SaveRoot.
    EXPECT_EQ(store.GetText("SaveRootMorrid>Tutorial|Param:Tutorial"), R"({"m_State":4})");
    EXPECT_EQ(Saved().SelectedAbilities.Array, List<std::string>(3));
    EXPECT_EQ(Saved().GunSaveEntitiesManager.Items.Count(), 85);
    EXPECT_TRUE(Saved().GetGunSave(GunType::StickyRocket)->Buyed.Value() &&
                !Saved().GetGunSave(GunType::Pistol)->Buyed.Value());
    EXPECT_FALSE(Saved().GetGunSave(GunType::Unknown));

    // The first start wrote state 4, so the restart below shows whether a stored None is kept or
    // replaced by the first-start value.
    saves->tutorialSaveEntity.Data().SetState(TutorialStateType::None);
    saves->tutorialSaveEntity.Save();
    EXPECT_FALSE(saves->IsDirty());
    Saved().JxcoinsQuantity.SetValue(12);
    Saved().GetGunSave(GunType::Pistol)->Ammo.SetValue(9);
    Saved().CurrenciesSaveEntityManager.Entity().CurrenciesData().GetCurrencyData(CurrencyType::RouletteMoney)->Add(50);
    Saved().FinishedQuests.Add("first");
    saves->settingsSave.musicVolume = 0;
    Saved().Save(), saves->settingsSave.Save();
    EXPECT_TRUE(saves->IsDirty());
    saves->SaveCloudData(false, true, true, SlotType::Default); // there is no cloud: only the time is kept
    EXPECT_FALSE(saves->IsDirty());
    EXPECT_EQ(store.GetText("SaveRootMorrid>CloudInfo|Param:SaveTimeStampKey"),
              std::to_string(saves->CloudInfoSaveEntity.SaveTimeStamp));
    Saved().Score.SetValue(7); // not saved

    Start();
    EXPECT_FALSE(saves->historySave.IsChangedVersion());
    EXPECT_EQ(saves->tutorialSaveEntity.Data().State(), TutorialStateType::None);
    EXPECT_EQ(store.GetInt("SaveRootMorrid>playerSave|Param:jxcoinsQuantity"), 12);
    EXPECT_EQ(store.GetInt("SaveRootMorrid>playerSave>Gun@Pistol|Param:ammo"), 9);
    EXPECT_EQ(store.GetText("SaveRootMorrid>playerSave>currenciesSaveEntity|Param:currenciesSaveEntity"),
              R"({"currencies":[{"currencyType":2,"ownedQuantity":50}]})");
    // The fallback 1 tells a stored 0 from a missing key.
    EXPECT_EQ(store.GetFloat("SaveRoot>settingsSave|Param:musicVolume", 1), 0);
    EXPECT_EQ(saves->settingsSave.soundVolume, 1);
    EXPECT_TRUE(Saved().FinishedQuests.Contains("first") && Saved().JxcoinsQuantity.Value() == 12 &&
                Saved().Score.Value() == 0);
    // An update is no new installation.
    store.SetText("SaveRootMorrid>historySave|Param:appVersion", "0.1-1");
    // The stored version now differs from the running one. That counts as a changed version, but
    // the history already there keeps isFirstInstallation false and the tutorial state as it was.
    Start();
    EXPECT_TRUE(saves->historySave.IsChangedVersion() && !saves->historySave.isFirstInstallation);
    EXPECT_EQ(saves->tutorialSaveEntity.Data().State(), TutorialStateType::None);
}

TEST_F(Player, ChangesOfEveryPartAreWrittenOnce) {
    const auto text = [&](const char* name) {
        return store.GetText(std::string("SaveRootMorrid>playerSave>") + name + "|Param:" + name);
    };
    // Saving right after loading must not write parts that did not change, so their keys still
    // read as empty text.
    Saved().Save();
    for (const char* name : {"Boosters", "GameEvents", "ownedItemsSaveEntity", "lootSystemSaveEntity"})
        EXPECT_EQ(text(name), "") << name;
    const auto booster = std::make_shared<BoosterSaveData>("fast", std::make_shared<ReuseActionSaveData>(), true);
    Saved().BoostersSaveEntityManager.Entity().BoostersSaveData().Add(booster);
    Saved().Save();
    // The booster is shared with the list and was saved already, so this touches a nested object
    // alone. The part must still notice it, or the second Save() would skip the new time stamps 1
    // and 2.
    booster->ReuseActionSaveData()->Initialize(1, 2); // its timer alone
    Saved().Save();
    EXPECT_TRUE(
        text("Boosters")
            .ends_with(
                R"("m_IsActivated":true,"m_ReuseActionSaveData":{"m_StartTimeStamp":1,"m_TargetTimeStamp":2}}]})"))
        << text("Boosters");
    EXPECT_FALSE(Saved().BoostersSaveEntityManager.Entity().IsChanged());

    OwnedItemsSaveData& owned = Saved().OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData();
    owned.VehiclesSaveData().Add("bus"), owned.VehiclesSaveData().Add("bus");
    owned.CreditCardItems().Add(std::make_shared<CreditCardSaveDataItem>());
    LootSystemManager::Add(std::make_shared<LootBoxSaveData>("box", RarityType(1)), Saved(), true);
    Saved().Save();
    EXPECT_EQ(
        text("ownedItemsSaveEntity"),
        R"({"vehiclesSaveData":{"sharedVehicleIDs":["bus"],"favouritesVehicleIDs":[]},"creditCardDataItems":{"m_Items":[{"m_ID":""}]},)"
        R"("oneTimeDonationItemsSaveData":{"m_IDs":[]},"promoCodeSaveDataItems":{"m_Items":[]},"exoskeletonSaveData":{"m_IDs":[]},"luckyGameSaveDataItems":{"m_Items":[]}})");
    EXPECT_EQ(
        text("lootSystemSaveEntity"),
        R"({"ownedLootBoxesSaveData":{"boxes":[{"lootBoxID":"box","rarityType":1}]},"lootRewardSystemSaveData":{"hasReceivedStartLootRewards":false}})");
}

TEST_F(Player, OldNewAndDamagedRecords) {
    const std::string key = "SaveRootMorrid>playerSave>ownedItemsSaveEntity|Param:ownedItemsSaveEntity";
    // Missing sections, unknown fields and null items are accepted: the first two cases give 1 and
    // 2 vehicles and keep no copy. A number in place of an object still leaves the bus readable,
    // and cut-off text gives 0 vehicles; in both, the raw text is kept under the key with
    // |Damaged.
    const struct {
        const char* text;
        int vehicles;
        bool isKept;
    } cases[] = {
        {R"({"vehiclesSaveData":{"sharedVehicleIDs":["bus"]}})", 1, false},
        {R"({"later":[1],"vehiclesSaveData":{"sharedVehicleIDs":["bus","car"],"later":{}},"luckyGameSaveDataItems":{"m_Items":[null]}})",
         2, false},
        {R"({"vehiclesSaveData":{"sharedVehicleIDs":["bus"]},"creditCardDataItems":7})", 1, true},
        {R"({"vehiclesSaveData":{"sharedVehicleIDs":["bu)", 0, true}};
    for (const auto& c : cases) {
        store.SetText(key, c.text);
        store.Delete(key + "|Damaged");
        Start();
        OwnedItemsSaveData& owned = Saved().OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData();
        EXPECT_EQ(owned.VehiclesSaveData().SharedVehicleIDs().Count(), c.vehicles) << c.text;
        EXPECT_TRUE(owned.LuckyGameSaveDataItems().Items().IsEmpty());
        // This change makes Save() overwrite the record, so the original text can be found in the
        // copy alone.
        owned.VehiclesSaveData().Add("new");
        Saved().Save();
        EXPECT_EQ(store.GetText(key + "|Damaged"), c.isKept ? c.text : "");
    }
}

TEST_F(Player, DeletedProgressStaysDeleted) {
    Saved().Score.SetValue(100);
    Saved().GetGunSave(GunType::Pistol)->Buyed.SetValue(true);
    Saved().OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData().VehiclesSaveData().Add("bus");
    Saved().SkillSaveEntitiesManager.GetOrCreateSaveEntity("run")->UpgradeLevel();
    Saved().Save();
    // Without stored keys at this point, the last check would pass with nothing deleted.
    EXPECT_FALSE(store.Keys("SaveRootMorrid>playerSave").empty());
    Saved().Delete();
    Saved().Save();
    EXPECT_TRUE(store.Keys("SaveRootMorrid>playerSave").empty()) << store.Keys("SaveRootMorrid>playerSave").front();
}

TEST_F(Player, Skills) {
    const auto aim = Saved().SkillSaveEntitiesManager.GetOrCreateSaveEntity("aim");
    EXPECT_TRUE(aim->IsAlwaysLearned() &&
                !Saved().SkillSaveEntitiesManager.GetOrCreateSaveEntity("run")->IsAlwaysLearned());
    EXPECT_FALSE(Saved().SkillSaveEntitiesManager.GetOrCreateSaveEntity("fly"));
    // The stored level 1 lies below the 2 from the config, and Level() gives 2: the configured
    // level is a lower bound. After one upgrade the reset returns 1 and leaves the configured 2
    // instead of 0.
    store.SetInt("SaveRootMorrid>playerSave>aim|Param:Level", 1);
    aim->Load();
    EXPECT_EQ(aim->Level(), 2);
    aim->UpgradeLevel();
    EXPECT_EQ(aim->ResetLevel(), 1);
    EXPECT_EQ(aim->LevelSaveParam.Value(), 2);
}

TEST_F(Player, MergesWithACopy) {
    // Airplanes and clothes get the same IDs, which shows their merge rules apart: with a,b here
    // and b,c in the copy, Merge unites the airplanes to a,b,c but takes the clothes from one
    // side.
    const auto fill = [](PlayerSaveEntity& player, int score, const List<std::string>& planes, GunType gun, int ammo,
                         const List<std::string>& boosters) {
        player.Score.SetValue(score);
        player.BuyedAirplanes.AddRangeUnique(planes);
        player.WearedClothes.AddRangeUnique(planes);
        player.GetGunSave(gun)->Buyed.SetValue(true);
        player.GetGunSave(gun)->Ammo.SetValue(ammo);
        for (const std::string& id : boosters)
            player.BoostersSaveEntityManager.Entity().BoostersSaveData().Add(
                std::make_shared<BoosterSaveData>(id, std::make_shared<ReuseActionSaveData>(), false));
        player.Save();
    };
    // Local time is 1, so cloudTime 2 makes the copy newer and 0 older. Merge takes score and
    // clothes from the newer side, and for boosters the larger count per ID: A,B with A,A,C gives
    // two A, one B and one C. The Prefer types go by their side whatever the times; under
    // PreferCloud the local pistol ammo 5 still stays, as the copy was given no pistol.
    const struct {
        CloudResolveType type;
        int cloudTime, score;
        List<std::string> planes, worn;
        int pistol, uzi;
        const char* boosters;
    } cases[] = {{CloudResolveType::Merge, 2, 800, {"a", "b", "c"}, {"b", "c"}, 5, 6, "ABAC"},
                 {CloudResolveType::Merge, 0, 500, {"a", "b", "c"}, {"a", "b"}, 5, 6, "ABAC"},
                 {CloudResolveType::PreferCloud, 0, 800, {"b", "c"}, {"b", "c"}, 5, 6, "AAC"},
                 {CloudResolveType::PreferLocal, 2, 500, {"a", "b"}, {"a", "b"}, 5, 0, "AB"}};
    for (const auto& c : cases) {
        store.DeletePrefix("");
        Start();
        fill(Saved(), 500, {"a", "b"}, GunType::Pistol, 5, {"A", "B"});
        Preferences other;
        // While the scope lives, entities use the store named other. It has to end before the
        // merge, so that Saved().Save() and the next Start() work on the shared store.
        std::optional<PrefStoreExt::Scope> scope(other);
        PlayerSaveEntity cloud("SaveRoot", "playerSave", engine::Ref<IGameConfig>(&config), {});
        EXPECT_TRUE(cloud.IsCopy());
        cloud.Load();
        EXPECT_EQ(cloud.GunSaveEntitiesManager.Items.Count(), 0); // none is stored
        // The copy starts without guns, and fill() dereferences what GetGunSave returns, so a
        // stored key has to make the Uzi known first; the value 0 is enough.
        other.SetInt("SaveRoot>playerSave>Gun@Uzi|Param:buyed", 0);
        fill(cloud, 800, {"b", "c"}, GunType::Uzi, 6, {"A", "A", "C"});
        scope.reset();

        CloudInfoSaveEntity local("a"), remote("b");
        local.SaveTimeStamp = 1, remote.SaveTimeStamp = c.cloudTime;
        const CloudInfoData info{c.type, &local, &remote};
        Saved().MergeCloudData(&cloud, &info);
        Saved().Save();
        Start(); // all of it was written
        EXPECT_EQ(Saved().Score.Value(), c.score);
        EXPECT_EQ(Saved().BuyedAirplanes.Collection(), c.planes);
        EXPECT_EQ(Saved().WearedClothes.Collection(), c.worn);
        EXPECT_TRUE(Saved().GetGunSave(GunType::Pistol)->Buyed.Value());
        EXPECT_EQ(Saved().GetGunSave(GunType::Pistol)->Ammo.Value(), c.pistol);
        EXPECT_EQ(Saved().GetGunSave(GunType::Uzi)->Ammo.Value(), c.uzi);
        std::string boosters;
        for (const auto& item : Saved().BoostersSaveEntityManager.Entity().BoostersSaveData().Boosters())
            boosters += item->BoosterID();
        EXPECT_EQ(boosters, c.boosters);
    }
}

TEST_F(Player, DailyRewardsKeepTheirTimeInEveryZone) {
    const engine::DateTime claimed =
        engine::DateTime::Of(2026, 5, 1, 23, 30, 15, 0, engine::DateTime::Clock::Universal);
    engine::DateTime::Freeze(claimed);
    DailyRewardsSaveEntity rewards("SaveRoot", {});
    rewards.Load();
    rewards.IncrementLastReward();
    rewards.Save();
    EXPECT_EQ(rewards.GetString(DailyRewardsSaveEntity::LastRewardTimeKey), "05/01/2026 23:30:15");
    // With the clock two days on, a time that falls back to the present, as it does for the
    // unreadable text below, can be told from the stored one.
    engine::DateTime::Freeze(claimed.AddDays(2));
    // Tokyo is nine hours ahead of UTC: read as local time, 23:30:15 would come out nine hours
    // early. tzset() makes the changed variable take effect.
    setenv("TZ", "Asia/Tokyo", 1), tzset();
    DailyRewardsSaveEntity again("SaveRoot", {});
    again.Load();
    EXPECT_EQ(again.LastRewardTime, claimed);
    EXPECT_EQ(again.LastReward, 1);
    unsetenv("TZ"), tzset();
    again.SaveParam(DailyRewardsSaveEntity::LastRewardTimeKey, "never");
    again.Load();
    EXPECT_EQ(again.LastRewardTime, claimed.AddDays(2));
    engine::DateTime::Freeze({});
}

TEST_F(Player, AThousandSavesTouchNoFile) {
    const fs::path folder = fs::temp_directory_path() / ("saves-" + std::to_string(getpid()));
    fs::create_directories(folder);
    {
        Preferences prefs;
        prefs.Open(folder / "prefs");
        prefs.Flush();
        const PrefStoreExt::Scope scope(prefs);
        PlayerSaveEntity player("SaveRoot", "playerSave", {}, {});
        player.Load();
        // Sums the read and write calls of this thread, as Linux counts them; work on other
        // threads is not seen.
        const auto calls = [] {
            std::ifstream io("/proc/thread-self/io");
            std::string name;
            long value = 0, sum = 0;
            while (io >> name >> value)
                if (name == "syscr:" || name == "syscw:") sum += value;
            return sum;
        };
        // Reading the counters makes calls too. The second reading measures that cost as own, so a
        // difference of exactly own after the loop means the thousand saves added none.
        const long first = calls(), own = calls() - first, before = calls();
        for (int i = 1; i <= 1000; ++i) player.Score.SetValue(i), player.Score.Save();
        EXPECT_EQ(calls() - before, own);
    }
    fs::remove_all(folder);
}

/// A purchase is there whole or not at all, whenever the game is killed.
TEST_F(Player, KilledWhileSaving) {
    const fs::path folder = fs::temp_directory_path() / ("saves-" + std::to_string(getpid()));
    fs::create_directories(folder);
    int most = 0;
    for (int round = 0; round < 12; ++round) {
        int begun[2];
        ASSERT_EQ(pipe(begun), 0);
        const pid_t child = fork();
        if (child == 0) {
            Preferences& prefs = *new Preferences;
            prefs.Open(folder / "prefs");
            const PrefStoreExt::Scope scope(prefs);
            PlayerSaveEntity player("SaveRoot", "playerSave", {}, {});
            player.Load();
            // The loop starts at the stored count, so a child that finds 5 tracks goes on with ID
            // 5. It ends by _exit or the kill, so the child does not run into the parent's code
            // below.
            for (int i = player.BuyedMusic.Count();; ++i) {
                // Payment and track are saved as two properties, with one Flush() after both. A
                // kill in between must not leave just one of them in the file.
                player.BankDeposit.SetValue(player.BankDeposit.Value() - 10), player.BankDeposit.Save();
                player.BuyedMusic.Add(std::to_string(i)), player.BuyedMusic.Save();
                prefs.Flush();
                if (write(begun[1], "", 1) != 1) _exit(1);
            }
        }
        char first;
        EXPECT_EQ(read(begun[0], &first, 1), 1);
        // The kill comes 0 to 18.7 ms after the first finished purchase, 1.7 ms later each round,
        // so it hits different points of the loop.
        usleep(1'700 * unsigned(round));
        kill(child, SIGKILL);
        close(begun[0]), close(begun[1]);
        // The child must be gone before the same file is opened here; kill() alone does not wait
        // for that.
        waitpid(child, nullptr, 0);
        Preferences prefs;
        prefs.Open(folder / "prefs");
        const PrefStoreExt::Scope scope(prefs);
        PlayerSaveEntity player("SaveRoot", "playerSave", {}, {});
        player.Load();
        EXPECT_EQ(player.BankDeposit.Value(), -10 * player.BuyedMusic.Count());
        EXPECT_GE(player.BuyedMusic.Count(), most);
        most = player.BuyedMusic.Count();
    }
    // Twelve rounds with at least one flushed purchase each, none of them lost, give at least 12.
    EXPECT_GE(most, 12);
    fs::remove_all(folder);
}
