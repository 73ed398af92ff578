/*
 * Tests the helpers for lists: random choice, shuffling, searching, adding without duplicates and
 * walking backwards during removals. Where chance is involved, a test either leaves a single
 * possible outcome or draws so often that a wrong spread shows. The last test fixes what callers
 * get for bad indexes, missing items and empty functions.
 */
#include "engine/core/Describe.h"
#include "foundation/app/IListExt.h"
#include "foundation/util/extensions/ArrayExtensions.h"
#include "foundation/util/extensions/CollectionExtensions.h"

using namespace App;
using engine::List, engine::Ref;

namespace {

struct Offer : engine::Object {
    int price = 0;
};

}

TEST(Collections, RandomElementWithoutRepeatsNeverComesTwiceInARow) {
    List<char> two{'A', 'B'};
    std::string drawn;
    // Without repeats the front element counts as the last one drawn, so with two letters the
    // result is certain: B first, then A, and so on.
    for (int i = 0; i < 4; ++i) drawn += GetRandomElement(two, false);
    EXPECT_EQ(drawn, "BABA");

    List<char> many{'a', 'b', 'c', 'd', 'e'};
    const List<char> kept = many;
    std::set<char> seen;
    for (int i = 0; i < 300; ++i) seen.insert(GetRandomElement(many));
    // The plain call must leave the order of the list alone.
    EXPECT_EQ(many, kept);
    EXPECT_EQ(seen.size(), 5u);
    for (int i = 0; i < 100; ++i) {
        // This kind of draw reorders the list, which is why the front is read afresh before each
        // one.
        const char last = many[0];
        EXPECT_NE(GetRandomElement(many, false), last);
    }
    // Sorted again, the list must equal the copy, so the reordering has neither lost nor doubled a
    // letter.
    std::ranges::sort(many.Span());
    EXPECT_EQ(many, kept);
}

TEST(Collections, ShuffleReachesEveryOrderAlike) {
    std::map<std::string, int> orders;
    for (int i = 0; i < 6000; ++i) {
        std::string text = "ABC";
        Shuffle(text);
        ++orders[text];
    }
    ASSERT_EQ(orders.size(), 6u);
    // Six orders share 6000 shuffles, about 1000 each. The standard deviation is near 29, so a
    // fair shuffle practically never strays by 150.
    for (const auto& [order, count] : orders) EXPECT_NEAR(count, 1000, 150) << order;
}

TEST(Collections, RecordsInAListAreHandedOutByReference) {
    List<Offer> offers(3);
    // The price is set through the returned reference, and Find sees it in the list, so no copy
    // was handed out.
    GetRandomElement(offers)->price = 5;
    const Ref<Offer> found = Find(offers, [](const Offer& offer) { return offer.price == 5; });
    ASSERT_TRUE(found);
    EXPECT_TRUE(Contains(offers, found));
    // The other two offers still cost 0 and are skipped, so the walk comes round to where it
    // began.
    EXPECT_EQ(MoveNextInLoop(offers, found, [](const Offer& offer) { return offer.price == 0; }), found);
    EXPECT_EQ(Sum(offers, [](const Offer& offer) { return offer.price; }), 5);
    EXPECT_FALSE(Find(offers, [](const Offer& offer) { return offer.price == 6; }));
    EXPECT_FALSE(GetLastOrDefault(List<Offer>()));
}

TEST(Collections, AddingLeavesOutWhatIsThereOrNothing) {
    List<char> letters{'B'};
    AddRangeUnique(letters, List<char>{'A', 'A', 'B'});
    EXPECT_EQ(letters, (List<char>{'B', 'A'}));

    auto offer = std::make_unique<Offer>();
    const Ref<Offer> gone = offer.get();
    offer.reset();
    List<Ref<Offer>> offers;
    AddRangeNotNull(offers, List<Ref<Offer>>{nullptr, gone});
    EXPECT_EQ(offers.Count(), 1); // destroyed is not nothing
    // A null entry counts as a value here: the first is added, the second is a duplicate.
    EXPECT_TRUE(AddUnique(offers, nullptr));
    EXPECT_FALSE(AddUnique(offers, nullptr));
}

TEST(Collections, ReverseWalkMeetsEachElementOnceWhateverIsRemoved) {
    // What the callback removes at each letter, and the letters met. With "A" the list shrinks to
    // BCD at the first letter, D, and the walk goes on with C and B.
    struct {
        const char* removes;
        const char* met;
    } cases[] = {{"", "DCBA"}, {"self", "DCBA"}, {"A", "DCB"}, {"AB", "DC"}, {"all", "D"}};
    for (const auto& c : cases) {
        const std::string removes = c.removes;
        List<char> list{'A', 'B', 'C', 'D'};
        std::string met;
        ForEachReverse(list, [&](char letter) {
            met += letter;
            if (removes == "self")
                list.Remove(letter);
            else if (removes == "all")
                list.Clear();
            else
                for (char other : removes) list.Remove(other);
        });
        EXPECT_EQ(met, c.met) << removes;
    }
}

TEST(Collections, OddInputGivesNeutralAnswers) {
    List<int> list{4, 5};
    // Both indexes lie just outside a list of two, which must stay as it is.
    for (int index : {-1, 2}) EXPECT_EQ(GetAndRemoveAt(list, index), 0);
    EXPECT_EQ(GetAndRemoveAt(list, 0), 4);
    EXPECT_EQ(list, List<int>{5});
    // A missing value gives 0, the same answer as a match in first place, so callers can't tell
    // the two apart.
    EXPECT_EQ(GetFirstIndexOf(list, 9), 0);
    EXPECT_EQ(GetFirstIndexOf(List<int>{1, 2, 2}, 2), 1);
    // An empty predicate counts every element, whereas an empty selector below sums to 0.
    EXPECT_EQ(Count(list, std::function<bool(int)>()), 1);
    EXPECT_EQ(Count(list, [](int n) { return n > 5; }), 0);
    EXPECT_EQ(Sum(list, std::function<int(int)>()), 0);
    EXPECT_EQ(Sum(List<float>{0.5f, 0.25f}, [](float f) { return f; }), 0.75f);
    ForEach(list, std::function<void(int)>());
    // Unlike the calls above, a swap with a bad index throws.
    EXPECT_THROW(Swap(list, 0, 3), engine::Error);
}
