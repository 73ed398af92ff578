#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref, engine::Vector3;

/// What people near the camera say, above their heads. Of those who talk to each other, the last one's line is shown.
class SpokenLines final : public engine::Component {
    ENGINE_TYPE(SpokenLines)
private:
    static constexpr float Reach = 14, FullyShownWithin = 9; ///< metres from the camera
    static constexpr float Conversation = 3.5f;              ///< metres between people who talk to each other
    static constexpr float LettersPerSecond = 14;

    struct Line {
        Ref<engine::Text> label;
        Ref<engine::Sceneling> speaker;
        Ref<Agent> agent; ///< the same; none for those who only stand there
        float left = 0;   ///< seconds
    };

    void OnObjectCreated() override {
        for (const auto& label : m_Labels) m_Lines.Add({label, {}, {}, 0});
        for (Line& line : m_Lines) End(line);
    }
    void OnObjectEnabled() override { ServiceLocator::SubscribeMessage(Speech::Said, this, &SpokenLines::OnSaid); }
    void OnObjectDisabled() override { ServiceLocator::UnsubscribeMessage(Speech::Said, this, &SpokenLines::OnSaid); }

    void OnSaid(const engine::Payload& sender, const engine::Payload& text) {
        const auto speaker = sender.As<engine::Sceneling>();
        const auto camera = ServiceLocator::GetCamera();
        const auto words = text.ValueOr<std::string>({});
        if (!speaker || !camera || words.empty() || m_Lines.IsEmpty() ||
            Distance(camera->Sceneling()->Position(), speaker->Position()) > Reach)
            return;
        for (Line& line : m_Lines)
            if (line.speaker && Distance(line.speaker->Position(), speaker->Position()) < Conversation) End(line);
        Line& line = *std::ranges::min_element(m_Lines, {}, &Line::left);
        line.speaker = speaker;
        line.agent = speaker->FindComponent<Agent>();
        const auto letters = std::ranges::count_if(words, [](char byte) { return (byte & 0xc0) != 0x80; });
        line.left = 2 + float(letters) / LettersPerSecond;
        line.label->SetText(words);
    }

    void OnLateFrame(float deltaTime) override {
        const auto camera = ServiceLocator::GetCamera();
        for (Line& line : m_Lines) {
            if (!line.speaker) continue;
            if ((line.left -= deltaTime) <= 0 || !line.speaker->IsActive() || (line.agent && !line.agent->IsAlive())) {
                End(line);
                continue;
            }
            const float alpha = camera && engine::Time::Scale() > 0.5f ? Place(line, *camera) : 0;
            line.label->Sceneling()->SetActive(alpha > 0);
            line.label->SetColor({1, 1, 1, alpha});
        }
    }

    /// How visible it is there.
    float Place(const Line& line, const engine::Camera& camera) const {
        constexpr float AboveHead = 0.32f;   // metres
        constexpr float Height = 1.7f;       // metres
        constexpr float NearlyInView = 0.2f; // widths of the picture, beside it
        const auto head = line.agent ? line.agent->Animator()->Bone(engine::HumanBone::Head) : nullptr;
        const Vector3 mouth = head ? head->Position() : line.speaker->Position() + Vector3::Up * Height;
        const Vector3 point = camera.WorldToScreen(mouth + Vector3::Up * AboveHead);
        const float distance = Distance(camera.Sceneling()->Position(), mouth);
        const float scale = engine::Canvas::Of(line.label->Sceneling())->ScaleFactor();
        const float margin = line.label->PreferredSize().x / 2 * scale;
        const float width = float(engine::Window::Width()), right = width - margin;
        line.label->Sceneling()->SetPosition(
            {right > margin ? std::clamp(point.x, margin, right) : point.x, AboveHealthBar(point, margin, scale), 0});
        const float beside = std::max(-point.x, point.x - width) / width;
        return point.z > 0 && beside < NearlyInView
                   ? std::clamp((Reach - distance) / (Reach - FullyShownWithin), 0.0f, 1.0f)
                   : 0;
    }

    /// The height of a line that would lie over the health of the hero's opponent, or over that of his neighbour.
    float AboveHealthBar(Vector3 point, float margin, float scale) const {
        constexpr float HalfWidth = 55, Distance = 10, LineHeight = 30; // on the canvas
        if (!m_HealthBar || m_HealthBar->Alpha() <= 0) return point.y;
        const Vector3 bar = m_HealthBar->Sceneling()->Position();
        const bool isTouching = std::abs(bar.x - point.x) < margin + HalfWidth * scale &&
                                bar.y > point.y - Distance * scale && bar.y < point.y + LineHeight * scale;
        return isTouching ? bar.y + Distance * scale : point.y;
    }

    static void End(Line& line) {
        line.speaker = {};
        line.left = 0;
        line.label->Sceneling()->SetActive(false);
    }

    engine::List<Ref<engine::Text>> m_Labels;
    Ref<engine::CanvasGroup> m_HealthBar; ///< of the hero's opponent
    engine::List<Line> m_Lines;
};

/// What the hero has to say when a message comes. He does not repeat himself, and talks little.
class HeroRemark final : public engine::Component {
    ENGINE_TYPE(HeroRemark)
private:
    static constexpr double Silence = 75; ///< seconds between two remarks of any kind

    void OnObjectEnabled() override {
        ServiceLocator::SubscribeMessage(engine::Name(m_Message), this, &HeroRemark::OnMessage);
    }
    void OnObjectDisabled() override {
        ServiceLocator::UnsubscribeMessage(engine::Name(m_Message), this, &HeroRemark::OnMessage);
    }
    void OnMessage(const engine::Payload&, const engine::Payload& data) {
        const auto vehicle = data.As<VehicleComponents>();
        if (vehicle && !vehicle->IsStolen) return; // nothing to say about his own
        const auto app = ServiceLocator::Get<MvcApp>(false);
        const auto director = app ? app->GameplayDirector() : nullptr;
        const double silence = engine::Time::Now() - s_LastTime;
        if (!director || m_Said >= m_Count || (silence >= 0 && silence < Silence)) return;
        s_LastTime = engine::Time::Now();
        if (const auto hero = director->Player()) Speech::Say(hero->Sceneling(), m_FirstTextID + m_Said++);
    }

    static inline double s_LastTime = -Silence; ///< game time
    std::string m_Message;
    int m_FirstTextID = 0, m_Count = 0;
    int m_Said = 0;
};

}

ENGINE_DESCRIBE(App::SpokenLines) {
    ENGINE_FIELD(m_Labels);
    ENGINE_FIELD(m_HealthBar);
}
ENGINE_DESCRIBE(App::HeroRemark) {
    ENGINE_FIELD(m_Message);
    ENGINE_FIELD(m_FirstTextID);
    ENGINE_FIELD(m_Count);
}
