#include "activities/shop/previews/PreviewModelCreator.h"

#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/Renderer.h"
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

namespace {

Held<EnviromentSettings> DefaultPreviewLighting() {
    const auto lighting = engine::NewAsset<EnviromentSettings>("Preview lighting");
    lighting->lightingType = LightingType::Preview;
    lighting->sunGradient = lighting->skyGradient =
        engine::Gradient({{0, {1, 1, 1, 1}}, {0.5f, {0.8f, 0.5f, 0.2f, 1}}});
    lighting->ambientGradient = engine::Gradient({{0, {0.4f, 0.5f, 0.8f, 1}}, {1, {1, 1, 1, 1}}});
    return lighting;
}

}

PreviewModelCreator::PreviewModelCreator() = default;
PreviewModelCreator::~PreviewModelCreator() = default;

void PreviewModelCreator::OnInitilize() {
    if (m_IsDontDestroy) {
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

bool PreviewModelCreator::CanCreatePreview(const Ref<SettingsItem>& settingsItem) {
    const auto assets = settingsItem.As<IKeyloadSettingsItem>();
    return assets && !assets->SpriteReference().IsSet() && assets->BlueprintReference().IsSet() &&
           settingsItem.Is<IPreviewSettings>();
}

bool PreviewModelCreator::CanUseShader(const Ref<SettingsItem>& settingsItem) const {
    return m_CanUseShaderForShip || !settingsItem.Is<ShipSettingsItem>();
}

void PreviewModelCreator::Activate() {
    Sceneling()->SetPosition(m_Position);
    Sceneling()->SetActive(true);
    m_PreviewCamera->Sceneling()->SetActive(true);
    if (!m_EnviromentSettings) m_EnviromentSettings = DefaultPreviewLighting();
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
    if (CanUseShader(settingsItem)) UseShader(*model);
    const auto sprite = CreatePreview(*model, framing->PreviewSettings(), pivot);
    m_PreviewModelPreparer.UnprepareItem(settingsItem, model);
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
    model.SetLocalPosition({pose.position.x, pose.position.y, 0});
    return CreateSprite(pivot);
}

Held<engine::Sprite> PreviewModelCreator::CreateSprite(engine::Vector2 pivot) {
    const auto target = engine::NewAsset<engine::Texture>(
        "Preview target",
        engine::TextureInfo{.width = int(m_SpriteSize.x), .height = int(m_SpriteSize.y), .hasDepth = true});
    m_PreviewCamera->SetBackground(engine::Camera::Background::Color);
    m_PreviewCamera->SetBackgroundColor({0, 0, 0, 0});
    m_PreviewCamera->AddCommands(engine::CameraStage::BeforeOpaque, BeforeCommandBuffer);
    m_PreviewCamera->AddCommands(engine::CameraStage::AfterEffects, AfterCommandBuffer);
    m_PreviewCamera->Render(target);
    m_PreviewCamera->RemoveCommands(engine::CameraStage::BeforeOpaque, BeforeCommandBuffer);
    m_PreviewCamera->RemoveCommands(engine::CameraStage::AfterEffects, AfterCommandBuffer);
    const auto sprite = engine::Sprite::Of(engine::Texture::From("Preview", target->ReadPicture(), false));
    sprite->SetPivot(pivot);
    return sprite;
}

void PreviewModelCreator::UseShader(const engine::Sceneling& model) const {
    constexpr float Brightness = 1.1f;
    engine::List<Ref<engine::Renderer>> renderers;
    model.FindAllInChildren(renderers);
    for (const auto& renderer : renderers) {
        const Held<engine::Material> material = renderer->OwnMaterial();
        if (!material) continue;
        if (m_Shader) material->SetShader(m_Shader);
        const engine::Color color = material->MainColor();
        const float value = std::max({color.r, color.g, color.b});
        const auto raise = [&](float channel) { return value > 0 ? channel * Brightness / value : Brightness; };
        material->SetMainColor({raise(color.r), raise(color.g), raise(color.b), color.a});
    }
}

}
