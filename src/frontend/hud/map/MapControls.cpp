#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizedText.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/touch/ScreenPad.h"
#include "world/characters/PlayerAgent.h"
#include "world/map/CityMapRenderers.h"
#include "world/map/MapView.h"

namespace App {

/// Zooms the map of the controller beside it with two fingers.
class MapPinchToZoomHandler final : public engine::Component {
    ENGINE_TYPE(MapPinchToZoomHandler)
private:
    static constexpr float SmallestPinch = 0.1f; ///< pixels

    void OnObjectCreated() override { m_Controller = FindComponent<IZoomableMap>(); }
    void OnFrame(float) override { HandlePinch(); }

    void HandlePinch() const {
        const auto& touches = engine::Input::Touches();
        if (touches.Count() != 2) return;
        const engine::Touch &a = touches[0], &b = touches[1];
        if (!IsTouchInsideScreenPad(a.position) || !IsTouchInsideScreenPad(b.position)) return;
        const float delta =
            ((a.position - a.delta) - (b.position - b.delta)).Length() - (a.position - b.position).Length();
        if (std::abs(delta) > SmallestPinch) m_Controller->ZoomMap(delta * sensitivity);
    }

    bool IsTouchInsideScreenPad(engine::Vector2 point) const {
        if (!m_Controller || !m_Controller->ScreenPad()) return false;
        return m_Controller->ScreenPad()->FindComponent<engine::RectTransform>()->WorldRect().Contains(point);
    }

    float sensitivity = 0.01f; ///< zoom per pixel
    engine::Ref<IZoomableMap> m_Controller;
};

/// A button of the map's ribbon: centres the map on the goal, if its kinds have one, else on the icon that is nearest
/// to the hero, and with each further press on the next one. It rings that icon, and shows what kind it is.
class MapCategoryButton final : public engine::Component {
    ENGINE_TYPE(MapCategoryButton)
public:
    struct Kind {
        ENGINE_RECORD(Kind)
        engine::Held<Zt::Map::MapIconDataform> icon;
        int nameID = 0; ///< text
        bool isGoal = false;
    };

    void Focus() {
        const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>();
        const auto hero = FindInParents<MapViewController>()->GameplayDirector()->Player();
        if (!map || !hero) return;
        std::vector<std::pair<engine::Ref<engine::Sceneling>, const Kind*>> places;
        for (const Kind& kind : m_Kinds) {
            const auto found = Zt::Map::MapUtility::Icons().find(kind.icon->id);
            if (found == Zt::Map::MapUtility::Icons().end()) continue;
            for (const auto& icon : found->second.icons)
                if (icon.Transform()) places.emplace_back(icon.Transform(), &kind);
        }
        if (places.empty()) return;
        std::ranges::stable_sort(places, {}, [&](const auto& place) {
            return std::pair(!place.second->isGoal, Distance(place.first->Position(), hero->Position()));
        });
        const auto& [object, kind] = places[m_Next++ % places.size()];
        map->SetPosition({object->Position().x, map->Position().y, object->Position().z});
        for (const auto& button : Sceneling()->Parent()->Children())
            if (const auto other = button->FindComponent<MapCategoryButton>()) other->Release();
        Show(*kind);
        m_ChosenMark->SetActive(true);
        m_Ring = Zt::Map::NativeMapIcon(m_RingKind, object);
        m_Ring.OnEnable();
    }

private:
    void OnObjectEnabled() override { m_Next = 0; }
    void OnObjectDisabled() override { Release(); }

    void Release() {
        m_Ring.OnDisable();
        m_Ring = {};
        m_ChosenMark->SetActive(false);
        Show({m_Kinds.First().icon, m_NameID});
    }
    void Show(const Kind& kind) {
        m_Picture->SetSprite(kind.icon->sprite);
        m_Name->SetTextID(kind.nameID);
        m_Name->ReloadText();
    }

    engine::List<Kind> m_Kinds; ///< the first one's picture stands for all
    int m_NameID = 0;           ///< text, of all together
    engine::Held<Zt::Map::MapIconDataform> m_RingKind;
    engine::Ref<engine::Image> m_Picture;
    engine::Ref<LocalizedText> m_Name;
    engine::Ref<engine::Sceneling> m_ChosenMark;
    Zt::Map::NativeMapIcon m_Ring; ///< around the icon that it has found
    size_t m_Next = 0;             ///< the place that the next press shows, counted from the hero outwards
};

}

ENGINE_DESCRIBE(App::MapPinchToZoomHandler) { ENGINE_FIELD(sensitivity); }
ENGINE_DESCRIBE(App::MapCategoryButton::Kind) {
    ENGINE_FIELD(icon);
    ENGINE_FIELD(nameID);
    ENGINE_FIELD(isGoal);
}
ENGINE_DESCRIBE(App::MapCategoryButton) {
    ENGINE_FIELD(m_Kinds);
    ENGINE_FIELD(m_NameID);
    ENGINE_FIELD(m_RingKind);
    ENGINE_FIELD(m_Picture);
    ENGINE_FIELD(m_Name);
    ENGINE_FIELD(m_ChosenMark);
    type.Operation("Focus", &MapCategoryButton::Focus);
}
