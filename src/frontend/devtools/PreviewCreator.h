/*
 * Declares the component that runs a picture session and holds its state. The choices come first:
 * which category, which items of it, and whether a run yields sprites or preview settings.
 * CreatePictures hands out the runlet that CreateItems makes, and Create starts it on this
 * component. The camera, canvas, item lists and counters are members, so the steps of a run share
 * them. Finished pictures are listed as PreviewItem entries, which report clicks through a
 * callback that takes the entry itself.
 */
#pragma once
#include "activities/shop/PreviewModelPreparer.h"
#include "foundation/records/ClothesKind.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "frontend/devtools/PreviewItem.h"

namespace engine {
// Names are enough here, because the class holds these types only through Ref and Held. Code that
// uses their members has to include the full headers.
class Camera;
class Canvas;
class CommandBuffer;
class GridLayoutGroup;
class Shader;
}

namespace App {
class EnviromentSettings;
}

namespace App::GUI::Shop {

/// Which items of a category a run makes.
enum class LoadType : int32_t { All, WithoutPreviewSettings, WithPreviewSettings, ReloadOnlySelected };
// The numbers follow from the order, Vehicles 0 up to FarmAnimals 10. A new category at the end
// leaves the others' numbers alone, while one in the middle shifts those after it.
enum class SettingsCategory : int32_t {
    Vehicles,
    VehiclesSwitch,
    Weapons,
    Exoskeletons,
    Consumables,
    LootBoxes,
    Currencies,
    ClothesShared,
    ClothesCharacter,
    FarmPlants,
    FarmAnimals
};
enum class ExportType : int32_t { SetPreviewSettings, ExportSprites };

/// Takes the shops' pictures: puts each model of a category before its camera, shows the pictures in a grid and saves
/// them. It is there for authors only, who start the game with VANDREL_AUTHORING=1.
class PreviewCreator final : public engine::Component {
    ENGINE_TYPE(PreviewCreator)
public:
    static constexpr const char *WEAPONS_NAME = "Weapons", *VEHICLES_NAME = "Vehicles",
                                *CONSUMABLES_NAME = "Consumables", *EXOSKELETONS_NAME = "Exoskeletons",
                                *LOOTBOXES_NAME = "LootBoxes", *CURRENCIES_NAME = "Currencies",
                                *CLOTHES_NAME = "Clothes", *FARM_PLANT_NAME = "FarmPlants",
                                *FARM_ANIMALS_NAME = "FarmAnimals";

    void Activate();
    void Deactive();
    // Only hands the runlet back; nothing here starts it. Create below passes it to StartRunlet,
    // and another caller has to do the like.
    engine::Runlet CreatePictures() { return CreateItems(); }
    void DestroyControls();
    /// Into a folder for each kind, in place of an older one. `specialID` -1 is none.
    void SaveSpriteAsPng(const engine::Ref<SettingsItem>& item, const engine::Held<engine::Sprite>& sprite,
                         const std::string& heroID, int specialID);
    // Has the shape that PreviewItem::Callback asks for. An entry flips its state before it calls
    // back, so entry.IsSelected() already gives the new state here.
    void OnSelectedItem(PreviewItem& entry);
    std::string GetCategoryName(const engine::Ref<SettingsItem>& item) const;

    // For buttons
    void Create() { StartRunlet(CreatePictures()); }
    void SaveAll();

private:
    void OnObjectCreated() override;
    engine::Runlet CreateItems();
    // Item, framing and model come by value, so the runlet has copies of its own and does not lean
    // on the caller's variables between its steps.
    engine::Runlet CreateItemAndPicture(engine::Ref<SettingsItem> item, PreviewSettings framing,
                                        engine::AssetLink<engine::Blueprint> model);
    void LoadSettingsItems();
    bool CanContinueByLoadType(const engine::Ref<SettingsItem>& item);
    // Static, as it judges the item without the creator's own choices; CanContinueByLoadType is a
    // member and can read them.
    static bool IsPreviewSettingsSet(const engine::Ref<SettingsItem>& item);

    engine::Held<engine::Sprite> CreatePreview(const engine::Ref<engine::Sceneling>& instance,
                                               const PreviewSettings& framing, engine::Vector2 pivot);
    static void SetTransformSettings(const engine::Ref<engine::Sceneling>& instance, const TransformSetting& setting);
    bool CanUseShader(const engine::Ref<SettingsItem>& item) const;

    void InitEnviroment();
    void DeinitializeEnviroment();
    // Both buffers come back by reference from static methods, so they have to outlive the call
    // and do not belong to one creator.
    static const engine::Held<engine::CommandBuffer>& BeforeCommandBuffer();
    static const engine::Held<engine::CommandBuffer>& AfterCommandBuffer();

    engine::Ref<engine::Sceneling> m_SpawnPosition;
    engine::Held<EnviromentSettings> m_EnviromentSettings;
    engine::Held<engine::Blueprint> m_PreviewItemBlueprint;
    engine::Ref<engine::GridLayoutGroup> m_GridLayoutGroup;
    bool m_UseShader = true;
    engine::Held<engine::Shader> m_Shader;
    bool m_CanUseShaderForShip = false;
    engine::Vector2 m_SpriteSize{256, 256}; ///< pixels
    LoadType m_LoadType = LoadType::All;
    SettingsCategory m_SettingsCategory = SettingsCategory::Vehicles;
    bool m_DontDestroyItem = false;
    // This list and the two below start with one entry each, so a creator with untouched settings
    // has a narrow choice and not an empty one.
    engine::List<VehicleCategory> m_VehicleCategories{VehicleCategory::CommonCar};
    engine::List<WeaponCategory> m_WeaponCategories{WeaponCategory::Rifles};
    engine::List<ClothesKind> m_ClothesKinds{ClothesKind::Hat};
    ExportType m_ExportType = ExportType::ExportSprites;
    PreviewSettings m_ExportPreviewSettings;
    engine::List<std::string> m_SelectedItemIDs;
    PreviewSettings m_SelectedCarPreviewSettings;
    bool m_IsTimeScale00001 = false; ///< the game stands still while a model is made
    std::string m_ExportFolder;      ///< beside the game's own files unless set

    engine::Ref<engine::Camera> m_PreviewCamera;
    engine::Ref<engine::Canvas> m_Canvas;
    // Half the height of the view: at 2, a picture 256 pixels high spans 4 metres, which makes 64
    // pixels to the metre.
    float m_DefaultPreviewCameraSize = 0; ///< metres from the middle to the upper edge
    PreviewModelPreparer m_PreviewModelPreparer;
    engine::List<engine::Ref<SettingsItem>> m_SettingsItems;
    engine::List<engine::Ref<PreviewItem>> m_InstantedPreviewItems;
    int m_CreatedCount = 0, m_MissingCount = 0, m_AllCount = 0;
};

}
