/*
 * Turns a record's blueprint into a sprite: the model is instantiated, posed under
 * m_SpawnPosition, rendered once by the preview camera and destroyed. The public CreatePreview
 * activates the service if needed, loads and prepares the model, then hands it to the private
 * overload, which frames it and calls PreviewPicture::Take. Activate has to run before a picture
 * is taken, since it places the service and records the two command buffers that Take plays. The
 * service then stays on until Deactivate, so a row of pictures needs a single setup.
 */
#include "activities/shop/previews/PreviewModelCreator.h"

#include "activities/shop/previews/PreviewPicture.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/CommandBuffer.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/rendering/voxel/EnviromentSettings.h"

ENGINE_DESCRIBE(App::PreviewModelCreator) {
    ENGINE_FIELD(m_PreviewCamera);
    ENGINE_FIELD(m_Position);
    ENGINE_FIELD(m_SpawnPosition);
    ENGINE_FIELD(m_EnviromentSettings);
    ENGINE_FIELD(m_Shader);
    ENGINE_FIELD(m_CanUseShaderForShip);
    ENGINE_FIELD(m_SpriteSize);
    ENGINE_FIELD(m_IsDontDestroy);
}

namespace App {

using engine::Held, engine::Ref;

PreviewModelCreator::PreviewModelCreator() = default;
PreviewModelCreator::~PreviewModelCreator() = default;

void PreviewModelCreator::OnInitilize() {
    if (m_IsDontDestroy) {
        // One instance is kept across scene changes. A later copy that finds another one kept
        // unregisters and destroys itself, and returns before it can be handed over as well.
        const auto kept = DontDestroyOnLoadManager::GetComponent<PreviewModelCreator>();
        if (kept && kept != this) {
            scene->UnregisterSceneObject(this);
            return Sceneling()->Destroy();
        }
        Sceneling()->SetParent({});
        DontDestroyOnLoadManager::DontDestroyOnLoad(this);
    }
    Sceneling()->SetActive(false);
}

// CreatePreview does not repeat the sprite test, so a record with a picture of its own would still
// be rendered if passed to it.
bool PreviewModelCreator::CanCreatePreview(const Ref<SettingsItem>& settingsItem) {
    const auto assets = settingsItem.As<IKeyloadSettingsItem>();
    return assets && !assets->SpriteReference().IsSet() && assets->BlueprintReference().IsSet() &&
           settingsItem.Is<IPreviewSettings>();
}

// Where this is false, Brighten is skipped as a whole, so a ship keeps its own colours as well as
// its own shaders.
bool PreviewModelCreator::CanUseShader(const Ref<SettingsItem>& settingsItem) const {
    return m_CanUseShaderForShip || !settingsItem.Is<ShipSettingsItem>();
}

void PreviewModelCreator::Activate() {
    Sceneling()->SetPosition(m_Position);
    Sceneling()->SetActive(true);
    m_PreviewCamera->Sceneling()->SetActive(true);
    if (!m_EnviromentSettings) m_EnviromentSettings = PreviewPicture::DefaultLighting();
    BeforeCommandBuffer = engine::NewAsset<engine::CommandBuffer>("Preview lighting");
    m_EnviromentSettings->SetLighting(m_EnviromentSettings->sunDirection, BeforeCommandBuffer);
    // Recorded now, so that the first picture already gives the world its lighting back.
    AfterCommandBuffer = engine::NewAsset<engine::CommandBuffer>("Lighting before the preview");
    EnviromentSettings::PopLighting(AfterCommandBuffer);
    m_IsActivate = true;
}

void PreviewModelCreator::Deactivate() {
    m_PreviewCamera->Sceneling()->SetActive(false);
    Sceneling()->SetActive(false);
    m_IsActivate = false;
}

Held<engine::Sprite> PreviewModelCreator::CreatePreview(const Ref<SettingsItem>& settingsItem, engine::Vector2 pivot) {
    if (!m_IsActivate) Activate();
    const auto assets = settingsItem.As<IKeyloadSettingsItem>();
    const auto framing = settingsItem.As<IPreviewSettings>();
    const auto blueprint = assets && framing ? assets->BlueprintReference().Load() : Held<engine::Blueprint>();
    if (!blueprint) return {};

    const auto model = blueprint->InstantiateForDisplay();
    m_PreviewModelPreparer.PrepareItem(settingsItem, model);
    if (CanUseShader(settingsItem)) PreviewPicture::Brighten(*model, m_Shader);
    const auto sprite = CreatePreview(*model, framing->PreviewSettings(), pivot);
    m_PreviewModelPreparer.UnprepareItem(settingsItem, model);
    // Hidden first, so that it cannot get into the next picture even if the destruction takes
    // effect later.
    model->SetActive(false);
    model->Destroy();
    return sprite;
}

Held<engine::Sprite> PreviewModelCreator::CreatePreview(engine::Sceneling& model, const PreviewSettings& settings,
                                                        engine::Vector2 pivot) {
    const PreviewModelSettings& framing = settings.m_PreviewDiscountSettings;
    const TransformSetting& pose = framing.m_TransformSetting;
    m_PreviewCamera->SetOrthographicSize(float(framing.m_CameraSize));
    model.SetParent(m_SpawnPosition);
    model.Rotate(pose.rotation);
    model.SetLocalScale(pose.scale);
    // The authored depth is dropped: (2, 1, 7) becomes (2, 1, 0). An orthographic camera draws a
    // model equally large at every distance, so x, y and the camera size do the framing.
    model.SetLocalPosition({pose.position.x, pose.position.y, 0});
    return PreviewPicture::Take(*m_PreviewCamera, m_SpriteSize, pivot, BeforeCommandBuffer, AfterCommandBuffer);
}

}
