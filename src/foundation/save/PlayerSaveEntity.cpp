/*
 * Binds the hero's values and the entities below him into one saved entity. Two visitor functions
 * list the members; the constructor registers them in that order, and a cloud merge walks the same
 * lists. Loading takes the registered properties first and then the managers still unloaded, while
 * saving and deleting walk the properties alone. Each time Score is saved, its difference from the
 * remembered score becomes achievement progress, so loading and merging must refresh that memory.
 */
#include "foundation/save/PlayerSaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/CloudUtils.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/achievements/AchievementsIds.h"

ENGINE_DESCRIBE_ENUM(App::TutorialState) {
    // The values are bits that add up: Complete is 1 + 2 + 4 = 7, and CompleteWithWelcome is 7 + 8
    // + 16 = 31.
    type.isFlags = true;
    type.values = {{"None", 0},     {"Blasted", 1}, {"Hired", 2},    {"Sold", 4},
                   {"Complete", 7}, {"Mined", 8},   {"Welcome", 16}, {"CompleteWithWelcome", 31}};
}

namespace App {

using engine::List;

namespace {

/// The rules by which a value takes what the cloud's copy has. The cloud's, when the player prefers it or it was saved
/// later:
constexpr auto Newer = [](auto& own, const auto& cloud, const CloudInfoData& info) {
    // When the cloud is not preferred, the own value stays untouched.
    if (!MergeHelper::IsCloudPreferred(&info)) return;
    // The choice has been made above, so a collection is told to take the cloud's copy outright
    // instead of deciding again from info.
    const CloudInfoData whole{CloudResolveType::PreferCloud};
    // The accessor that the property offers selects the branch: single values have Value(),
    // collections Collection(), and the rest keep an Array.
    if constexpr (requires { cloud.Value(); })
        own.SetValue(cloud.Value());
    else if constexpr (requires { cloud.Collection(); })
        own.MergeCloudData(&cloud.Collection(), &whole);
    else
        own.MergeCloudData(&cloud.Array, &whole);
};
/// A merge loses nothing that either side has; the cloud's, when the player prefers it:
constexpr auto Union = [](HashSetStringSaveCollectionProperty& own, const HashSetStringSaveCollectionProperty& cloud,
                          const CloudInfoData& info) {
    // Own {a, b} and cloud {b, c} become {a, b, c}. Under the other types the collection follows
    // info itself.
    if (info.ResolveType() == CloudResolveType::Merge)
        own.AddRangeUnique(cloud.Collection());
    else
        own.MergeCloudData(&cloud.Collection(), &info);
};

/// What the hero has, each value once, in the order in which it is loaded and saved. Whoever registers or merges goes
/// through it.
template <class Visitor>
void VisitValues(const Visitor& visit) {
    using Player = PlayerSaveEntity;
    // A member missing from this list is neither registered by the constructor nor merged. Amounts
    // take one side's value and are not added: 100 here and 300 in the cloud give 300 when the
    // cloud is preferred, not 400.
    visit(&Player::Score, Newer);
    visit(&Player::BankDeposit, Newer);
    visit(&Player::JxcoinsQuantity, Newer);
    visit(&Player::SkillPoints, Newer);
    visit(&Player::SkillPointsFromBooster, Newer);
    visit(&Player::Experience, Newer);
    visit(&Player::SkillResetHistory, Newer);
    visit(&Player::CharacterIndex, Newer);
    visit(&Player::ColorIndex, Newer);
    visit(&Player::Armor, Newer);
    visit(&Player::BuyedClothes, Union);
    // What is worn is one present choice, so one side's is taken whole; a union would mix two
    // outfits. Purchases, finished quests and heard dialogues only accumulate, and use Union.
    visit(&Player::WearedClothes, Newer);
    visit(&Player::RemovedDefaultWearedClothes, Newer);
    visit(&Player::FinishedQuests, Union);
    visit(&Player::HeardDialogues, Union);
    visit(&Player::BuyedAirplanes, Union);
    visit(&Player::BuyedShips, Union);
    visit(&Player::BuyedMusic, Union);
    visit(&Player::SelectedAbilities, Newer);
}

/// The same for the entities below him, which have rules of their own. Those of other folders may need a name.
template <class Visitor>
void VisitEntities(const Visitor& visit) {
    using Player = PlayerSaveEntity;
    // The name reaches only members that have Create, as SavePlace::name; for the others it goes
    // unused.
    visit(&Player::HouseSaveEntitiesManager, "");
    visit(&Player::GarageSaveEntitiesManager, "");
    visit(&Player::GunSaveEntitiesManager, "");
    visit(&Player::DogSaveEntitiesManager, "");
    visit(&Player::SkillSaveEntitiesManager, "");
    visit(&Player::FastFoodDeliveryServiceSaveEntitiesManager, "");
    visit(&Player::HairDresserSaveEntityManager, "playerSkillSaveEntity");
    visit(&Player::CurrenciesSaveEntityManager, "");
    visit(&Player::StockExchangeMarketSaveEntityManager, "stockExchangeMarket");
    visit(&Player::StockExchangeTransactionsSaveEntityManager, "stockExchangeTransactions");
    visit(&Player::StockExchangeNextDaySaveEntityManager, "stockExchangeNextDay");
    visit(&Player::OwnedItemsSaveEntityManager, "");
    visit(&Player::ATMSaveEntityManager, "ATM");
    visit(&Player::InvestmentsSaveEntityManager, "Investments");
    visit(&Player::DumpsterSaveEntityManager, "Dumpsters");
    visit(&Player::LootSystemSaveEntityManager, "");
    visit(&Player::BoostersSaveEntityManager, "");
    visit(&Player::GameEventsSaveEntityManager, "");
}

}

// The single-entity managers get no listener here. The body registers them, so that the order
// comes from VisitEntities and the plain values stand before them.
PlayerSaveEntity::PlayerSaveEntity(std::string_view parentKey, std::string_view key,
                                   const engine::Ref<IGameConfig>& gameConfig, std::function<void()> onSavedAction)
    : CloudSaveEntity(parentKey, key, std::move(onSavedAction)),
      Score(*this, "score", false, 0, ChildSaved()),
      BankDeposit(*this, "bankDeposit", false, 0, ChildSaved()),
      JxcoinsQuantity(*this, "jxcoinsQuantity", false, 0, ChildSaved()),
      SkillPoints(*this, "skillPoints", false, 0, ChildSaved()),
      SkillPointsFromBooster(*this, "skillPointsFromBooster", false, 0, ChildSaved()),
      Experience(*this, "experience", false, 0, ChildSaved(), true),
      SkillResetHistory(*this, "skillResetHistory", false, 0, ChildSaved(), true),
      CharacterIndex(*this, "characterIndex", false, 0, ChildSaved(), true),
      ColorIndex(*this, "colorIndex", false, 0, ChildSaved(), true),
      Armor(*this, "armor", false, ChildSaved()),
      BuyedClothes(*this, "buyedClothes", ChildSaved()),
      WearedClothes(*this, "wearedClothes", ChildSaved()),
      RemovedDefaultWearedClothes(*this, "removedDefaultWearedClothes", ChildSaved()),
      FinishedQuests(*this, FINISHED_QUEST_KEY, ChildSaved()),
      HeardDialogues(*this, "heardDialogues", ChildSaved()),
      BuyedAirplanes(*this, "buyedAirplanes", ChildSaved()),
      BuyedShips(*this, "buyedShips", ChildSaved()),
      BuyedMusic(*this, "buyedMusic", ChildSaved()),
      SelectedAbilities(*this, "selectedAbilities", List<std::string>(3), ChildSaved()),
      CurrenciesSaveEntityManager(std::make_unique<CurrenciesSaveEntity>(EntityKey, true, ChildSaved()), nullptr),
      LootSystemSaveEntityManager(std::make_unique<LootSystemSaveEntity>(EntityKey, ChildSaved()), nullptr),
      OwnedItemsSaveEntityManager(std::make_unique<OwnedItemsSaveEntity>(EntityKey, true, ChildSaved()), nullptr),
      BoostersSaveEntityManager(std::make_unique<BoostersSaveEntity>(EntityKey, ChildSaved()), nullptr),
      GameEventsSaveEntityManager(std::make_unique<GameEventsSaveEntity>(EntityKey, ChildSaved()), nullptr),
      GunSaveEntitiesManager(EntityKey, *this, gameConfig, false, ChildSaved()),
      SkillSaveEntitiesManager(EntityKey, *this, gameConfig, false, ChildSaved()) {
    m_DataManagers.Reserve(200);
    VisitValues([this](auto value, const auto&) { RegisterPropertyBase(this->*value); });
    VisitEntities([&](auto member, const char* name) {
        auto& entity = this->*member;
        // Members with Create are built here from the place they are given; the others already
        // exist and only need registering.
        if constexpr (requires(SavePlace place) { entity.Create(place); }) {
            // Create gives null while no Maker has been set for the type. Such a member is not
            // listed, so loading passes it over.
            if (IDataManager* manager = entity.Create({EntityKey, name, this, this, gameConfig, ChildSaved()}))
                m_DataManagers.Add(manager);
        } else {
            // Registers the entity as a property and, below, its manager. The entity is then
            // loaded and saved with the properties, and the manager reports it as loaded.
            if constexpr (requires { entity.RegisterEntity(*this); }) entity.RegisterEntity(*this);
            RegisterDataManagers(entity);
        }
    });
    Score.PropertySavedEvent.Add(this, &PlayerSaveEntity::Score_PropertySaved);
}

bool PlayerSaveEntity::Pay(int price, bool autoSave, const std::string& itemName) {
    const bool isPaid = CurrencyManager::TryBuy(*this, price, CurrencyType::GameMoney, itemName);
    // Writes the score alone, not the rest of the hero. With autoSave off, saving is left to the
    // caller.
    if (isPaid && autoSave) Score.Save();
    return isPaid;
}

bool PlayerSaveEntity::CanLoad(const IDataManager& loader) const {
    // While the cloud is enabled, parts marked for loading on demand are loaded at once as well.
    // IsCloudEnable is constantly true in CloudUtils.h, so IsAllowed alone decides.
    return loader.IsAllowed() && (CloudUtils::IsCloudEnable() || !loader.IsLoadOnDemand());
}

void PlayerSaveEntity::LoadData() {
    // A failure affects only that entity, whose stored data stays as it is.
    const auto load = [this](IDataManager& manager) {
        if (!CanLoad(manager)) return;
        try {
            manager.Load();
        } catch (const std::exception& error) {
            engine::Log::Error("{0}: a part cannot be loaded: {1}", EntityKey, error.what());
        }
    };
    List<SavePropertyBase*> properties;
    properties.Reserve(200);
    GetDataManagers(properties);
    for (SavePropertyBase* property : properties) load(*property);
    // Needs the loaded Experience, and runs before the remaining managers so that they find it in
    // range.
    CheckExperience();
    List<ISaveEntityDataManager*> managers;
    // Loading a manager registers its new entities with this object through Join, so the loop
    // walks a separate list that cannot change under it.
    GetDataManagers(managers);
    // A manager whose single entity was loaded among the properties is already done.
    for (ISaveEntityDataManager* manager : managers)
        if (!manager->IsLoaded()) load(*manager);
    // Makes the loaded score the starting point. Otherwise, with 5000 loaded and 50 earned, the
    // next save would report 5050 as earned.
    RefreshScoreMemory();
}

void PlayerSaveEntity::CheckExperience() {
    // Both directions end at the top: -5 also becomes MaxExperience, not 0.
    if (Experience.Value() < 0 || Experience.Value() > MaxExperience) Experience.SetValue(MaxExperience);
}

void PlayerSaveEntity::SaveData() {
    List<SavePropertyBase*> properties;
    GetDataManagers(properties);
    // The managers' entities are registered as properties too, so this reaches them; asking the
    // managers as well would save them twice.
    for (SavePropertyBase* property : properties) property->Save();
}

void PlayerSaveEntity::DeleteData() {
    List<SavePropertyBase*> properties;
    GetDataManagers(properties);
    for (SavePropertyBase* property : properties) property->Delete();
}

void PlayerSaveEntity::OnChildSavedAction() {
    // Set before the callback, so whoever is called already finds the entity dirty.
    IsSaveDirty = true;
    if (PropertySavedAction) PropertySavedAction();
}

void PlayerSaveEntity::Score_PropertySaved() {
    // Computed in 64 bits because the difference of two int scores can exceed int: from 2000000000
    // down to -2000000000 is -4000000000.
    const int64_t earned = int64_t(Score.Value()) - _memoryScore;
    // Done before any return, so each save is measured from the one before. It also precedes the
    // message, so a receiver that saves the score again does not count the same amount twice.
    RefreshScoreMemory();
    // Saving a copy must not give the player progress, and an unchanged score has nothing to
    // report.
    if (earned == 0 || IsCopy()) return;
    // The message carries a positive int, so the sign is dropped and -4000000000 is capped at
    // 2147483647.
    const int amount = int(std::min<int64_t>(std::abs(earned), std::numeric_limits<int>::max()));
    // The sign survives in the choice of id: a remembered 1000 and a saved 700 send spending_money
    // with 300.
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this,
                                earned > 0 ? AchievementsIds::earn_money : AchievementsIds::spending_money, amount);
}

void PlayerSaveEntity::ResolveCloudData_Internal(PlayerSaveEntity& cloudData) {
    // CloudInfoData is here the inherited pointer, not the type. It is dereferenced, so it must be
    // set before this runs.
    VisitValues([&](auto value, const auto& rule) { rule(this->*value, cloudData.*value, *CloudInfoData); });
    // Each entity merges by its own rules. A JoinedSave without a manager on either side does
    // nothing.
    VisitEntities([&](auto entity, const char*) { (this->*entity).MergeFrom(cloudData.*entity, CloudInfoData); });
    RefreshScoreMemory(); // cloud changes are neither earned nor spent
}

void PlayerSaveEntity::Dump() {
    engine::Log::Info("{0} score: {1}, characterIndex: {2}, colorIndex: {3}, armor: {4}, "
                      "buyedClothes(Count): {5}, wearedClothes(Count): {6}, finishedQuest(Count): {7}, "
                      "bankDeposit: {8}, buyedAirplains: {9}, selectedAbilities: {10} "
                      "skillPoints {11}, experience {12} skillResetHistory {13}, "
                      "removedDefaultWearedClothes(Count): {14}, skillPointsFromBooster {15}, jxcoinsQuantity(Count): "
                      "{16}, buyedShips: {17}",
                      EntityKey, Score.Value(), CharacterIndex.Value(), ColorIndex.Value(), Armor.Value(),
                      BuyedClothes.Count(), WearedClothes.Count(), FinishedQuests.Count(), BankDeposit.Value(),
                      BuyedAirplanes.Count(), SelectedAbilities.Array.Count(), SkillPoints.Value(), Experience.Value(),
                      SkillResetHistory.Value(), RemovedDefaultWearedClothes.Count(), SkillPointsFromBooster.Value(),
                      JxcoinsQuantity.Value(), BuyedShips.Count());
    // A manager of many entities loads itself before it dumps, so logging can cause loading. A
    // JoinedSave without a manager writes nothing.
    GarageSaveEntitiesManager.Dump();
    GunSaveEntitiesManager.Dump();
    DogSaveEntitiesManager.Dump();
    HouseSaveEntitiesManager.Dump();
    SkillSaveEntitiesManager.Dump();
    FastFoodDeliveryServiceSaveEntitiesManager.Dump();
    StockExchangeMarketSaveEntityManager.Dump();
    StockExchangeTransactionsSaveEntityManager.Dump();
    StockExchangeNextDaySaveEntityManager.Dump();
    HairDresserSaveEntityManager.Dump();
    CurrenciesSaveEntityManager.Dump();
    LootSystemSaveEntityManager.Dump();
    OwnedItemsSaveEntityManager.Dump();
    BoostersSaveEntityManager.Dump();
    GameEventsSaveEntityManager.Dump();
    ATMSaveEntityManager.Dump();
    DumpsterSaveEntityManager.Dump();
    InvestmentsSaveEntityManager.Dump();
}

}
