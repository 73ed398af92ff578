/*
 * Chooses which haircut a customer wishes for and which haircuts are then offered to him. The wish
 * copies the traits of a random available haircut that he does not wear. For the offer, the
 * haircuts are rated against the wish, the star records take out their counts from the highest
 * rating down, and a last pass fills gaps. The pairs not yet taken travel along as `free`, so what
 * one record takes is gone for the next.
 */
#include "activities/hairsalon/CustomerRequirement.h"
#include "activities/hairsalon/Customer.h"
#include "activities/hairsalon/HairItems.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/math/Random.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/util/extensions/CollectionExtensions.h"

ENGINE_DESCRIBE(App::HairDresser::CustomerRequirementProvider) { ENGINE_FIELD(waitingTime); }

namespace App::HairDresser {

namespace {

using Offer = HairItemsByCustomerRequirementProvider;

// The list must not be empty. The pair is copied before the removal, because its place in the list
// is given up.
Offer::ResultWithItem TakeRandomPair(Offer::Pairs& pairs) {
    const size_t index = size_t(engine::Random::Range(0, pairs.Count()));
    const Offer::ResultWithItem taken = pairs[index];
    pairs.RemoveAt(index);
    return taken;
}

}

std::string CustomerRequirement::GetRequirementText() const {
    constexpr int SentenceTextID = 11011;
    const auto word = [](auto trait) { return engine::ToLower(LocalizationManager::GetEnumText(trait)); };
    // The localized sentence receives four words in a fixed order: length, look, type and price
    // class. A changed order here needs the same change in the texts.
    return engine::Format(LocalizationManager::GetLocalizedText(SentenceTextID), word(hairDefinition.hairLengthType),
                          word(hairDefinition.hairCutLookType), word(hairDefinition.hairType),
                          word(hairDefinition.hairCutPriceType));
}

CustomerRequirement CustomerRequirementProvider::GetRandomRequirement(const Customer& customer) const {
    HairItems items = customer.ClothesManager()->AvailableItems();
    // What he wears is dropped so that he asks for a change. At least one haircut has to remain,
    // since the picked element is used at once.
    items.RemoveAll([](const HairItem& item) { return item->IsWeared(); });
    CustomerRequirement requirement;
    requirement.Initialize(GetRandomElement(items)->HairDefinition(), GetWaitingTime());
    return requirement;
}

HairItems Offer::Get(const HairItems& items, const CustomerRequirementSettings& settings,
                     HairCutResultManager& resultManager, const CustomerRequirement& requirement) {
    Pairs free = GetResultWithItems(items, resultManager, requirement), results;
    // The local list is sorted, best rating first. As a record takes pairs of its own rating, the
    // order decides how the offer is arranged and not which ratings get in.
    auto records = settings.RequirementPerStars();
    std::ranges::stable_sort(records.Span(), std::greater(), &RequirementByStar::star);
    for (const RequirementByStar& record : records) results.AddRange(GetItemsBySettings(free, record));
    Check(results, free, settings);
    HairItems offer;
    for (const ResultWithItem& pair : results) offer.Add(pair.Item);
    return offer;
}

Offer::Pairs Offer::GetResultWithItems(const HairItems& items, HairCutResultManager& resultManager,
                                       const CustomerRequirement& requirement) {
    Pairs pairs;
    for (const HairItem& item : items) pairs.Add({item, resultManager.CheckResult(*item, requirement)});
    return pairs;
}

// With a record of 3 stars and count 2, three matching pairs give two random ones, while a single
// matching pair is taken as it is and leaves a gap of one for Check.
Offer::Pairs Offer::GetItemsBySettings(Pairs& free, const RequirementByStar& record) {
    Pairs targets = free, taken;
    targets.RemoveAll([&](const ResultWithItem& pair) { return pair.Result->StarsCount != record.Star(); });
    if (targets.Count() <= record.Count())
        taken = targets;
    else
        while (taken.Count() < record.Count()) taken.Add(TakeRandomPair(targets));
    // Pairs compare by item and result object, so this removes exactly the ones taken.
    for (const ResultWithItem& pair : taken) free.Remove(pair);
    return taken;
}

void Offer::Check(Pairs& results, const Pairs& free, const CustomerRequirementSettings& settings) {
    Pairs candidates = free;
    // Gaps may be filled from ratings whose record has IsAdd set; pairs of other ratings are
    // dropped here.
    candidates.RemoveAll([&](const ResultWithItem& pair) {
        return !settings.RequirementPerStars().Find([&](const RequirementByStar& record) {
            return record.IsAdd() && record.Star() == pair.Result->StarsCount;
        });
    });
    if (candidates.IsEmpty()) return;
    // The wanted size adds up all records, with or without IsAdd. Counts of 1, 2 and 2 make 5, so
    // three results get two more if enough candidates are left.
    int wanted = 0;
    for (const RequirementByStar& record : settings.RequirementPerStars()) wanted += record.Count();
    while (results.Count() < wanted && !candidates.IsEmpty()) results.Add(TakeRandomPair(candidates));

    const auto isFreeOfCharge = [](const ResultWithItem& pair) { return pair.Item->Price() == 0; };
    if (results.Find(isFreeOfCharge)) return;
    // `free` still holds the pairs that the top-up picked, but this adds no duplicate: a gratis
    // pair among the results would have ended the method above. The offer may end up one larger
    // than wanted.
    if (const ResultWithItem* gratis = free.Find(isFreeOfCharge)) results.Add(*gratis);
}

}
