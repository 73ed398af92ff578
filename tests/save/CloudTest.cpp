/*
 * Plays the game's save system on several pretend devices that share one cloud, and checks which
 * progress wins when they disagree. Each device runs in a forked process with its own preference
 * file, while the cloud's data lies in a folder common to the devices of a test. A test usually
 * earns something, calls Start to read the cloud, and calls Answer if the player was asked.
 * Messages from the save system are gathered into a short text such as "loaded done", which the
 * tests compare. A second run under the same device name acts as a restart, since only what was
 * flushed to disk carries over.
 */
#include "engine/platform/Cloud.h"
#include "activities/aerial/saves/AerialCourseSaves.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "engine/platform/Platform.h"
#include "engine/platform/local/StandIn.h"
#include "engine/storage/PreferenceFile.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/contexts/CloudSaveResolverViewContext.h"
#include "foundation/records/GunType.h"
#include "foundation/save/cloud/CloudSaveSlots.h"
#include "foundation/save/cloud/ICloudDataSynchronizer.h"
#include <sys/wait.h>
#include <unistd.h>

using namespace App;
using engine::List, engine::Payload, engine::Preferences;
namespace fs = std::filesystem;

namespace {

/// The game on one device, in a process of its own.
struct Device final : engine::Object {
    // The subscriptions turn messages into words in the order they arrive, so a test can check
    // both what happened and in which order. A question also leaves its payload behind, which
    // Answer needs.
    Device() {
        ServiceLocator::GetInput();
        ServiceLocator::SubscribeMessage(MessageID::Cloud::ShowCloudResolveView, this,
                                         [this](const Payload&, const Payload& data) {
                                             question = data;
                                             said += "which? ";
                                         });
        ServiceLocator::SubscribeMessage(
            MessageID::Cloud::DataLoaded, this,
            [this](const Payload&, const Payload& data) { said += data.ValueOr(false) ? "loaded " : "same "; });
        ServiceLocator::SubscribeMessage(MessageID::Cloud::ResolveDataCompleted, this,
                                         [this](const Payload&, const Payload&) { said += "done"; });
        ServiceLocator::SubscribeMessage(MessageID::Achievements::AddProgress, this,
                                         [this](const Payload&, const Payload&, const Payload&) { said += "earned "; });
        // Cloud saving is switched on and saved for each new Device, whatever the default is. A
        // test about the default has to switch it off again first.
        saves.settingsSave.CloudSaveEnabled.SetValue(true);
        saves.settingsSave.Save();
    }
    /// As the start screen does.
    std::string Start() {
        // Cleared first, so the result holds only the words caused by this call. The tick comes
        // before the return so that messages sent during it are counted as well.
        said.clear();
        saves.TryLoad([](CloudLoadTypeState state) { EXPECT_EQ(state, CloudLoadTypeState::Success); });
        saves.ResolveCloudData();
        engine::Services::Tick(1);
        return said;
    }
    // Needs a question that was asked earlier on this same Device, because the resolver is taken
    // from its payload. The payload is kept after an answer, so one question can be answered
    // twice, first with PreferCloud and then with PreferLocal, for example.
    std::string Answer(CloudResolveType result) {
        said.clear();
        question.As<CloudSaveResolverViewContext>()->SelectedResult(result);
        engine::Services::Tick(1);
        return said;
    }
    PlayerSaveEntity& Player() { return saves.playerSave; }

    // Built before the constructor's body runs, so the preference file must be open before a
    // Device is created. On keeps to that order.
    SaveEntities saves{nullptr};
    Payload question;
    std::string said;
};

/// Devices that share a cloud.
struct CloudSaves : testing::Test {
    ~CloudSaves() override { fs::remove_all(folder); }
    // Runs the play in a child process, so that a later call with the same name starts without
    // anything left in memory. Variables that the play changes through captured references change
    // in the child alone; results reach the parent only as the exit status or through files in the
    // folder.
    void On(const char* device, const std::function<void(Device&)>& play) {
        fs::create_directories(folder);
        const pid_t child = fork();
        if (child == 0) {
            // The data folder has to be set before it is opened. It is the same for the devices,
            // which makes the cloud common to them, while the preference file below it is named
            // after the device.
            setenv("XDG_DATA_HOME", folder.c_str(), 1);
            engine::Platform::OpenDataFolder();
            Preferences::Shared().Open(folder / device);
            // The Device is never deleted, so its subscriptions and entities are still alive
            // during the last tick, which lets pending work finish before the stores are flushed.
            play(*new Device);
            engine::Services::Tick(1);
            const bool isKept = Preferences::Shared().Flush() && engine::StandIn::Store().Flush();
            // _exit skips destructors; a normal exit could run the clean-up of the copied test in
            // the child and remove the folder that later devices need. The child starts as a copy
            // of the parent, so failures recorded before the fork count here as well.
            _exit(HasFailure() || !isKept);
        }
        // The raw wait status is 0 only for a normal exit with code 0, so a child that crashes
        // fails the test just like one with a failed expectation.
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_EQ(status, 0) << device;
    }
    // Named after the parent's process, so test programs running side by side do not share a
    // cloud. The children inherit the finished path and do not work it out again with their own
    // process number.
    const fs::path folder = fs::temp_directory_path() / ("cloud-" + std::to_string(getpid()));
};

/// An entity with a list of others below it, of which the cloud's take the place of its own.
struct Rack final : CloudSaveEntity<Rack> {
    using Gun = std::shared_ptr<GunSaveEntity>;
    // The guns keep the order of the given types, which the test relies on when it compares lists
    // and reads guns by index.
    explicit Rack(const List<GunType>& types) : CloudSaveEntity("Root", "Rack") {
        for (const GunType type : types) guns.Add(Make(type));
    }
    static Gun Make(GunType type) {
        return std::make_shared<GunSaveEntity>("Root>Rack", engine::EnumText(type), type, nullptr);
    }
    List<GunType> Types() const {
        List<GunType> types;
        for (const Gun& gun : guns) types.Add(gun->GunType);
        return types;
    }
    void OnCloudResolveType_PreferCloud(Rack& cloud) override {
        // Guns are paired by type and not by position: with Pistol and Bat here and Bat and
        // Shotgun in the cloud, Bat matches although it is second in one list and first in the
        // other. Shotgun has no partner, so Make supplies a new entity for it.
        const auto isSame = [](const GunSaveEntity& a, const GunSaveEntity& b) { return a.GunType == b.GunType; };
        MergeCloudData<GunSaveEntity>(
            guns, cloud.guns, isSame, [](const GunSaveEntity& gun, int) { return Make(gun.GunType); }, false, true);
        MergeHelper::PreferCloudData(notes, &cloud.notes);
        places = MergeHelper::MergeArrayValue(places, cloud.places, CloudInfoData);
    }
    // Empty, because the test merges in memory and has nothing to load, store or delete.
    void LoadData() override {}
    void SaveData() override {}
    void DeleteData() override {}
    void Dump() override {}
    List<Gun> guns;
    List<std::string> notes;
    List<int> places;
};

// The money is set and not added, so earning 5 after 999 leaves 5, whereas the clothes join those
// already there.
void Earn(Device& device, int money, const char* clothes) {
    device.Player().Score.SetValue(money);
    device.Player().BuyedClothes.Add(clothes);
    device.Player().Save();
}

/// As the city does when it starts.
FarmingMinigameSaveEntity& OpenFarm(Device& device) {
    FarmingMinigameSaveEntity& farm = *device.saves.farmingMinigameSaveEntity;
    // The children must be set up before the loop, and the animals of each plot are loaded by a
    // call of their own, so a plot read without this function may lack them.
    farm.LoadFieldsSettings({}, device.saves);
    for (const auto& plot : farm.Children()) plot->LoadAnimals();
    return farm;
}

void SetPlot(FarmingFieldSaveEntity& plot, FieldState state, const List<std::string>& breeds = {}, float stock = 0) {
    plot.fieldState = int(state);
    plot.products.First()->Quantity = stock;
    for (const std::string& breed : breeds) {
        // The count is read before the animal is added, which gives each one its own key. A plot
        // with SettingsID 1 gets 1_0 and then 1_1, with the products 1_0_0 and 1_1_0.
        const std::string key = plot.SettingsID + "_" + std::to_string(plot.animals.Count());
        const auto product = std::make_shared<AnimalProductSaveEntity>(key, key + "_0");
        // The goods are named after the breed, so that FarmSummary can tell whether a product came
        // back with the right animal.
        product->Initialize("goods of " + breed, 0, 0, 0);
        plot.animals.Add(std::make_shared<AnimalSaveEntity>(plot.SettingsID, key))
            ->Initialize(breed, 0, FarmTime::InMinutes(0), FarmTime::InMinutes(60), 0, "29990101000000", {product});
    }
    // Comes last, when the plot already has its state, stock and animals.
    plot.OnFoodRefill(60);
}

/// Plots 1 to 4: each one's state, stock and animals.
std::string FarmSummary(Device& device) {
    // An enclosure with a stock of 12, a cow and a pig reads "[99 12 Animal.Cow Animal.Pig]", and
    // an untouched plot "[0 0]". Opening the farm is part of the summary, so a merge that waits
    // for the farm is carried out here too.
    const FarmingMinigameSaveEntity& farm = OpenFarm(device);
    std::string text;
    for (const char* id : {"1", "2", "3", "4"}) {
        const auto plot = farm.FindChild(id);
        text += "[" + std::to_string(plot->fieldState) + " " + std::to_string(int(plot->products.First()->Quantity));
        for (const auto& animal : plot->animals) {
            text += " " + animal->AnimalSettingsID;
            EXPECT_FALSE(animal->DiesIn.empty());
            EXPECT_EQ(animal->animalProducts.First()->GoodsID, "goods of " + animal->AnimalSettingsID);
        }
        text += "]";
    }
    return text;
}

}

TEST_F(CloudSaves, AreOnByDefaultOnlyWhenAVersionIsNew) {
    // The inner function copies its two flags, because it runs after the outer one has returned.
    const auto start = [](bool isOnline, bool isEnabled) {
        return [=](Device& device) {
            SettingsSaveEntity& settings = device.saves.settingsSave;
            // The Device has just switched this on, so it is put off here; if it is on afterwards,
            // TryLoad did it.
            settings.CloudSaveEnabled.SetValue(false);
            settings.memoryRam = 4000;
            if (isOnline) device.saves.TryLoad([](CloudLoadTypeState) {});
            EXPECT_EQ(settings.CloudSaveEnabled.Value(), isEnabled);
        };
    };
    On("phone", start(true, true));
    // The tablet's first run is offline and leaves the setting off. It still uses up the new
    // version: the second run is online, yet the setting stays off, unlike on the phone, whose
    // first run was online.
    On("tablet", start(false, false));
    On("tablet", start(true, false));
}

TEST_F(CloudSaves, ThePlayerResolvesConflicts) {
    // The phone brings 100 and a hat, the tablet 50 and a coat. A merge keeps the higher amount,
    // not the sum of 150, and joins the clothes, while the other two choices take one side whole.
    const struct {
        CloudResolveType choice;
        int money;
        List<std::string> clothes;
    } cases[] = {{CloudResolveType::Merge, 100, {"coat", "hat"}},
                 {CloudResolveType::PreferCloud, 100, {"hat"}},
                 {CloudResolveType::PreferLocal, 50, {"coat"}}};
    for (const auto& c : cases) {
        On("phone", [&](Device& phone) {
            Earn(phone, 100, "hat");
            // Bought on the phone alone, so the pistol shows later whether guns came over from the
            // cloud.
            phone.Player().GetGunSave(GunType::Pistol)->Buyed.SetValue(true);
            phone.Player().Save();
            EXPECT_EQ(phone.Start(), "loaded done"); // the cloud was empty
            EXPECT_FALSE(phone.saves.playerSave.IsSaveDirty);
        });
        On("tablet", [&](Device& tablet) {
            Earn(tablet, 50, "coat");
            // Neither "loaded" nor "done" may follow while the question is open. The cloud's copy
            // with its 100 can be read from the slots in the meantime.
            EXPECT_EQ(tablet.Start(), "which? ");
            EXPECT_TRUE(tablet.saves.CloudDataSynchronizer()->IsWaitingForConfirmResolver());
            const auto& slots = tablet.saves.CloudDataSynchronizer()->CloudSaveSlots();
            EXPECT_EQ(slots.PlayerSlot.Player->Score.Value(), 100);
            // Those never owned stay at home.
            EXPECT_EQ(slots.PlayerSlot.Player->GunSaveEntitiesManager.Items.Count(), 1);
            EXPECT_EQ(tablet.Answer(c.choice), "loaded done");
            EXPECT_EQ(tablet.Player().Score.Value(), c.money);
        });
        // What was chosen is there after a restart, and the same on the other device.
        const auto check = [&](Device& device) {
            EXPECT_EQ(device.Player().Score.Value(), c.money);
            EXPECT_EQ(device.Player().BuyedClothes.Collection(), c.clothes);
        };
        // A new process, checked before Start, so the values can only come from the tablet's own
        // file. "same done" then shows that the answer had also reached the cloud, as there is
        // nothing left to ask.
        On("tablet", [&](Device& tablet) {
            check(tablet);
            EXPECT_EQ(tablet.Player().GetGunSave(GunType::Pistol)->Buyed.Value(),
                      c.choice != CloudResolveType::PreferLocal);
            EXPECT_EQ(tablet.Start(), "same done");
        });
        On("phone", [&](Device& phone) {
            // The phone is asked even in the PreferCloud case, where both sides hold 100 and a
            // hat, so equal values here do not prevent the question.
            EXPECT_EQ(phone.Start(), "which? ");
            phone.Answer(CloudResolveType::PreferCloud);
            check(phone);
        });
        // The next case needs an empty cloud and new devices, or the phone's first Start would not
        // be "loaded done".
        fs::remove_all(folder);
    }
}

TEST_F(CloudSaves, DamagedProgressDoesNotReplaceTheCloudsUnasked) {
    On("phone", [](Device& phone) {
        Earn(phone, 100, "hat");
        phone.Start();
    });
    On("phone", [](Device& phone) {
        EXPECT_EQ(phone.Start(), "same done");
        // Set after Start, so the mark takes effect in the next process. The "same done" just
        // before shows that without it the phone would not be asked, since nothing else changes
        // between the two runs.
        Preferences::Shared().SetInt(engine::PreferenceFile::RecoveredKey, 1);
    });
    On("phone", [](Device& phone) { EXPECT_EQ(phone.Start(), "which? "); });
}

TEST_F(CloudSaves, AMergeRemembersWhichSideWasNewer) {
    On("phone", [](Device& phone) {
        Earn(phone, 100, "hat");
        // The phone's older side says false and the tablet's newer side says true. A merge that
        // took the phone for the newer one would reset the flag and hand out the start rewards
        // again.
        phone.Player()
            .LootSystemSaveEntityManager.Entity()
            .LootSystemSaveData()
            .LootRewardSystemSaveData()
            .SetHasReceivedStartLootRewards(false);
        phone.Start();
    });
    On("tablet", [](Device& tablet) {
        Earn(tablet, 50, "coat");
        LootRewardSystemSaveData& loot =
            tablet.Player().LootSystemSaveEntityManager.Entity().LootSystemSaveData().LootRewardSystemSaveData();
        loot.SetHasReceivedStartLootRewards(true);
        tablet.Start();
        // As an entity that is loaded when its mini-game opens: by then the answer has been uploaded with a stamp of
        // now.
        CloudSaveSlots& slots = tablet.saves.CloudDataSynchronizer()->CloudSaveSlots();
        // The record of the merge is saved while the device still has its earlier stamp, and only
        // then is that stamp renewed. The other way round, the record would be made with a stamp
        // of now.
        tablet.saves.MergeCloudInfoSaveEntity.InitAndSave(CloudResolveType::Merge, slots);
        tablet.saves.CloudInfoSaveEntity.InitAndSave();
        EXPECT_TRUE(slots.PlayerSlot.MergeCloudData(tablet.saves, slots, true));
        // The money still comes from the phone, being the higher of 50 and 100, while the flag
        // stays with the newer side.
        EXPECT_EQ(tablet.Player().Score.Value(), 100);
        EXPECT_TRUE(loot.HasReceivedStartLootRewards()) << "they come once";
    });
}

TEST_F(CloudSaves, AFarmTravelsWithItsCropsAnimalsAndStock) {
    // In a merge the cloud's plots 1 to 3 win whole, so the tablet's sheep, its pig and its stock
    // of 7 are gone; plot 4, which the phone never touched, stays bought. PreferCloud resets plot
    // 4 as well, and PreferLocal leaves only the tablet's plots.
    const struct {
        CloudResolveType choice;
        const char* farm;
    } cases[] = {{CloudResolveType::Merge, "[99 12 Animal.Cow Animal.Pig][3 0][1 0][2 0]"},
                 {CloudResolveType::PreferCloud, "[99 12 Animal.Cow Animal.Pig][3 0][1 0][0 0]"},
                 {CloudResolveType::PreferLocal, "[99 5 Animal.Cow Animal.Sheep][0 0][99 7 Animal.Pig][2 0]"}};
    for (const auto& c : cases) {
        On("phone", [](Device& phone) {
            const auto& farm = OpenFarm(phone);
            SetPlot(*farm.FindChild("1"), FieldState::Enclosure, {"Animal.Cow", "Animal.Pig"}, 12);
            SetPlot(*farm.FindChild("2"), FieldState::Ploughed);
            SetPlot(*farm.FindChild("3"), FieldState::Cutted);
            phone.Start();
        });
        // This run never calls Start, so the farm is only kept on the device, and the conflict
        // comes up in the next run.
        On("tablet", [](Device& tablet) {
            const auto& farm = OpenFarm(tablet);
            SetPlot(*farm.FindChild("1"), FieldState::Enclosure, {"Animal.Cow", "Animal.Sheep"}, 5);
            SetPlot(*farm.FindChild("3"), FieldState::Enclosure, {"Animal.Pig"}, 7);
            SetPlot(*farm.FindChild("4"), FieldState::Bought);
        });
        On("tablet", [&](Device& tablet) {
            EXPECT_EQ(tablet.Start(), "which? ");
            tablet.Answer(c.choice); // the merge waits until the farm is opened
            EXPECT_EQ(FarmSummary(tablet), c.farm);
        });
        // The laptop has no farm of its own, so after PreferCloud its summary shows what the
        // tablet left in the cloud.
        On("laptop", [&](Device& laptop) {
            laptop.Start();
            laptop.Answer(CloudResolveType::PreferCloud);
            EXPECT_EQ(FarmSummary(laptop), c.farm) << "in the cloud";
        });
        fs::remove_all(folder);
    }
}

TEST_F(CloudSaves, AnActivityIsErasedWithoutVisitingIt) {
    // Loads the track before returning a pointer to its time, which belongs to the entity and can
    // be both read and written. Writing through it stores nothing until the entity is saved.
    const auto bestTime = [](Device& device) {
        AirTracksMinigameSaveEntity& races = *device.saves.airTracksMinigameSaveEntity;
        races.LoadChildren({"1"}, device.saves, SlotType::AirTrack);
        return &races.Children().First()->bestTime;
    };
    On("phone", [&](Device& phone) {
        const auto& farm = OpenFarm(phone);
        SetPlot(*farm.FindChild("1"), FieldState::Enclosure, {"Animal.Cow"}, 12);
        SetPlot(*farm.FindChild("2"), FieldState::Ploughed);
        *bestTime(phone) = 30;
        phone.saves.airTracksMinigameSaveEntity->Save();
        phone.Start();
    });
    // Neither OpenFarm nor bestTime is called in this run, so Delete has to remove stored plots
    // and tracks that were not opened. Start comes first because nothing is uploaded before the
    // cloud has been read.
    On("phone", [](Device& phone) {
        phone.Start();
        phone.saves.farmingMinigameSaveEntity->Delete();
        phone.saves.airTracksMinigameSaveEntity->Delete();
        phone.saves.SetIsDirty(true);
        phone.saves.SaveCloudData(true, false, true, SlotType::Default);
    });
    // Used on the restarted phone and on a tablet that takes the cloud's side, so the progress
    // must be gone from both the device and the cloud.
    const auto expectNothing = [&](Device& device) {
        EXPECT_EQ(FarmSummary(device), "[0 0][0 0][0 0][0 0]");
        EXPECT_EQ(*bestTime(device), 0);
    };
    On("phone", expectNothing);
    On("tablet", [&](Device& tablet) {
        tablet.Start();
        tablet.Answer(CloudResolveType::PreferCloud);
        expectNothing(tablet);
    });
}

TEST_F(CloudSaves, UploadsOnlyWhatChanged) {
    On("phone", [](Device& phone) {
        phone.saves.InitializeCloudSaves();
        phone.saves.SetIsDirty(true);
        phone.saves.SaveCloudData(false, true, true, SlotType::Default);
        EXPECT_TRUE(phone.saves.IsDirty()); // not before the cloud was read
        phone.Start();
        const std::string settings = engine::Cloud::Text("Settings"), player = engine::Cloud::Text("Player");
        // A marker put in place of the real settings. If the upload wrote this slot although only
        // the player changed, the marker would be gone.
        engine::Cloud::SetText("Settings", "mine");
        Earn(phone, 7, "hat");
        phone.saves.SaveCloudData(false, true, true, SlotType::Default);
        EXPECT_FALSE(phone.saves.IsDirty());
        EXPECT_NE(engine::Cloud::Text("Player"), player);
        EXPECT_EQ(engine::Cloud::Text("Settings"), "mine");
    });
    // The marker is no readable settings text, so that slot counts as empty, while the player's
    // slot still yields the 7.
    On("phone", [](Device& phone) { // one damaged text costs no other
        EXPECT_EQ(phone.Start(), "same done");
        const auto& slots = phone.saves.CloudDataSynchronizer()->CloudSaveSlots();
        EXPECT_TRUE(slots.PlayerSlot.HasData() && !slots.SettingsSlot.HasData() &&
                    slots.PlayerSlot.Player->Score.Value() == 7);
    });
}

TEST_F(CloudSaves, NothingReplacesTheCloudUnasked) {
    const auto inCloud = [] { return engine::Cloud::Text("Player"); };
    // The three rounds leave the cloud whole, damage its information, and damage the player's
    // progress. The damage is the first 20 characters of the player's text, written into the named
    // slot.
    for (const char* damaged : {"", "CloudInfo", "Player"}) {
        On("phone", [&](Device& phone) {
            Earn(phone, 999, "hat");
            phone.Start();
            if (*damaged) engine::Cloud::SetText(damaged, inCloud().substr(0, 20));
            engine::Cloud::Synchronize();
        });
        On("tablet", [&](Device& tablet) {
            const std::string before = inCloud();
            EXPECT_EQ(tablet.Start(), "which? ") << damaged;
            // The question is dropped without an answer. The save that follows must still leave
            // the cloud's text as it was, since nobody has chosen yet.
            tablet.saves.CancelWaitingForConfirmResolver(); // the player goes into the city instead
            Earn(tablet, 5, "coat");
            tablet.saves.SaveCloudData(false, true, true, SlotType::Default);
            EXPECT_EQ(inCloud(), before) << damaged;
            tablet.Answer(CloudResolveType::PreferCloud);
            // With the player's slot damaged there is no progress to take over, so the tablet
            // keeps its 5 and the cloud its text. In the other rounds the 999 arrives.
            EXPECT_EQ(tablet.Player().Score.Value(), std::string_view(damaged) == "Player" ? 5 : 999) << damaged;
            if (std::string_view(damaged) == "Player") EXPECT_EQ(inCloud(), before);
            // An explicit choice of the device's side is what finally allows the cloud to be
            // replaced, damaged or not.
            EXPECT_EQ(tablet.Answer(CloudResolveType::PreferLocal), "loaded done");
            EXPECT_NE(inCloud(), before);
        });
        fs::remove_all(folder);
    }
}

TEST_F(CloudSaves, DamagedMinorSlotCountsAsAbsentAndTheCopyNeverReadsTheDevice) {
    On("phone", [](Device& phone) {
        Earn(phone, 999, "hat");
        phone.Start();
        engine::Cloud::SetText("AdsInGame", "{broken");
        engine::Cloud::Synchronize();
    });
    On("tablet", [](Device& tablet) {
        // Owned on the tablet and not on the phone. If the cloud's copy read missing values from
        // the device's store, the shotgun would turn up in it as bought.
        const auto shotgun = tablet.Player().GetGunSave(GunType::Shotgun);
        shotgun->Buyed.SetValue(true);
        shotgun->Save();
        EXPECT_EQ(tablet.Start(), "which? ");
        const auto& slots = tablet.saves.CloudDataSynchronizer()->CloudSaveSlots();
        const auto inCopy = slots.PlayerSlot.Player->GetGunSave(GunType::Shotgun);
        EXPECT_FALSE(inCopy && inCopy->Buyed.Value());

        EXPECT_EQ(tablet.Answer(CloudResolveType::PreferCloud), "loaded done");
        const std::string before = engine::Cloud::Text("Player");
        // Later progress is uploaded as usual, so the broken slot does not hold back the player's.
        Earn(tablet, 5, "coat");
        tablet.saves.SaveCloudData(false, true, true, SlotType::Default);
        EXPECT_NE(engine::Cloud::Text("Player"), before);
    });
}

TEST(CloudMerge, TakesOverTheCloudsLists) {
    Rack own({GunType::Pistol, GunType::Bat}), cloud({GunType::Bat, GunType::Shotgun});
    cloud.guns[0]->Ammo.SetValue(7);
    cloud.guns[0]->Buyed.SetValue(true);
    own.notes = {"old"}, cloud.notes = {"new", "newer"}, cloud.places = {1, 2};
    const CloudInfoData keeps{.m_ResolveType = CloudResolveType::PreferLocal},
        takes{.m_ResolveType = CloudResolveType::PreferCloud};
    // The same entity is merged twice. The first merge must change nothing, so the second still
    // starts from Pistol and Bat.
    own.MergeCloudData(&cloud, &keeps);
    EXPECT_EQ(own.Types(), (List{GunType::Pistol, GunType::Bat}));
    own.MergeCloudData(&cloud, &takes);
    EXPECT_EQ(own.Types(), (List{GunType::Bat, GunType::Shotgun}));
    // Bat now comes first, as in the cloud, and has the cloud's ammunition, so the values came
    // over along with the order.
    EXPECT_EQ(own.guns[0]->Ammo.Value(), 7);
    EXPECT_EQ(own.notes, cloud.notes);
    EXPECT_EQ(own.places, cloud.places);
}
