/*
 * Uses a small entity with one plain field and one property to check when values are written, how
 * lists and vectors are stored as text, and how damaged or oversized input is read. The property
 * tracks loading and changes itself, whereas the plain field is passed on by SaveData(). The
 * fixture clears the keys under SaveRoot first, and the tests then compare memory with the shared
 * store.
 */
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "foundation/save/SaveCollections.h"
#include "foundation/save/SaveProperties.h"
#include "foundation/save/SaveRecords.h"

using namespace App;
using engine::List, engine::Preferences;

namespace {

struct Entity final : AbstractSaveEntity {
    explicit Entity(std::string_view name = "thing") : AbstractSaveEntity("SaveRoot", name) {}
    void LoadData() override {
        // The fallback 7 differs from the initial 0, so a test can tell whether LoadData() has
        // run.
        plain = GetInt("plain", 7);
        money.Load();
    }
    void SaveData() override {
        SaveParam("plain", plain);
        money.Save();
    }
    void DeleteData() override {
        DeleteParam("plain");
        money.Delete();
    }
    void Dump() override {}
    int plain = 0;
    IntSaveProperty money{*this, "money"};
};

struct Properties : testing::Test {
    Properties() { store.DeletePrefix("SaveRoot"); }
    Preferences& store = Preferences::Shared();
    Entity entity;
};

}

TEST_F(Properties, AreWrittenOnlyWhenLoadedChangedAndSaved) {
    const char* key = "SaveRoot>thing|Param:money";
    Entity early;
    early.money.SetValue(5);
    early.money.Save();
    EXPECT_FALSE(store.Has(key)); // never loaded
    std::string heard;
    // The owner's action runs before the listeners, as the text below shows; loading, or saving
    // without a change, calls neither.
    entity.money.PropertySavedAction = [&] { heard += "owner "; };
    entity.money.PropertySavedEvent.Add([&](SavePropertyBase&) { heard += "listener "; });
    entity.money.Load();
    entity.money.Save();
    EXPECT_TRUE(heard.empty() && !store.Has(key)); // nothing new
    entity.money.SetValue(5);
    EXPECT_FALSE(store.Has(key));
    entity.money.Save();
    EXPECT_EQ(store.GetInt(key), 5);
    EXPECT_EQ(heard, "owner listener ");
    // What a listener changes is not taken for saved.
    entity.money.PropertySavedEvent.Add([&](SavePropertyBase&) { entity.money.SetValue(100); });
    // 6 is written first, then the listener sets 100. The change mark must be cleared before
    // listeners run, or the second Save() would find nothing to write.
    entity.money.SetValue(6);
    entity.money.Save();
    entity.money.Save();
    EXPECT_EQ(store.GetInt(key), 100);
}

TEST_F(Properties, NothingComesBackAfterDeleting) {
    entity.Load();
    entity.plain = 1;
    entity.money.SetValue(500);
    entity.Save();
    entity.Delete();
    // DeleteData() leaves the field alone and 7 comes from LoadData(), so Delete() also loads
    // again.
    EXPECT_TRUE(entity.plain == 7 && entity.money.Value() == 0);
    entity.Save();
    EXPECT_FALSE(store.Has("SaveRoot>thing|Param:money"));
}

TEST_F(Properties, EntitiesThatWereNotLoadedKeepWhatIsStored) {
    store.SetInt("SaveRoot>thing|Param:plain", 3);
    // Without a load, plain is still 0 and would overwrite the stored 3.
    entity.Save();
    EXPECT_EQ(store.GetInt("SaveRoot>thing|Param:plain"), 3);
}

TEST_F(Properties, OverflowSaturates) {
    constexpr int most = std::numeric_limits<int>::max();
    // Values down to -1,000,000 stay; anything lower is taken as an overflow and becomes the
    // largest int. Load() applies the same rule, which is why the raw value is also put into the
    // store directly.
    const struct {
        int set, value;
    } cases[] = {{-5, -5}, {-1'000'000, -1'000'000}, {-1'000'001, most}, {std::numeric_limits<int>::min(), most}};
    for (const auto& c : cases) {
        entity.money.SetValue(c.set);
        EXPECT_EQ(entity.money.Value(), c.value);
        store.SetInt("SaveRoot>thing|Param:money", c.set);
        entity.money.Load();
        EXPECT_EQ(entity.money.Value(), c.value);
    }
}

TEST_F(Properties, ArraysKeepTheirForm) {
    // Texts are joined after the bar with no separator, so their lengths must come from the part
    // before it, and a text may itself contain a bar.
    entity.SaveParam("texts", List<std::string>{"aaa", "bbb", "ccc"});
    entity.SaveParam("numbers", List<int>{5, -2});
    EXPECT_EQ(entity.GetString("texts"), "AwMDAw==|aaabbbccc");
    EXPECT_EQ(entity.GetString("numbers"), "AQUAAAD+////");
    EXPECT_EQ(entity.GetIntArray("numbers"), (List<int>{5, -2}));
    // Lengths count UTF-16 units.
    const List<std::string> texts{"", "a|b", "Žluťoučký", "😀x", std::string(255, 'z')};
    entity.SaveParam("texts", texts);
    EXPECT_EQ(entity.GetStringArray("texts"), texts);
    // 255 is the longest text that fits; a list with one of 256 is refused and the former array
    // stays.
    entity.SaveParam("texts", List<std::string>{std::string(256, 'z')});
    EXPECT_EQ(entity.GetStringArray("texts"), texts);
    entity.SaveParam("texts", List<std::string>{});
    // A stored empty list stays empty, while the default size 3 applies to a missing key.
    EXPECT_TRUE(entity.GetStringArray("texts", "", 3).IsEmpty());
    EXPECT_EQ(entity.GetStringArray("absent", "", 3), List<std::string>(3));
    entity.SaveParam("texts", List<std::string>{"a", "a", "b"});
    EXPECT_EQ(entity.GetStringHashSet("texts").Count(), 2);
}

TEST_F(Properties, DamagedArraysAreEmpty) {
    for (const char* damaged : {"", "|", "Aw=|a", "AwMDAw==", "AwMDAw==|aaabbb", "AwMDAw==|aaabbbc\xC5",
                                "A?MDAw==|aaabbbccc", "AQUAAAD+////", "AQUAAAD+////|", "AgUAAAD+////", "AQUAAAD+"}) {
        entity.SaveParam("array", damaged);
        EXPECT_TRUE(entity.GetStringArray("array").IsEmpty()) << damaged;
        EXPECT_EQ(entity.GetString("array|Damaged"), damaged);
        // This one is a proper int array, the form of 5, -2 above, and counts as damaged just when
        // read as texts.
        if (std::string_view(damaged) != "AQUAAAD+////") EXPECT_TRUE(entity.GetIntArray("array").IsEmpty()) << damaged;
    }
}

TEST_F(Properties, NumbersAreStoredTheSameEverywhere) {
    // German numbers use a decimal comma, which is also the separator of the vector text: 1234.5
    // would fall into two parts.
    engine::SetDeviceCulture("de-DE");
    const engine::Vector3 place{1234.5f, -0.1f, 1e-7f},
        read = AbstractSaveEntity::StringToVector(AbstractSaveEntity::VectorToString(place));
    engine::SetDeviceCulture("en");
    EXPECT_TRUE(read.x == place.x && read.y == place.y && read.z == place.z);
    for (const char* text : {"", "1,2", "1,2,3,4", "1,x,3", "1,,3"})
        EXPECT_EQ(AbstractSaveEntity::StringToVector(text).x, 0) << text;
}

TEST_F(Properties, SetsAndRows) {
    HashSetStringSaveCollectionProperty set(entity, "set");
    StringSaveArrayProperty row(entity, "row", List<std::string>(4), {});
    set.Load(), row.Load();
    EXPECT_EQ(row.Array, List<std::string>(4));
    set.Clear();
    EXPECT_FALSE(set.IsChanged());
    set.AddRangeUnique({"a", "b"});
    row.SetItemAtIndex("x", 3);
    set.Save(), row.Save();
    set.Add("a");
    EXPECT_TRUE(set.IsChanged() && set.Count() == 2);
    HashSetStringSaveCollectionProperty again(entity, "set");
    StringSaveArrayProperty shorter(entity, "row", List<std::string>(3), {});
    again.Load(), shorter.Load();
    EXPECT_EQ(again.Collection(), set.Collection());
    EXPECT_EQ(shorter.Array, List<std::string>(3));

    CloudInfoData info{CloudResolveType::Merge};
    const List<std::string> cloud{"b", "c"}, longer{"1", "2", "3", "4", "5"};
    set.MergeCloudData(&cloud, &info), row.MergeCloudData(&longer, &info);
    EXPECT_TRUE(set.Contains("a") && row.Array[3] == "x");
    info.SetCloudResolveType(CloudResolveType::PreferCloud);
    // PreferCloud replaces the set, but the row keeps its length of 4, so the fifth item is
    // dropped.
    set.MergeCloudData(&cloud, &info), row.MergeCloudData(&longer, &info);
    EXPECT_EQ(set.Collection(), cloud);
    EXPECT_EQ(row.Array, (List<std::string>{"1", "2", "3", "4"}));
}
