/*
 * Tests small data helpers: a map with defaults, a shuffle bag, the comparison of two lists, walks
 * over enumerations and loops, callbacks and random ranges. The fixture gathers logged errors in
 * s_Errors, because the map and the bag answer some misuse with a log line and a neutral value
 * instead of an exception. Where order depends on chance, results are sorted or collected in a set
 * before they are compared.
 */
#include "engine/core/Describe.h"
#include "foundation/app/EnumExt.h"
#include "foundation/app/IListExt.h"
#include "foundation/util/data/DataMap.h"
#include "foundation/util/data/NotifyChangedItems.h"
#include "foundation/util/data/Ranges.h"
#include "foundation/util/data/ShuffleBag.h"
#include "foundation/util/extensions/ActionExtensions.h"
#include "foundation/util/extensions/ArrayExtensions.h"

using namespace App;
using engine::List;

namespace {

// Has a gap and a negative value, so that walking it can't be mistaken for counting up from 0.
enum class Slot { Hidden = -1, Armed = 0, Ammo = 5, Route = 6 };

// Access can be shut off through isOpen, to test what a locked map does.
struct Notes : DataMap<Slot> {
    bool isOpen = true;
    bool CanAccess() const override { return isOpen; }
};

std::string s_Errors;

class Data : public testing::Test {
protected:
    Data() {
        s_Errors.clear();
        engine::Log::SetSink([](engine::LogLevel level, const std::string& line) {
            if (level == engine::LogLevel::Error) s_Errors += line + "\n";
        });
    }
    ~Data() override { engine::Log::SetSink(nullptr); }
};

}

// These names appear in the error texts and in the walks over the enumeration below.
ENGINE_DESCRIBE_ENUM(Slot) { type.values = {{"Hidden", -1}, {"Armed", 0}, {"Ammo", 5}, {"Route", 6}}; }

TEST_F(Data, MapGoesBackToItsDefaults) {
    Notes notes;
    notes.RegisterState(Slot::Armed, true);
    // The third argument replaces the usual reset: the list ends up empty instead of going back to
    // {1}.
    notes.RegisterState(Slot::Route, List<int>{1}, [](DataContainer<List<int>>& route) { route.Value.Clear(); });
    notes.SetValue(Slot::Armed, false);
    notes.GetValueData<List<int>>(Slot::Route)->Value.Add(2);
    EXPECT_FALSE(notes.GetValue<bool>(Slot::Armed));
    notes.ResetToDefault();
    EXPECT_TRUE(notes.GetValue<bool>(Slot::Armed));
    EXPECT_TRUE(notes.GetValue<List<int>>(Slot::Route).IsEmpty());
    // Registering a key a second time is thrown, not logged.
    EXPECT_THROW(notes.RegisterState(Slot::Armed, true), engine::Error);
    EXPECT_EQ(s_Errors, "");

    // The fallback is returned but not stored. The key is therefore still unknown to the next
    // line, which logs the same error again and then creates the entry.
    EXPECT_EQ(notes.GetValue(Slot::Ammo, 7), 7);
    notes.SetValue(Slot::Ammo, 3);
    notes.ResetToDefault(Slot::Ammo);
    EXPECT_EQ(notes.GetValue<int>(Slot::Ammo), 3); // what was written first is its default
    // A value of another type is refused and logged, and the 3 stays.
    notes.SetValue(Slot::Ammo, 4.5f);
    EXPECT_EQ(notes.GetValue<int>(Slot::Ammo), 3);
    EXPECT_EQ(s_Errors, "The key [Ammo] doesn't exists\nThe key [Ammo] doesn't exists\n"
                        "The key [Ammo] does not contain a value of a type [float]\n");
    // While access is shut, writes are dropped and reads give the fallback, without a log line:
    // the count below is still 3.
    notes.isOpen = false;
    notes.SetValue(Slot::Ammo, 9);
    EXPECT_EQ(notes.GetValue(Slot::Ammo, 1), 1);
    notes.isOpen = true;
    EXPECT_EQ(notes.GetValue<int>(Slot::Ammo), 3);
    EXPECT_EQ(std::ranges::count(s_Errors, '\n'), 3);
}

TEST_F(Data, BagGivesEachItemOnceARound) {
    ShuffleBag<char> bag;
    // An empty bag gives the zero character.
    EXPECT_EQ(bag.GetNext(), 0);
    bag.Load({'A', 'B', 'C'});
    auto draw = [&](int count) {
        std::string drawn;
        while (count--) drawn += bag.GetNext();
        // Sorted, as the order within a round is left to chance.
        std::ranges::sort(drawn);
        return drawn;
    };
    EXPECT_EQ(draw(3) + draw(3), "ABCABC");
    std::string round = draw(1);
    // Changes wait for the next round: one of A, B, C is already out, so the next two draws still
    // give the rest, and X, Y, Z follow.
    bag.Load({'X', 'Y'});
    bag.Add('Z');
    round += draw(2); // the old round ends first
    std::ranges::sort(round);
    EXPECT_EQ(round + draw(3), "ABCXYZ");
    // Counts the new contents, not what is left of a round.
    EXPECT_EQ(bag.Count(), 3);
    bag.Load({});
    EXPECT_EQ(bag.GetNext(), 0);
    // One line for the whole test, although GetNext has answered 0 twice and an empty list was
    // loaded.
    EXPECT_EQ(s_Errors, "Shuffle bag must have at least one item\n");
}

TEST_F(Data, DetectsChanges) {
    struct States : NotifyChangedInitDataBase {
        List<int> before, after;
    };
    struct Provider : NotifyChangedItemsProviderBase<int, States> {
        // Gathers the items of one list that the other lacks. Called with the lists swapped, it
        // serves both added and removed items.
        List<int> Only(const List<int>& in, const List<int>& others) {
            List<int> only;
            for (int item : in)
                if (!others.Contains(item)) Add(item, only);
            return only;
        }
        List<int> GetAddedItems(const States& states) override { return Only(states.after, states.before); }
        List<int> GetRemovedItems(const States& states) override { return Only(states.before, states.after); }
        List<int> GetNotChangedItems(const States&) override { return {}; }
    } provider;
    // The first braces are for the base class, then come before and after. 3 is new and appears
    // twice, but is reported once; 1 is gone and 2 is in both.
    const auto changed = provider.GetNotifyChangedItems({{}, {1, 2}, {2, 3, 3}});
    EXPECT_EQ(changed.AddedItems(), List<int>{3});
    EXPECT_EQ(changed.RemovedItems(), List<int>{1});
}

TEST_F(Data, EnumerationsAreWalkedWithoutWhatIsExcluded) {
    auto text = [](auto&& values) {
        std::string all;
        for (Slot slot : values) all += engine::EnumText(slot) + " ";
        return all;
    };
    // Hidden comes last despite its -1, the order the values have when compared as unsigned
    // numbers.
    EXPECT_EQ(text(EnumExt::GetEnums<Slot>()), "Armed Ammo Route Hidden ");
    List<Slot> excludes{Slot::Armed};
    const auto values = EnumExt::GetEnums(excludes);
    EXPECT_EQ(text(values), "Ammo Route Hidden ");
    // The walk looks at the list while it runs, so an exclusion added later still counts. The list
    // therefore has to outlive the walk.
    excludes.Add(Slot::Hidden);
    EXPECT_EQ(text(values), "Ammo Route ");
    EXPECT_EQ(text(EnumExt::GetEnums(List<Slot>{Slot::Armed, Slot::Ammo, Slot::Route, Slot::Hidden})), "");
}

TEST_F(Data, SelectionMovesRoundTheLoop) {
    // Where a step forward and a step back lead. With "ABC" and B skipped, A goes to C both ways.
    // If there is nothing to go to, the current item comes back. An unknown item such as X steps
    // forward to the first and back to the last, except in the last two rows, where stepping back
    // gives X again.
    struct {
        const char *items, *skipped;
        char current, next, previous;
    } cases[] = {{"ABC", "", 'B', 'C', 'A'},  {"ABC", "", 'C', 'A', 'B'},   {"ABC", "", 'A', 'B', 'C'},
                 {"ABC", "B", 'A', 'C', 'C'}, {"ABC", "B", 'C', 'A', 'A'},  {"A", "", 'A', 'A', 'A'},
                 {"", "", 'A', 'A', 'A'},     {"ABA", "", 'A', 'B', 'A'},   {"ABC", "ABC", 'B', 'B', 'B'},
                 {"ABC", "", 'X', 'A', 'C'},  {"ABC", "BC", 'X', 'A', 'X'}, {"A", "", 'X', 'A', 'X'}};
    for (const auto& c : cases) {
        const std::string items = c.items;
        const auto isSkipped = [&](char item) {
            return std::string_view(c.skipped).find(item) != std::string_view::npos;
        };
        EXPECT_EQ(MoveNextInLoop(items, c.current, isSkipped), c.next) << items << c.skipped << c.current;
        EXPECT_EQ(MovePreviousInLoop(items, c.current, isSkipped), c.previous) << items << c.skipped << c.current;
    }
    EXPECT_EQ(MoveNextInLoop(List<int>{1, 2}, 2), 1);
}

TEST_F(Data, ArraysAndCallbacks) {
    int buffer[]{4, 5, 4};
    EXPECT_EQ(IndexOf(buffer, 4), 0);
    EXPECT_FALSE(Contains(buffer, 6));
    // A plain array keeps its length, so clearing sets its elements to zero: the sum falls from 13
    // to 0.
    Clear(buffer);
    EXPECT_EQ(Sum(buffer, [](int n) { return n; }), 0);
    EXPECT_EQ(GetRandom(List<int>()), 0);

    std::function<void(int)> action;
    SafeInvoke(action, 1);
    int heard = 0;
    // The callback empties the variable it was called through and then reads its own capture.
    // SafeInvoke must keep the function alive until it returns; the 30 characters and the argument
    // 1 then make 31.
    action = [&, name = std::string("long enough to lie on the heap")](int n) {
        action = nullptr;
        heard = n + int(name.size());
    };
    SafeInvoke(action, 1);
    EXPECT_EQ(heard, 31);
    engine::Event<int, int> event;
    event.Add([&](int a, int b) { heard = a + b; });
    SafeInvoke(event, 3, 4);
    EXPECT_EQ(heard, 7);
}

TEST_F(Data, RangesIncludeBothEnds) {
    std::set<float> seen;
    // In 300 rolls a fair range practically never misses a number, so a missing 1 or 6 means that
    // an end is left out.
    for (int i = 0; i < 300; ++i) seen.insert(IntRange{1, 6}.GetRandomValue());
    EXPECT_EQ(seen, (std::set<float>{1, 2, 3, 4, 5, 6}));
    AmountSettings amount;
    amount.m_HasRange = true;
    amount.m_Range = {1, 1000000};
    // The amount is rolled once and then kept: with a million possible values, five equal repeats
    // can't be luck.
    const int rolled = amount.Amount();
    for (int i = 0; i < 5; ++i) EXPECT_EQ(amount.Amount(), rolled);
    const FloatRange range{2, 5};
    // Equal arguments give the upper end of the range, and 1 and 9, far apart, the lower end.
    EXPECT_EQ(range.GetInterpolationTime(1, 1), 5);
    EXPECT_EQ(range.GetInterpolationTime(1, 9), 2);
}
