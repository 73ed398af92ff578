/*
 * Records which items make up a character, and can draw such a record by chance. Choosing an item
 * first clears its type, then finds the item by id and takes over its sub type as headgear or
 * pants category. The head is stored apart from the list and can bring a race with it.
 */
#include "world/clothes/baking/CustomInfo.h"

#include "engine/math/Random.h"

namespace App {

CustomInfo CustomInfo::Random(const AssetsManager& catalogue) {
    using enum CustomizationItemTypes;
    static constexpr std::pair<CustomizationItemTypes, float> chances[] = {
        {Glass, 0.3f},           {Haircut, 0.5f},   {Beard, 0.5f},          {Trousers, 1},
        {TatooTorsoFront, 0.7f}, {TattoFace, 0.3f}, {TattoTorsoBack, 0.5f}, {Arms, 0.3f},
        {TattoArm, 0.3f},        {Torso, 0.5f},     {Elbow, 0.3f}};
    CustomInfo info(catalogue);
    info.BodyType = BodyTypes::Normal;
    info.HeadId = catalogue.GetRandomID(CustomizationItemTypes::Head);
    for (const auto& [type, chance] : chances)
        if (engine::Random::Value() <= chance) info.SetItemId(type, catalogue.GetRandomID(type));
    return info;
}

void CustomInfo::SetHead(const AssetsManager::Item& head) {
    _head = head;
    HeadId = head->Id();
    // An item that isn't of this class leaves the race as it was.
    if (const auto model = dynamic_cast<const CustomizationItem*>(head.Get())) RaceType = model->raceType;
}

void CustomInfo::SetItemId(CustomizationItemTypes type, std::string_view id) {
    // Removal precedes the lookup, so an unknown id leaves the type empty.
    RemoveItemsType(type);
    const auto item = _assetsManager->FindItem(id);
    if (!item) return;
    _lstItems.Add({item});
    if (const auto sorted = dynamic_cast<const BaseItem*>(item.Get())) SetCategory(sorted->ItemSubType);
}

void CustomInfo::RemoveItemsType(CustomizationItemTypes type) {
    // The three pants types share one place: choosing Shorts also removes Trousers or KShorts.
    const auto isPants = [](CustomizationItemTypes one) {
        using enum CustomizationItemTypes;
        return one == Trousers || one == Shorts || one == KShorts;
    };
    _lstItems.RemoveAll([&](const DataItem& chosen) {
        const CustomizationItemTypes its = chosen.CustomItem->GetCustomType();
        return its == type || (isPants(type) && isPants(its));
    });
}

AssetsManager::Item CustomInfo::FindItemByType(CustomizationItemTypes type) const {
    const DataItem* found =
        _lstItems.Find([&](const DataItem& chosen) { return chosen.CustomItem->GetCustomType() == type; });
    return found ? found->CustomItem : AssetsManager::Item();
}

void CustomInfo::SetCategory(ItemSubTypes category) {
    // A sub type of None changes neither category; any other that isn't headgear counts as pants.
    if (category == ItemSubTypes::HeadSimple || category == ItemSubTypes::HeadMask)
        HeadDressType = category;
    else if (category != ItemSubTypes::None)
        PantsType = category;
}

}
