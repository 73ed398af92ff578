#include "foundation/save/PlayerSaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/CloudUtils.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/achievements/AchievementsIds.h"

ENGINE_DESCRIBE_ENUM(App::TutorialState) {
    type.isFlags = true;
    type.values = {{"None", 0},     {"Blasted", 1}, {"Hired", 2},    {"Sold", 4},
                   {"Complete", 7}, {"Mined", 8},   {"Welcome", 16}, {"CompleteWithWelcome", 31}};
}

namespace App {

using engine::List;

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
    for (SavePropertyBase* property : std::initializer_list<SavePropertyBase*>{
             &Score, &BankDeposit, &JxcoinsQuantity, &SkillPoints, &SkillPointsFromBooster, &Experience,
             &SkillResetHistory, &CharacterIndex, &ColorIndex, &Armor, &BuyedClothes, &WearedClothes,
             &RemovedDefaultWearedClothes, &FinishedQuests, &HeardDialogues, &BuyedAirplanes, &BuyedShips, &BuyedMusic,
             &SelectedAbilities})
        RegisterPropertyBase(*property);
    const auto add = [this](auto& manager) {
        manager.RegisterEntity(*this);
        RegisterDataManagers(manager);
    };
    const auto join = [&](auto& joined, std::string name = {}) {
        if (IDataManager* manager = joined.Create({EntityKey, std::move(name), this, this, gameConfig, ChildSaved()}))
            m_DataManagers.Add(manager);
    };
    join(HouseSaveEntitiesManager);
    join(GarageSaveEntitiesManager);
    RegisterDataManagers(GunSaveEntitiesManager);
    join(DogSaveEntitiesManager);
    RegisterDataManagers(SkillSaveEntitiesManager);
    join(FastFoodDeliveryServiceSaveEntitiesManager);
    join(HairDresserSaveEntityManager, "playerSkillSaveEntity");
    add(CurrenciesSaveEntityManager);
    join(StockExchangeMarketSaveEntityManager, "stockExchangeMarket");
    join(StockExchangeTransactionsSaveEntityManager, "stockExchangeTransactions");
    join(StockExchangeNextDaySaveEntityManager, "stockExchangeNextDay");
    add(OwnedItemsSaveEntityManager);
    join(ATMSaveEntityManager, "ATM");
    join(InvestmentsSaveEntityManager, "Investments");
    join(DumpsterSaveEntityManager, "Dumpsters");
    add(LootSystemSaveEntityManager);
    add(BoostersSaveEntityManager);
    add(GameEventsSaveEntityManager);
    Score.PropertySavedEvent.Add(this, &PlayerSaveEntity::Score_PropertySaved);
}

bool PlayerSaveEntity::Pay(int price, bool autoSave, const std::string& itemName) {
    const bool isPaid = CurrencyManager::TryBuy(*this, price, CurrencyType::GameMoney, itemName);
    if (isPaid && autoSave) Score.Save();
    return isPaid;
}

bool PlayerSaveEntity::CanLoad(const IDataManager& loader) const {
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
    CheckExperience();
    List<ISaveEntityDataManager*> managers;
    GetDataManagers(managers);
    for (ISaveEntityDataManager* manager : managers)
        if (!manager->IsLoaded()) load(*manager);
    RefreshScoreMemory();
}

void PlayerSaveEntity::CheckExperience() {
    if (Experience.Value() < 0 || Experience.Value() > MaxExperience) Experience.SetValue(MaxExperience);
}

void PlayerSaveEntity::SaveData() {
    List<SavePropertyBase*> properties;
    GetDataManagers(properties);
    for (SavePropertyBase* property : properties) property->Save();
}

void PlayerSaveEntity::DeleteData() {
    List<SavePropertyBase*> properties;
    GetDataManagers(properties);
    for (SavePropertyBase* property : properties) property->Delete();
}

void PlayerSaveEntity::OnChildSavedAction() {
    IsSaveDirty = true;
    if (PropertySavedAction) PropertySavedAction();
}

void PlayerSaveEntity::Score_PropertySaved() {
    const int64_t earned = int64_t(Score.Value()) - _memoryScore;
    RefreshScoreMemory();
    if (earned == 0 || IsCopy()) return;
    const int amount = int(std::min<int64_t>(std::abs(earned), std::numeric_limits<int>::max()));
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this,
                                earned > 0 ? AchievementsIds::earn_money : AchievementsIds::spending_money, amount);
}

void PlayerSaveEntity::ResolveCloudData_Internal(PlayerSaveEntity& cloudData) {
    const bool isCloudPreferred = MergeHelper::IsCloudPreferred(CloudInfoData);
    const auto take = [&](auto member) {
        if (isCloudPreferred) (this->*member).SetValue((cloudData.*member).Value());
    };
    for (const auto member :
         {&PlayerSaveEntity::Score, &PlayerSaveEntity::JxcoinsQuantity, &PlayerSaveEntity::BankDeposit,
          &PlayerSaveEntity::CharacterIndex, &PlayerSaveEntity::ColorIndex, &PlayerSaveEntity::SkillPoints,
          &PlayerSaveEntity::Experience, &PlayerSaveEntity::SkillPointsFromBooster,
          &PlayerSaveEntity::SkillResetHistory})
        take(member);
    take(&PlayerSaveEntity::Armor);

    // A merge loses nothing that either side owns; what the hero wears and can do comes from one of them.
    const bool isMerge = CloudInfoData->ResolveType() == CloudResolveType::Merge;
    for (const auto member :
         {&PlayerSaveEntity::BuyedClothes, &PlayerSaveEntity::FinishedQuests, &PlayerSaveEntity::HeardDialogues,
          &PlayerSaveEntity::BuyedAirplanes, &PlayerSaveEntity::BuyedMusic, &PlayerSaveEntity::BuyedShips}) {
        if (isMerge)
            (this->*member).AddRangeUnique((cloudData.*member).Collection());
        else
            (this->*member).MergeCloudData(&(cloudData.*member).Collection(), CloudInfoData);
    }
    if (isCloudPreferred) {
        App::CloudInfoData whole = *CloudInfoData;
        whole.SetCloudResolveType(CloudResolveType::PreferCloud);
        WearedClothes.MergeCloudData(&cloudData.WearedClothes.Collection(), &whole);
        RemovedDefaultWearedClothes.MergeCloudData(&cloudData.RemovedDefaultWearedClothes.Collection(), &whole);
        SelectedAbilities.MergeCloudData(&cloudData.SelectedAbilities.Array, &whole);
    }

    const auto merge = [&](auto member) { (this->*member).MergeFrom(cloudData.*member, CloudInfoData); };
    merge(&PlayerSaveEntity::HairDresserSaveEntityManager);
    merge(&PlayerSaveEntity::CurrenciesSaveEntityManager);
    merge(&PlayerSaveEntity::StockExchangeMarketSaveEntityManager);
    merge(&PlayerSaveEntity::StockExchangeTransactionsSaveEntityManager);
    merge(&PlayerSaveEntity::StockExchangeNextDaySaveEntityManager);
    merge(&PlayerSaveEntity::OwnedItemsSaveEntityManager);
    merge(&PlayerSaveEntity::ATMSaveEntityManager);
    merge(&PlayerSaveEntity::DumpsterSaveEntityManager);
    merge(&PlayerSaveEntity::InvestmentsSaveEntityManager);
    merge(&PlayerSaveEntity::LootSystemSaveEntityManager);
    merge(&PlayerSaveEntity::BoostersSaveEntityManager);
    merge(&PlayerSaveEntity::GameEventsSaveEntityManager);
    merge(&PlayerSaveEntity::HouseSaveEntitiesManager);
    merge(&PlayerSaveEntity::GarageSaveEntitiesManager);
    merge(&PlayerSaveEntity::GunSaveEntitiesManager);
    merge(&PlayerSaveEntity::DogSaveEntitiesManager);
    merge(&PlayerSaveEntity::SkillSaveEntitiesManager);
    merge(&PlayerSaveEntity::FastFoodDeliveryServiceSaveEntitiesManager);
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
