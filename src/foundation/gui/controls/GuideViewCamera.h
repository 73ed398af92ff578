#pragma once
#include "engine/core/Map.h"
#include "engine/core/Payload.h"
#include "foundation/app/scene/IGameService.h"
#include "foundation/app/scene/SceneObject.h"
#include "foundation/settings/catalogues/PlayersGuide.h"

namespace engine {
class Camera;
class Text;
class Texture;
}

namespace App {

/// Where screens of one kind stand while they are drawn for the guide.
class GuideViewParent final : public engine::Component {
    ENGINE_TYPE(GuideViewParent)
public:
    GuideViewType Type = GuideViewType::None;
};

/// Draws screens as pictures for the players' guide, out of the player's sight. There is one for the whole game; it
/// keeps the pictures until the language changes.
class GuideViewCamera final : public SceneObject, public GameServiceBridge {
    ENGINE_TYPE(GuideViewCamera)
public:
    using SpriteCallback = std::function<void(const engine::Held<engine::Sprite>&)>;

    static engine::Ref<GuideViewCamera> Instance() { return s_Instance; }
    using SceneObject::Initialize, GameServiceBridge::Initialize;
    void Initialize();
    /// Draws the screens of these pages ahead; once for each language.
    void TryGenerateInitialCache(const engine::List<PlayersGuide::Page>& pages);
    /// Calls back now if the picture is there, else in a later frame; never if the screen cannot be loaded.
    void GetRenderedView(const PlayersGuide::Page& page, SpriteCallback onSpriteRendered);
    void ResetCache();

protected:
    int GetOrder() const override { return 5; }
    void OnInitilize() override { Initialize(); }
    /// Each scene begins without subscriptions.
    void OnServiceInitialize(const engine::Ref<IDataProvider>& dataProvider) override;

private:
    void RenderViewToCache(const PlayersGuide::Page& page, SpriteCallback onSpriteRendered);
    void ShowGuideView(GuideViewType viewType, const engine::Ref<engine::Sceneling>& view);
    engine::Held<engine::Sprite> RenderSprite();
    void OnLanguageChanged(const engine::Payload& sender, const engine::Payload& data);

    engine::Ref<engine::Camera> m_camera; ///< off; draws on demand
    engine::Vector2 m_size{1280, 720};    ///< of the pictures, pixels and canvas units
    engine::List<engine::Ref<GuideViewParent>> viewsParents;
    engine::Map<GuideViewType, engine::Held<engine::Sprite>> m_renderedViewsCache;
    bool m_initialCacheCreated = false;
    std::pair<bool, bool> m_Device;           ///< whose keys are in the pictures: keyboard, gamepad
    engine::List<PlayersGuide::Page> m_pages; ///< to draw anew in another language

    static engine::Ref<GuideViewCamera> s_Instance;
};

/// A text of a guide's screen that holds a translated one.
class GuideLocalizedText final : public engine::Component {
    ENGINE_TYPE(GuideLocalizedText)
private:
    void OnObjectEnabled() override;

    int localizeID = 0; ///< text
    std::string text;   ///< {0} stands for the translated one
    engine::Ref<engine::Text> m_text;
};

}
