/*
 * Turns guide screens into sprites and caches them by view type. A request is answered from the
 * cache or loads the screen's blueprint, places it under the matching GuideViewParent, renders it
 * with a disabled camera and destroys it. A change of language or input device drops the cache,
 * because texts and key hints are part of the pictures. GuideLocalizedText fills in the translated
 * texts when a screen is enabled.
 */
#include "foundation/gui/controls/GuideViewCamera.h"
#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/TargetPool.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/input/hints/InputHelper.h"
#include "foundation/input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::GuideViewParent) { ENGINE_FIELD(Type); }
ENGINE_DESCRIBE(App::GuideViewCamera) {
    ENGINE_FIELD(m_camera);
    ENGINE_FIELD(m_size);
}
ENGINE_DESCRIBE(App::GuideLocalizedText) {
    ENGINE_FIELD(localizeID);
    ENGINE_FIELD(text);
}

namespace App {

using engine::Ref;

Ref<GuideViewCamera> GuideViewCamera::s_Instance;

void GuideViewCamera::Initialize() {
    // A repeated call on the kept instance does nothing, while a second instance destroys itself.
    if (s_Instance == this) return;
    if (s_Instance) return Sceneling()->Destroy();
    s_Instance = this;
    Sceneling()->SetParent({});
    Sceneling()->SetLocalScale(engine::Vector3::One);
    Sceneling()->FindAllInChildren(viewsParents);
    // Kept off so that it does not draw every frame; RenderSprite calls Render on it directly.
    m_camera->SetEnabled(false);
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void GuideViewCamera::OnServiceInitialize(const Ref<IDataProvider>&) {
    ServiceLocator::GetInput(); // the first look-up in a scene enables messages
    ServiceLocator::SubscribeMessage(MessageID::GUI::LanguageChanged, this, &GuideViewCamera::OnLanguageChanged);
}

void GuideViewCamera::TryGenerateInitialCache(const engine::List<PlayersGuide::Page>& pages) {
    if (m_initialCacheCreated) return;
    m_initialCacheCreated = true;
    m_pages = pages;
    for (const PlayersGuide::Page& page : m_pages)
        if (page.ViewRef().IsSet()) RenderViewToCache(page, {});
}

void GuideViewCamera::GetRenderedView(const PlayersGuide::Page& page, SpriteCallback onSpriteRendered) {
    const std::pair device{InputHelperManager::IsKeyboard(), InputHelperManager::IsGamepad()};
    // The exchange stores the present devices and compares the former ones. After a change all
    // pictures go, and each page is drawn again when it is next asked for.
    if (std::exchange(m_Device, device) != device) m_renderedViewsCache.Clear();
    const auto* cached = m_renderedViewsCache.Find(page.ViewType());
    if (!cached) return RenderViewToCache(page, std::move(onSpriteRendered));
    if (onSpriteRendered) onSpriteRendered(*cached);
}

void GuideViewCamera::RenderViewToCache(const PlayersGuide::Page& page, SpriteCallback onSpriteRendered) {
    engine::Blueprint::InstantiateAsync(page.ViewRef().address, this)
        .Then(this,
              [this, type = page.ViewType(), tell = std::move(onSpriteRendered)](const Ref<engine::Sceneling>& view) {
                  if (!view) return;
                  // Several requests for one type can be loading at once. The first to finish
                  // draws the picture; the others find it here, destroy their own copy of the
                  // screen and still call back.
                  if (!m_renderedViewsCache.Find(type)) {
                      ShowGuideView(type, view);
                      m_renderedViewsCache.Set(type, RenderSprite());
                  }
                  // Only after RenderSprite, which needs the screen standing under its parent.
                  view->Destroy();
                  if (tell) tell(m_renderedViewsCache[type]);
              });
}

void GuideViewCamera::ShowGuideView(GuideViewType viewType, const Ref<engine::Sceneling>& view) {
    for (const Ref<GuideViewParent>& parent : viewsParents) {
        const bool isIts = parent->Type == viewType;
        // Parents of other types are switched off, so that what stands under them stays out of the
        // picture.
        parent->Sceneling()->SetActive(isIts);
        if (!isIts) continue;
        view->SetParent(parent->Sceneling(), false);
        view->SetLocalPose({}, {}, engine::Vector3::One);
        engine::List<Ref<InputHelper>> keys;
        view->FindAllInChildren(keys);
        // The picture is taken right after this, within the same call, so a fade would get no
        // frames in which to finish.
        for (const auto& key : keys) key->FinishFading();
    }
}

engine::Held<engine::Sprite> GuideViewCamera::RenderSprite() {
    engine::TextureInfo info{.width = int(m_size.x), .height = int(m_size.y)};
    // The sprite keeps this texture. The pooled target is only borrowed for drawing, so its pixels
    // are copied over, and both are made from the same info to match in size.
    const auto picture = engine::NewAsset<engine::Texture>("guide view", info);
    info.hasDepth = true; // only while it is drawn
    const auto target = engine::TargetPool::Take(info);
    m_camera->Render(target);
    engine::Device::Copy({.color = target.Get()}, {.color = picture.Get()});
    return engine::Sprite::Of(picture);
}

void GuideViewCamera::ResetCache() {
    m_renderedViewsCache.Clear();
    // Without this TryGenerateInitialCache would return at once and draw nothing.
    m_initialCacheCreated = false;
    // Passes a copy, since the call assigns its argument to m_pages.
    TryGenerateInitialCache(engine::List(m_pages));
}

void GuideViewCamera::OnLanguageChanged(const engine::Payload&, const engine::Payload&) { ResetCache(); }

void GuideLocalizedText::OnObjectEnabled() {
    m_text = FindComponent<engine::Text>();
    // An empty pattern leaves the text as it is. With the pattern "{0}:" and the translation
    // "Jump" it becomes "Jump:".
    if (m_text && !text.empty())
        m_text->SetText(engine::Format(text, LocalizationManager::GetLocalizedText(localizeID)));
}

}
