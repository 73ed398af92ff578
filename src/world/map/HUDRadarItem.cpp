#include "world/map/HUDRadarItem.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::HUDRadarItem) {}

namespace App {

void HUDRadarItem::Initialize(const engine::Held<engine::Blueprint>& blueprint) {
    Blueprint = blueprint;
    RectFrame = FindComponent<engine::RectTransform>();
    canvasGroup = FindComponent<engine::CanvasGroup>();
    OnInitialize();
}

void HUDRadarItem::Show() {
    Sceneling()->SetActive(true);
    OnShow();
}

void HUDRadarItem::Hide() {
    Sceneling()->SetActive(false);
    OnHide();
}

float HUDRadarItem::GetAlpha() const { return canvasGroup ? canvasGroup->Alpha() : 1; }

void HUDRadarItem::SetAlpha(float alpha) {
    if (canvasGroup) canvasGroup->SetAlpha(alpha);
}

float HUDRadarItem::DistanceFactor(float distance, float minDistance, float maxDistance) {
    return distance <= minDistance ? 1 : engine::Clamp01(1 - distance / maxDistance);
}

class QuestMarkRadarItem final : public HUDRadarItem {
    ENGINE_TYPE(QuestMarkRadarItem)
public:
    void PointTo(engine::Vector2 way) override {
        const engine::Vector2 side = way == engine::Vector2{} ? engine::Vector2{0, -1} : way / way.Length();
        if (side == std::exchange(m_Side, side)) return;
        PlaceDistance();
        m_Pointer->SetAnchoredPosition(m_Badge->AnchoredPosition() + side * m_PointerDistance);
        m_Pointer->Sceneling()->SetLocalEulerAngles({0, 0, std::atan2(side.x, -side.y) * 57.29578f});
    }

private:
    void PlaceDistance() {
        constexpr float Beside = 27, Above = 32; // canvas units from the badge's middle
        const engine::Vector2 opposite{Beside + m_Distance->PreferredSize().x / 2, Above};
        m_Distance->Frame()->SetAnchoredPosition(m_Badge->AnchoredPosition() - m_Side * opposite);
    }
    void OnUpdate(float, float angle) override {
        SetAlpha(AngleFactor(angle, maxVisibleAngle));
        ShowDistance();
    }
    void ShowDistance() {
        constexpr int Shortest = 30, Step = 10; // metres
        const auto camera = ServiceLocator::GetCamera();
        if (!camera) return;
        const float metres = Distance(camera->Sceneling()->Position(), Owner->Target()->Position());
        const int shown = metres < Shortest ? 0 : int(metres) / Step * Step;
        if (shown == std::exchange(m_Metres, shown)) return;
        m_Distance->SetText(shown ? engine::Format(LocalizationManager::GetLocalizedText(DistanceTextID), shown)
                                  : std::string());
        PlaceDistance();
    }

    static constexpr int DistanceTextID = 70028;
    engine::Ref<engine::Text> m_Distance;
    int m_Metres = -1;                                     ///< that it shows
    engine::Ref<engine::RectTransform> m_Badge, m_Pointer; ///< the latter's picture points down
    engine::Vector2 m_Side{0, -1};
    float m_PointerDistance = 28; ///< canvas units between their middles
    float maxVisibleAngle = 120;  ///< degrees
};

}

ENGINE_DESCRIBE(App::QuestMarkRadarItem) {
    ENGINE_FIELD(m_Badge);
    ENGINE_FIELD(m_Pointer);
    ENGINE_FIELD(m_Distance);
    ENGINE_FIELD(m_PointerDistance);
    ENGINE_FIELD(maxVisibleAngle);
}
