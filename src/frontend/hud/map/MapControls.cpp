#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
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

/// A button of the map's ribbon: centres the map on the icon of its kinds that is nearest to the hero, and with each
/// further press on the next one.
class MapCategoryButton final : public engine::Component {
    ENGINE_TYPE(MapCategoryButton)
public:
    void Focus() {
        const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>();
        const auto hero = FindInParents<MapViewController>()->GameplayDirector()->Player();
        if (!map || !hero) return;
        std::vector<engine::Vector3> places;
        for (const auto& kind : m_Kinds) {
            const auto found = Zt::Map::MapUtility::Icons().find(kind->id);
            if (found == Zt::Map::MapUtility::Icons().end()) continue;
            for (const auto& icon : found->second.icons)
                if (icon.Transform()) places.push_back(icon.Transform()->Position());
        }
        if (places.empty()) return;
        std::ranges::sort(places, {}, [&](engine::Vector3 place) { return Distance(place, hero->Position()); });
        const engine::Vector3 place = places[m_Next++ % places.size()];
        map->SetPosition({place.x, map->Position().y, place.z});
    }

private:
    void OnObjectEnabled() override { m_Next = 0; }

    engine::List<engine::Held<Zt::Map::MapIconDataform>> m_Kinds;
    size_t m_Next = 0; ///< the place that the next press shows, counted from the hero outwards
};

}

ENGINE_DESCRIBE(App::MapPinchToZoomHandler) { ENGINE_FIELD(sensitivity); }
ENGINE_DESCRIBE(App::MapCategoryButton) {
    ENGINE_FIELD(m_Kinds);
    type.Operation("Focus", &MapCategoryButton::Focus);
}
