/*
 * Takes pictures of the models in one settings category, lists them in a grid and can save them as
 * PNG files. CreateItems is the main path: it sets up the lighting, gathers the items, filters
 * them by load type and has CreateItemAndPicture handle them one after another. The resulting
 * entries collect in m_InstantedPreviewItems, which SaveAll exports and DestroyControls empties.
 * Activate must come first, because it finds the camera that takes the pictures. Clicking an entry
 * changes the selected IDs and the load type, and so narrows the next run to the selected items.
 */
#include "frontend/devtools/PreviewCreator.h"
#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "activities/shop/previews/PreviewPicture.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/render/CommandBuffer.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/CharacterClothingSettingsProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/ClothingSettings.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "foundation/util/time/TimeScaleManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/rendering/voxel/EnviromentSettings.h"

// The numbers have to agree with the values of the enum itself; the same holds for the two tables
// below.
ENGINE_DESCRIBE_ENUM(App::GUI::Shop::LoadType) {
    type.values = {{"All", 0}, {"WithoutPreviewSettings", 1}, {"WithPreviewSettings", 2}, {"ReloadOnlySelected", 3}};
}
ENGINE_DESCRIBE_ENUM(App::GUI::Shop::SettingsCategory) {
    type.values = {{"Vehicles", 0},         {"VehiclesSwitch", 1}, {"Weapons", 2},     {"Exoskeletons", 3},
                   {"Consumables", 4},      {"LootBoxes", 5},      {"Currencies", 6},  {"ClothesShared", 7},
                   {"ClothesCharacter", 8}, {"FarmPlants", 9},     {"FarmAnimals", 10}};
}
ENGINE_DESCRIBE_ENUM(App::GUI::Shop::ExportType) { type.values = {{"SetPreviewSettings", 0}, {"ExportSprites", 1}}; }
ENGINE_DESCRIBE(App::GUI::Shop::PreviewCreator) {
    ENGINE_FIELD(m_SpawnPosition);
    ENGINE_FIELD(m_EnviromentSettings);
    ENGINE_FIELD(m_PreviewItemBlueprint);
    ENGINE_FIELD(m_GridLayoutGroup);
    ENGINE_FIELD(m_UseShader);
    ENGINE_FIELD(m_Shader);
    ENGINE_FIELD(m_CanUseShaderForShip);
    ENGINE_FIELD(m_SpriteSize);
    ENGINE_FIELD(m_LoadType);
    ENGINE_FIELD(m_SettingsCategory);
    ENGINE_FIELD(m_DontDestroyItem);
    ENGINE_FIELD(m_VehicleCategories);
    ENGINE_FIELD(m_WeaponCategories);
    ENGINE_FIELD(m_ClothesKinds);
    ENGINE_FIELD(m_ExportType);
    ENGINE_FIELD(m_ExportPreviewSettings);
    ENGINE_FIELD(m_SelectedItemIDs);
    ENGINE_FIELD(m_IsTimeScale00001);
    ENGINE_FIELD(m_ExportFolder);
    type.Operation("Activate", &PreviewCreator::Activate);
    type.Operation("Deactive", &PreviewCreator::Deactive);
    type.Operation("DestroyControls", &PreviewCreator::DestroyControls);
    type.Operation("Create", &PreviewCreator::Create);
    type.Operation("SaveAll", &PreviewCreator::SaveAll);
}

namespace App::GUI::Shop {

using engine::EnumText, engine::Held, engine::Log, engine::Ref, engine::Vector2, engine::Vector3;

void PreviewCreator::OnObjectCreated() {
    // Only the presence of the variable counts: even an empty value keeps the tool alive. Without
    // it the object removes itself as soon as it is created.
    if (std::getenv("VANDREL_AUTHORING")) return;
    m_ExportType = ExportType::ExportSprites;
    Sceneling()->Destroy();
}

void PreviewCreator::Activate() {
    m_PreviewCamera = FindInChildren<engine::Camera>(true);
    // An orthographic size of 0 would show nothing, so 90 takes its place. The size is remembered
    // because single items may change it for their own picture.
    m_DefaultPreviewCameraSize = m_PreviewCamera->OrthographicSize() == 0 ? 90 : m_PreviewCamera->OrthographicSize();
    m_Canvas = FindInChildren<engine::Canvas>(true);
    // When only selected items are to be reloaded, these IDs are the filter of the next run and
    // must survive.
    if (m_LoadType != LoadType::ReloadOnlySelected) m_SelectedItemIDs.Clear();
    SetActiveSafe(Sceneling(), true);
    SetActiveSafe(m_Canvas, true);
}

void PreviewCreator::Deactive() {
    // Clears the IDs under every load type, unlike Activate. A reload of selected items straight
    // after this would find none.
    m_SelectedItemIDs.Clear();
    SetActiveSafe(Sceneling(), false);
    SetActiveSafe(m_Canvas, false);
}

void PreviewCreator::DestroyControls() {
    // Each entry leaves the list before it is destroyed, so the list never holds a destroyed one.
    // Empty references are simply dropped.
    while (!m_InstantedPreviewItems.IsEmpty())
        if (const auto entry = m_InstantedPreviewItems.TakeLast()) entry->Sceneling()->DestroyNow();
    if (m_LoadType != LoadType::ReloadOnlySelected) m_SelectedItemIDs.Clear();
}

engine::Runlet PreviewCreator::CreateItems() {
    m_CreatedCount = m_MissingCount = m_AllCount = 0;
    InitEnviroment();
    co_await engine::RealSeconds(1);
    LoadSettingsItems();
    // Goes by index and reads the count anew, because the runlet sleeps inside the loop and an
    // iterator might not outlive a change to the list.
    for (int i = 0; i < m_SettingsItems.Count(); ++i) {
        const Ref<SettingsItem> item = m_SettingsItems[i];
        // Counts every item of the category, including those skipped below.
        ++m_AllCount;
        if (!CanContinueByLoadType(item)) continue;
        // An item needs both a model to load and a framing for the camera. One lacking either
        // interface is skipped silently, while a model link that is not set is logged as an error.
        const auto loaded = item.As<IKeyloadSettingsItem>();
        const auto framed = item.As<IPreviewSettings>();
        if (!loaded || !framed) continue;
        if (!loaded->BlueprintReference().IsSet()) {
            Log::Error("ItemID = {0} has not set BlueprintReference.", item->ID());
            continue;
        }
        // Looks for the text anywhere in the ID, and is asked for weapons only. Both spellings of
        // the morphling occur in the test, so both have to stay.
        const auto isPartOfAnother = [&](const char* name) { return item->ID().find(name) != std::string::npos; };
        if (item.Is<WeaponSettingsItem>() &&
            (isPartOfAnother("Weapon.Vehicle") || isPartOfAnother("Weapon.Morphling") ||
             isPartOfAnother("Weapon.Morpling")))
            continue;

        // Waits for each item to finish before the next begins, as they share one camera, one
        // spawn position and one set of lighting commands.
        co_await CreateItemAndPicture(item, framed->PreviewSettings(), loaded->BlueprintReference());
        DeinitializeEnviroment();
        // The item may have had a camera size of its own, which must not carry over to the next.
        m_PreviewCamera->SetOrthographicSize(m_DefaultPreviewCameraSize);
        Log::Info("Preview Vehicles Count = {0}. Missing count {1}. Sum vehilces count {2}.", m_CreatedCount,
                  m_MissingCount, m_AllCount);
    }
}

void PreviewCreator::LoadSettingsItems() {
    m_SettingsItems.Clear();
    // Adds references to the catalogue's own items, not copies. It is generic because each
    // catalogue has its own item type.
    const auto addAll = [&](auto& items) {
        for (auto& item : items) m_SettingsItems.Add(&item);
    };
    const auto* clothes = SettingsManager::CharacterClothingSettingsProvider();
    switch (m_SettingsCategory) {
    case SettingsCategory::Vehicles:
        // Walks the values of the enum instead of the chosen categories, so vehicles come in the
        // enum's order and a category chosen twice is added once.
        for (const auto& value : engine::EnumTypeOf<VehicleCategory>().values) {
            const auto category = VehicleCategory(value.number);
            if (!m_VehicleCategories.Contains(category)) continue;
            if (const auto* vehicles = SettingsManager::VehicleSettings()->GetCategoryItems(category))
                m_SettingsItems.AddRange(*vehicles);
        }
        break;
    case SettingsCategory::VehiclesSwitch: break;
    case SettingsCategory::Weapons:
        for (WeaponSettingsItem& weapon : SettingsManager::WeaponSettings()->Items())
            if (m_WeaponCategories.Contains(weapon.m_WeaponCategory)) m_SettingsItems.Add(&weapon);
        break;
    case SettingsCategory::Exoskeletons: addAll(SettingsManager::ExoskeletonSettings()->Items()); break;
    case SettingsCategory::Consumables: addAll(SettingsManager::ConsumableSettings()->Items()); break;
    case SettingsCategory::LootBoxes: addAll(SettingsManager::LootBoxSettings()->Items()); break;
    case SettingsCategory::Currencies:
        addAll(SettingsManager::ProgressTrackerSettings()->CurrencySettings()->Items());
        break;
    case SettingsCategory::ClothesShared:
        // Here the chosen kinds are walked directly: their order is kept, and a kind listed twice
        // adds its items twice.
        for (const ClothesKind kind : m_ClothesKinds)
            if (const auto items = clothes->ClothingSettings()->GetCategoryItems(kind))
                m_SettingsItems.AddRange(*items);
        break;
    case SettingsCategory::ClothesCharacter: {
        // This category needs a running game with a player, since the clothes are looked up by the
        // hero's ID.
        const std::string& hero = ServiceLocator::Get<GameplayDirector>()->Player()->Settings()->ID();
        // Clothes that refer to a shared item are left out; the shared items have a category of
        // their own above.
        for (const ClothesKind kind : m_ClothesKinds)
            if (const auto items = clothes->CharacterClothingSettings()->GetCategoryItems(hero, kind))
                for (const auto& item : *items)
                    if (item->clothingItemSettingsItemID.empty()) m_SettingsItems.Add(item);
        break;
    }
    case SettingsCategory::FarmPlants: addAll(SettingsManager::FarmingPlantsSettings()->Items()); break;
    case SettingsCategory::FarmAnimals: addAll(SettingsManager::FarmingAnimalsSettings()->Items()); break;
    }
}

// Only the two load types that ask about preview settings add to the missing count. With
// WithoutPreviewSettings, an item that has settings gives true == false: it is unwanted and
// counted as missing.
bool PreviewCreator::CanContinueByLoadType(const Ref<SettingsItem>& item) {
    if (m_LoadType == LoadType::All) return true;
    if (m_LoadType == LoadType::ReloadOnlySelected) return m_SelectedItemIDs.Contains(item->ID());
    const bool isWanted = IsPreviewSettingsSet(item) == (m_LoadType == LoadType::WithPreviewSettings);
    m_MissingCount += !isWanted;
    return isWanted;
}

bool PreviewCreator::IsPreviewSettingsSet(const Ref<SettingsItem>& item) {
    const auto framed = item.As<IPreviewSettings>();
    if (!framed) return false;
    const TransformSetting& place = framed->PreviewSettings().m_PreviewDiscountSettings.m_TransformSetting;
    // Settings count as set once any part differs from the neutral transform. A rotation of (0,
    // 180, 0) alone is enough, while an item placed exactly at the neutral values counts as not
    // set. The camera size plays no part.
    return place.position != Vector3::Zero || place.rotation != Vector3::Zero || place.scale != Vector3::One;
}

// Takes its arguments by value: the runlet sleeps while the model loads, and references to the
// caller's data could be dead by then.
engine::Runlet PreviewCreator::CreateItemAndPicture(Ref<SettingsItem> item, PreviewSettings framing,
                                                    engine::AssetLink<engine::Blueprint> model) {
    Log::Info("Try instant ItemID = {0}.", item->ID());
    if (m_IsTimeScale00001) TimeScaleManager::SetTimeScale(true);
    engine::InstanceLoad load = engine::Blueprint::InstantiateAsync(model.address, this);
    co_await load;
    const Ref<engine::Sceneling> instance = load.Result();
    // Without an instance there is nothing to picture, so the item gets no entry and is not
    // counted as created.
    if (!instance) co_return;
    m_PreviewModelPreparer.PrepareItem(item, instance);
    if (CanUseShader(item)) PreviewPicture::Brighten(*instance, m_Shader);
    // Measured in real time, so a changed time scale cannot stretch it. The picture is taken after
    // the model has been prepared and brightened.
    co_await engine::RealSeconds(0.01);

    const Held<engine::Sprite> sprite = CreatePreview(instance, framing, {});
    const auto entry =
        m_PreviewItemBlueprint->Instantiate(m_GridLayoutGroup->Sceneling())->FindComponent<PreviewItem>();
    entry->Sceneling()->SetLocalScale(Vector3::One);
    // The mark comes from the selected IDs, so an entry made anew in a later run is still marked.
    // The callback holds this creator, which therefore has to outlive its entries.
    entry->Initialize({item, sprite, GetCategoryName(item)}, m_SelectedItemIDs.Contains(item->ID()),
                      [this](PreviewItem& selected) { OnSelectedItem(selected); });
    m_InstantedPreviewItems.Add(entry);
    // UnprepareItem works on the instance, so it has to come before the load is released. With
    // m_DontDestroyItem the model stays in the scene and its load is kept.
    if (!m_DontDestroyItem) {
        m_PreviewModelPreparer.UnprepareItem(item, instance);
        instance->SetActive(false);
        load.Release();
    }
    ++m_CreatedCount;
    TimeScaleManager::SetTimeScale(false);
}

Held<engine::Sprite> PreviewCreator::CreatePreview(const Ref<engine::Sceneling>& instance,
                                                   const PreviewSettings& framing, Vector2 pivot) {
    const PreviewModelSettings& model = framing.m_PreviewDiscountSettings;
    instance->SetPosition({});
    // A size of 0 in the settings means none was given. A value of 40 is used as it stands, while
    // 0 falls back to the size Activate remembered.
    m_PreviewCamera->SetOrthographicSize(model.m_CameraSize != 0 ? float(model.m_CameraSize)
                                                                 : m_DefaultPreviewCameraSize);
    instance->SetParent(m_SpawnPosition);
    // Must follow SetParent, because the final position and scale are relative to the parent.
    SetTransformSettings(instance, model.m_TransformSetting);
    const Held<engine::Sprite> sprite =
        PreviewPicture::Take(*m_PreviewCamera, m_SpriteSize, pivot, BeforeCommandBuffer(), AfterCommandBuffer());
    // Hidden, detached and moved far away, the model cannot get into the next item's picture.
    if (!m_DontDestroyItem) {
        instance->SetActive(false);
        instance->SetParent(nullptr);
        instance->SetPosition({-3000, -3000, -3000});
    }
    return sprite;
}

// The last line decides the place: x and y count from the parent and the depth is dropped, so (1,
// 2, 5) ends at local (1, 2, 0). Rotate adds to the rotation the model already has, so this should
// run once for each instance.
void PreviewCreator::SetTransformSettings(const Ref<engine::Sceneling>& instance, const TransformSetting& setting) {
    instance->SetPosition(setting.position);
    instance->Rotate(setting.rotation);
    instance->SetLocalScale(setting.scale);
    instance->SetLocalPosition({setting.position.x, setting.position.y, 0});
}

// Ships need both switches, all other items just the first.
bool PreviewCreator::CanUseShader(const Ref<SettingsItem>& item) const {
    return m_UseShader && (m_CanUseShaderForShip || !item.Is<ShipSettingsItem>());
}

const Held<engine::CommandBuffer>& PreviewCreator::BeforeCommandBuffer() {
    // Made on first use and never destroyed, so no destructor runs at program exit, when the
    // engine may already be gone. All creators share the one buffer.
    static const auto& commands = *new auto(engine::NewAsset<engine::CommandBuffer>("Preview lighting"));
    return commands;
}
const Held<engine::CommandBuffer>& PreviewCreator::AfterCommandBuffer() {
    static const auto& commands = *new auto(engine::NewAsset<engine::CommandBuffer>("Lighting before the preview"));
    return commands;
}

void PreviewCreator::InitEnviroment() {
    // The default lighting is stored in the field, so later runs use it again.
    if (!m_EnviromentSettings) m_EnviromentSettings = PreviewPicture::DefaultLighting();
    // The buffer lives on between runs; without clearing, the lighting commands would pile up.
    BeforeCommandBuffer()->Clear();
    m_EnviromentSettings->SetLighting(m_EnviromentSettings->sunDirection, BeforeCommandBuffer());
}

void PreviewCreator::DeinitializeEnviroment() {
    // Emptied before recording, so the buffer holds a single PopLighting however many items have
    // been done.
    AfterCommandBuffer()->Clear();
    EnviromentSettings::PopLighting(AfterCommandBuffer());
}

void PreviewCreator::OnSelectedItem(PreviewItem& entry) {
    if (entry.IsSelected()) {
        m_SelectedItemIDs.Add(entry.Data.Settings->ID());
        m_SelectedCarPreviewSettings = entry.SetPreviewSettings();
    } else
        m_SelectedItemIDs.Remove(entry.Data.Settings->ID());
    // Happens on unmarking too. If the last mark is removed, the next run therefore accepts no
    // item at all.
    m_LoadType = LoadType::ReloadOnlySelected;
}

// The first matching type decides. SaveSpriteAsPng picks its folders by a separate chain of the
// same kind, so a new type of item has to be added in both.
std::string PreviewCreator::GetCategoryName(const Ref<SettingsItem>& item) const {
    if (const auto vehicle = item.As<VehicleSettingsItem>()) return EnumText(vehicle->Category());
    if (const auto weapon = item.As<WeaponSettingsItem>()) return EnumText(weapon->m_WeaponCategory);
    if (item.Is<ConsumableSettingsItem>()) return "Consumable";
    if (item.Is<ExoskeletonSettingsItem>()) return EXOSKELETONS_NAME;
    if (item.Is<LootBoxSettingsItem>()) return "LootBox";
    if (item.Is<ProgressTracker::CurrencySettingsItem>()) return CURRENCIES_NAME;
    if (item.Is<ClothingsSettingItemBase>()) return CLOTHES_NAME;
    if (item.Is<GrownPlantSettingsItem>()) return FARM_PLANT_NAME;
    if (item.Is<BreedAnimalSettingsItem>()) return FARM_ANIMALS_NAME;
    return "Unknown Category";
}

// Builds the path from folders chosen by the item's type and the item's ID as file name. A shared
// piece of clothing, for instance, lands under the clothes folder, then Shared, then its category.
// An item of no listed type is not saved.
void PreviewCreator::SaveSpriteAsPng(const Ref<SettingsItem>& item, const Held<engine::Sprite>& sprite,
                                     const std::string& heroID, int specialID) {
    std::vector<std::string> folders;
    std::string name = item->ID();
    if (const auto vehicle = item.As<VehicleSettingsItem>())
        folders = {VEHICLES_NAME, EnumText(vehicle->type)};
    else if (const auto weapon = item.As<WeaponSettingsItem>())
        folders = {WEAPONS_NAME, EnumText(weapon->m_WeaponCategory)};
    else if (const auto consumable = item.As<ConsumableSettingsItem>())
        folders = {CONSUMABLES_NAME, EnumText(consumable->m_ConsumableItemType)};
    else if (item.Is<ExoskeletonSettingsItem>())
        folders = {EXOSKELETONS_NAME};
    else if (item.Is<LootBoxSettingsItem>())
        folders = {LOOTBOXES_NAME};
    else if (item.Is<ProgressTracker::CurrencySettingsItem>())
        folders = {CURRENCIES_NAME};
    else if (const auto shared = item.As<ClothingItemSettingsItem>())
        folders = {CLOTHES_NAME, "Shared", EnumText(shared->category)};
    else if (const auto own = item.As<CharacterClothingItemSettingsItem>()) {
        // An empty heroID adds no folder level, so the category then follows the clothes folder
        // directly.
        folders = {CLOTHES_NAME, heroID, EnumText(own->category)};
        // Only reported: the picture is still written.
        if (!own->clothingItemSettingsItemID.empty())
            Log::Error("{0} by nemel byt shared. SharedID = {1}.", own->ID(), own->clothingItemSettingsItemID);
    } else if (item.Is<GrownPlantSettingsItem>())
        folders = {FARM_PLANT_NAME};
    else if (item.Is<BreedAnimalSettingsItem>()) {
        folders = {FARM_ANIMALS_NAME};
        // An animal with the ID Cow and the special ID 2 is saved as Cow_2.png; -1 stands for no
        // suffix.
        if (specialID != -1) name += "_" + std::to_string(specialID);
    } else
        return;

    std::filesystem::path path =
        m_ExportFolder.empty() ? engine::Platform::DataFolder() / "Textures" : std::filesystem::path(m_ExportFolder);
    folders.push_back(name + ".png");
    // IDs become file names here. A slash would open unplanned folders or, at the front, replace
    // the path built so far, and ".." would climb out of the export folder, so such a part raises
    // an error before anything is written. Single dots, as in Weapon.Grenade, are accepted.
    for (const std::string& part : folders) {
        if (part.find_first_of("/\\") != std::string::npos || part == "..")
            engine::Raise("\"" + part + "\" cannot name a file");
        path /= part;
    }
    // The last part is the file itself, so only the folders above it are created.
    std::filesystem::create_directories(path.parent_path());
    sprite->Texture()->SavePng(path);
}

// Saves every entry in the grid, marked or not. An error raised for one entry ends the loop, and
// those after it stay unsaved.
void PreviewCreator::SaveAll() {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    // The category is read now, not when the pictures were made. If it has been changed since,
    // clothes of a character are saved without the hero's folder.
    const bool hasHero = m_SettingsCategory == SettingsCategory::ClothesCharacter && director && director->Player();
    const std::string hero = hasHero ? director->Player()->Settings()->ID() : "";
    for (const auto& entry : m_InstantedPreviewItems)
        SaveSpriteAsPng(entry->Data.Settings, entry->Data.Sprite, hero, -1);
}

}
