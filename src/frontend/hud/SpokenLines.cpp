#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/OfRun.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "frontend/hud/OccupiedPlaces.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/combat/guns/ShotController.h"
#include "world/gui/HeroPicture.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref, engine::Vector3;

/// What people near the camera say, above their heads. Of those who talk to each other, the last one's line is shown.
class SpokenLines final : public engine::Component {
    ENGINE_TYPE(SpokenLines)
private:
    static constexpr float Reach = Speech::Reach, FullyShownWithin = 12; ///< metres from the camera
    static constexpr float Conversation = 3.5f; ///< metres between people who talk to each other
    static constexpr float LettersPerSecond = 18;
    static constexpr float FadeSpeed = 6; ///< a second

    struct Line {
        Ref<engine::Text> label;
        Ref<engine::Image> backing; ///< keeps the words readable over any scene
        Ref<engine::Sceneling> speaker;
        Ref<Agent> agent; ///< the same; none for those who only stand there
        float left = 0;   ///< seconds
        bool isKept = false;
        float alpha = 0;
        engine::Vector2 aside; ///< pixels from its place above the head, where the interface lies there
    };

    void OnObjectCreated() override {
        for (int i = 0; i < m_Labels.Count(); ++i) m_Lines.Add({.label = m_Labels[i], .backing = m_Backings[i]});
        for (Line& line : m_Lines) End(line);
    }
    void OnObjectEnabled() override {
        Speech::Said().Add(this, &SpokenLines::Show);
        ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &SpokenLines::OnViewChanged);
    }
    void OnObjectDisabled() override {
        Speech::Said().Remove(this, &SpokenLines::Show);
        ServiceLocator::UnsubscribeMessage(MessageID::GUI::ViewChanged, this, &SpokenLines::OnViewChanged);
    }

    /// The game stands still in a dialogue. What was said before it must not come again after it. It also stands still
    /// while a quest's result is told, but then the giver speaks.
    void OnViewChanged(const engine::Payload&, const engine::Payload& view) {
        const auto shown = view.ValueOr(PanelType::Unknown);
        m_IsResult = shown == PanelType::QuestCompleted || shown == PanelType::QuestFailed;
        if (shown != PanelType::QuestNotification && !m_IsResult) return;
        for (Line& line : m_Lines)
            if (!line.isKept) End(line);
    }

    void Show(const Ref<engine::Sceneling>& speaker, const std::string& words, bool isKept) {
        const auto camera = ServiceLocator::GetCamera();
        if (!speaker || !camera || words.empty() || m_Lines.IsEmpty() ||
            Distance(camera->Sceneling()->Position(), speaker->Position()) > Reach)
            return;
        if (m_Lines.Find([&](const Line& line) { return line.isKept && line.speaker == speaker; })) return;
        for (Line& line : m_Lines)
            if (line.speaker && !line.isKept && Distance(line.speaker->Position(), speaker->Position()) < Conversation)
                End(line);
        Line& line = *std::ranges::min_element(m_Lines, {}, &Line::left);
        line.speaker = speaker;
        line.isKept = isKept;
        line.agent = speaker->FindComponent<Agent>();
        const auto letters = std::ranges::count_if(words, [](char byte) { return (byte & 0xc0) != 0x80; });
        line.left = 2 + float(letters) / LettersPerSecond;
        line.label->SetText(words);
    }

    void OnLateFrame(float deltaTime) override {
        if (m_IsResult) deltaTime = engine::Time::UnscaledDelta();
        const auto camera = ServiceLocator::GetCamera();
        if (!m_Lines.Find([](const Line& line) { return bool(line.speaker); })) return;
        const auto markers = OccupiedPlaces::Markers();
        m_Places.assign(markers.begin(), markers.end());
        for (const engine::Rect& place : {HeroPicture(), Target()})
            if (place.width > 0) m_Places.push_back(place);
        for (Line& line : m_Lines) {
            if (!line.speaker) continue;
            if (!m_IsResult) line.left -= deltaTime; // he may take his time there
            if (line.left <= 0 || !line.speaker->IsActive() || (line.agent && !line.agent->IsAlive())) {
                End(line);
                continue;
            }
            const bool isPlaying = camera && (m_IsResult || engine::Time::Scale() > 0.5f);
            const float visible = isPlaying ? Place(line, *camera, deltaTime) : 0;
            line.alpha = isPlaying ? engine::MoveTowards(line.alpha, visible, FadeSpeed * deltaTime) : 0;
            line.label->Sceneling()->SetActive(line.alpha > 0);
            line.label->SetColor({1, 1, 1, line.alpha});
            line.backing->Sceneling()->SetActive(line.alpha > 0);
            line.backing->SetColor(
                {m_BackingColor.r, m_BackingColor.g, m_BackingColor.b, m_BackingColor.a * line.alpha});
        }
    }

    /// What the hero aims at, with a gun or a power. Empty while he uses neither.
    engine::Rect Target() const {
        constexpr engine::Vector2 Size{240, 200}; // canvas units
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto player = director ? director->Player() : nullptr;
        if (!player || !director->Crosshair()) return {};
        const auto isRunning = [](const auto& one) { return one && one->IsRunning(); };
        if (!(player->ShotController() && player->ShotController()->Running()) &&
            !std::ranges::any_of(player->AbilityManager()->ActiveAbilities(), isRunning))
            return {};
        const engine::Vector2 size = Size * engine::Canvas::Of(m_Labels[0]->Sceneling())->ScaleFactor();
        const Vector3 middle = director->Crosshair()->Position();
        return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
    }

    /// How visible it is there: not at all when its speaker is beyond the picture, or behind the interface.
    float Place(Line& line, const engine::Camera& camera, float deltaTime) {
        constexpr float AboveHead = 0.32f;      // metres
        constexpr float HalfAFace = 0.2f;       // metres
        constexpr float BesideHero = 0.4f;      // metres
        constexpr float Height = 1.7f;          // metres
        constexpr float Farthest = 110;         // canvas units from its place above the head
        constexpr float Following = 12;         // a second
        constexpr engine::Vector2 Margin{8, 8}; // canvas units: what floats there moves on while the line follows
        const auto head = line.agent ? line.agent->Animator()->Bone(engine::HumanBone::Head) : nullptr;
        const Vector3 mouth = head ? head->Position() : line.speaker->Position() + Vector3::Up * Height;
        const engine::Vector2 screen = engine::Canvas::ScreenSize();
        const Vector3 face = camera.WorldToScreen(mouth);
        Vector3 point = camera.WorldToScreen(mouth + Vector3::Up * AboveHead);
        if (face.z <= 0 || !engine::Rect{0, 0, screen.x, screen.y}.Contains({face.x, face.y})) return 0;

        const float scale = engine::Canvas::Of(line.label->Sceneling())->ScaleFactor();
        const float width = std::min(line.label->PreferredSize().x, line.label->Frame()->Width());
        const engine::Vector2 size = (engine::Vector2{width, line.label->Layout().size.y} + Margin * 2) * scale;
        const float metre = (point.y - face.y) / AboveHead; // pixels
        if (line.agent.Is<PlayerAgent>())                   // above his head is what he looks at
            point = {face.x - size.x / 2 - metre * BesideHero, face.y, point.z};
        const engine::Rect wanted{point.x - size.x / 2, point.y - Margin.y * scale, size.x, size.y};
        const float half = metre * HalfAFace;
        m_Places.push_back({face.x - half, face.y - half, half * 2, half * 2}); // he is not hidden by what he says
        const auto way = OccupiedPlaces::WayOut(wanted, Farthest * scale, m_Places);
        if (way) {
            line.aside = line.alpha > 0 ? engine::Lerp(line.aside, *way, 1 - std::exp(-Following * deltaTime)) : *way;
            const engine::Rect there{wanted.x + line.aside.x, wanted.y + line.aside.y, size.x, size.y};
            constexpr float Touch = 1;                                              // pixel
            if (!OccupiedPlaces::WayOut(there, Touch, m_Places)) line.aside = *way; // he, or a star, moves faster
        }
        m_Places.pop_back();
        if (!way) return 0; // and it fades where it is
        m_Places.push_back({wanted.x + way->x, wanted.y + way->y, size.x, size.y});
        const Vector3 place{point.x + line.aside.x, point.y + line.aside.y, 0};
        line.label->Sceneling()->SetPosition(place);
        line.backing->Frame()->SetSize(size / scale);
        line.backing->Sceneling()->SetPosition(place - Vector3::Up * (Margin.y * scale));
        const float distance = Distance(camera.Sceneling()->Position(), mouth);
        return std::clamp((Reach - distance) / (Reach - FullyShownWithin), 0.0f, 1.0f);
    }

    static void End(Line& line) {
        line.speaker = {};
        line.isKept = false;
        line.left = line.alpha = 0;
        line.label->Sceneling()->SetActive(false);
        line.backing->Sceneling()->SetActive(false);
    }

    engine::List<Ref<engine::Text>> m_Labels;
    engine::List<Ref<engine::Image>> m_Backings; ///< one for each label
    engine::Color m_BackingColor;
    engine::List<Line> m_Lines;
    bool m_IsResult = false;
    std::vector<engine::Rect> m_Places; ///< of markers, and of the lines that are shown in this frame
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
        const auto boss = data.As<Boss>();
        if (boss && !m_BossID.empty() && boss->Settings()->ID() != m_BossID) return;
        const auto app = ServiceLocator::Get<MvcApp>(false);
        const auto director = app ? app->GameplayDirector() : nullptr;
        const double silence = engine::Time::Now() - *s_LastTime;
        if (!director || !director->Player() || (silence >= 0 && silence < Silence)) return;
        for (int i = 0; i < m_Count; ++i)
            if (Speech::SayRarely(director->Player()->Sceneling(), m_FirstTextID + i)) {
                *s_LastTime = engine::Time::Now();
                return;
            }
    }

    static inline engine::OfRun<double> s_LastTime{-Silence}; ///< game time
    std::string m_Message;
    std::string m_BossID; ///< whom it is about; empty: anybody
    int m_FirstTextID = 0, m_Count = 0;
};

}

ENGINE_DESCRIBE(App::SpokenLines) {
    ENGINE_FIELD(m_Labels);
    ENGINE_FIELD(m_Backings);
    ENGINE_FIELD(m_BackingColor);
}
ENGINE_DESCRIBE(App::HeroRemark) {
    ENGINE_FIELD(m_Message);
    ENGINE_FIELD(m_BossID);
    ENGINE_FIELD(m_FirstTextID);
    ENGINE_FIELD(m_Count);
}
