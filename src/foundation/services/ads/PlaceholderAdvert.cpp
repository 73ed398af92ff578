#include "engine/core/Describe.h"
#include "engine/platform/Adverts.h"
#include "engine/scene/Component.h"

namespace App {

/// What the player sees of a full-screen advert and of the banner. The local advert service has no pictures of its own:
/// it only freezes the loop after the frame in which a full-screen advert opens.
class PlaceholderAdvert final : public engine::Component {
    ENGINE_TYPE(PlaceholderAdvert)
private:
    void OnObjectCreated() override { engine::Adverts::Told().Add(this, &PlaceholderAdvert::OnAdvertNews); }
    void OnAdvertNews(engine::AdvertKind, engine::AdvertNews news) {
        if (news == engine::AdvertNews::Opened || news == engine::AdvertNews::Closed)
            m_Screen->SetActive(news == engine::AdvertNews::Opened);
    }
    void OnFrame(float) override { m_Banner->SetActive(engine::Adverts::IsBannerShown()); }

    engine::Ref<engine::Sceneling> m_Screen, m_Banner;
};

}

ENGINE_DESCRIBE(App::PlaceholderAdvert) {
    ENGINE_FIELD(m_Screen);
    ENGINE_FIELD(m_Banner);
}
