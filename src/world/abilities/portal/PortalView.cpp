/*
 * Draws the picture seen through a portal with a second camera, posed relative to the other portal
 * as the player's camera is to this one. StartRendering creates the texture on first use and
 * switches the camera's object on; the event raised on creation lets PortalMesh put the texture
 * into its material. OnLateFrame then keeps pose, lens and effects matched to the player's camera.
 */
#include "world/abilities/portal/PortalView.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

ENGINE_DESCRIBE_ENUM(App::PortalView::Resolution) {
    type.values = {{"Low", 256}, {"Medium", 512}, {"High", 1024}, {"VeryHigh", 2048}};
}

ENGINE_DESCRIBE(App::PortalView) {
    ENGINE_FIELD(portalViewCamera);
    ENGINE_FIELD(portalViewResolution);
    ENGINE_FIELD(portalRoot1);
    ENGINE_FIELD(portalRoot2);
    type.Order(engine::Hook::LateFrame, 10000); // after everything that moves the player's camera
}

ENGINE_DESCRIBE(App::PortalMesh) {
    ENGINE_FIELD(viewTextureName);
    ENGINE_FIELD(view);
    ENGINE_FIELD(materialId);
}

namespace App {

using engine::Camera, engine::Log, engine::Name, engine::NewAsset, engine::Quaternion, engine::Renderer,
    engine::ShaderValues, engine::Texture, engine::TextureInfo, engine::Vector3;

void PortalView::OnFirstFrame() {
    if (portalViewCamera->Sceneling()->Parent() != portalRoot2)
        Log::Error("portalViewCamera {0} must be child of portalRoot2 {1}", portalViewCamera->Sceneling()->Name(),
                   portalRoot2->Name());
}

void PortalView::StartRendering() {
    if (!renderTexture) CreateRT(); // not before a portal is seen: a game that draws nothing needs none
    portalViewCamera->Sceneling()->SetActive(true);
}

void PortalView::StopRendering() {
    // Also reached from OnObjectDisabled, when the camera may already be gone.
    if (portalViewCamera) portalViewCamera->Sceneling()->SetActive(false);
}

void PortalView::CreateRT() {
    // The enum's values are themselves the side in pixels, so High gives 1024 by 1024; a new value
    // has to be a usable size as well.
    const int side = int(portalViewResolution);
    renderTexture = NewAsset<Texture>("portal view", TextureInfo{.width = side, .height = side, .hasDepth = true});
    portalViewCamera->SetTarget(renderTexture);
    portalViewCamera->SetEnabled(true);
    OnRenderTextureChanged.Raise();
}

void PortalView::OnLateFrame(float) {
    if (!playerCamera) return;
    const auto eye = playerCamera->Sceneling();
    // An eye at (1, 0, -3) relative to portalRoot1 puts the view camera at (1, 0, -3) relative to
    // portalRoot2. No half turn is added, unlike in PortalTransition, so the two roots must face
    // opposite ways with respect to their surfaces. The sign of z also tells on which side the eye
    // is, which turns the clip plane's normal away from it.
    const Vector3 localPosition = portalRoot1->PointToLocal(eye->Position());
    const Quaternion localRotation = portalRoot1->Rotation().Inverse() * eye->Rotation();
    portalViewCamera->Sceneling()->SetPose(portalRoot2->PointToWorld(localPosition),
                                           portalRoot2->Rotation() * localRotation);
    portalViewCamera->SetAspect(playerCamera->Aspect());
    portalViewCamera->SetFieldOfView(playerCamera->FieldOfView());
    // The copy brings the player's bloom and vignette along, so they have to be zeroed after it in
    // each frame.
    portalViewCamera->Effects() = playerCamera->Effects();
    portalViewCamera->Effects().bloom = portalViewCamera->Effects().vignette = 0; // the player's camera adds these
    // The camera stands behind the other portal: what lies between the two must not be drawn.
    portalViewCamera->SetClipPlane(
        Camera::ClipPlane{portalRoot2->Position(), portalRoot2->Forward() * (localPosition.z > 0 ? -1.0f : 1.0f)});
}

void PortalView::OnObjectDestroyed() {
    // Takes the camera off the texture before this component lets go of it.
    if (portalViewCamera) portalViewCamera->SetTarget({});
}

// Subscribes at creation because the event comes just when a texture is made; a listener added
// later would miss it and show no view.
void PortalMesh::OnObjectCreated() { view->OnRenderTextureChanged.Add(this, &PortalMesh::ShowView); }

void PortalMesh::ShowView() {
    ShaderValues& values = FindComponent<Renderer>()->OwnMaterial(materialId)->Values();
    values.SetTexture(Name(viewTextureName), view->RenderTexture());
    values.SetFloat("_HasView", 1);
}

}
