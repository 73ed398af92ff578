#pragma once
#include "engine/core/List.h"
#include "engine/math/Curve.h"
#include "engine/math/Math.h"
#include "foundation/gui/GUIBehaviour.h"

namespace engine {
class Text;
}

namespace App {

/// In a menu, news move from their place to the nearest one where they cover nothing.
struct ClearPlace {
    /// From `wanted`, in pixels; zero where the whole screen is full.
    engine::Vector2 WayFrom(const engine::Rect& wanted, const engine::Sceneling& news);

private:
    engine::Vector2 m_Way;
    double m_FoundAt = -1; ///< real time, seconds
};

/// Short texts that rise and fade, the newest at the bottom. Each has a plate behind it, its parent. Over a menu or
/// dialog they stand side by side at the top centre.
class HUDText final : public GUIBehaviour {
    ENGINE_TYPE(HUDText)
public:
    static constexpr int MaxRowCount = 10;

    void AddRow(std::string text) { AddRow(std::move(text), initialTextColor); }
    /// The oldest goes when there are too many. What is said again counts on: "-170 ×3".
    void AddRow(std::string text, engine::Color color);
    /// "+{0:N0} XP" or the like. What follows within a moment is added in the same row.
    void AddSum(int amount, const std::string& format, engine::Color color);
    void Clear();

private:
    struct HUDRow {
        engine::Ref<engine::Text> text; ///< none in an empty row
        double startTime = 0;           ///< unscaled
        engine::Color color;
        std::string format; ///< of a sum
        int sum = 0;
        std::string message; ///< none for a sum
        int count = 1;       ///< how often it was said
    };

    void OnInitialize() override;
    void OnFrame(float deltaTime) override;
    bool CountAgain(const std::string& message);
    void ReleaseText(HUDRow& row);
    void ForgetPlay();
    bool IsInLine() const;
    void PlaceInLine();

    std::array<HUDRow, MaxRowCount> rows; ///< the newest first
    engine::List<engine::Ref<engine::Text>> freeTexts;
    engine::Ref<engine::Text> text; ///< the others are copies of it
    engine::Color initialTextColor = engine::Color::White;
    bool m_IsAtMenu = false; ///< in the last frame
    ClearPlace m_Place;
    bool m_IsAlwaysInLine = false; ///< for scenes without an aim, whose dialogs would be covered
    // By a row's age in seconds
    engine::Curve scaleCurve = engine::Curve::Through({{0, 0}, {0.25f, 1}});
    engine::Curve alphaCurve = engine::Curve::Through({{1, 1}, {3, 0}});
    engine::Curve offsetCurve = engine::Curve::Through({{0, 0}, {3, 80}}); ///< canvas units upwards
    float dieDelay = 3;                                                    ///< seconds, the end of the longest curve
};

/// One longer message that fades in, stays and fades out. It waits while the screen has something more important to
/// say.
class HUDStaticText final : public GUIBehaviour {
    ENGINE_TYPE(HUDStaticText)
public:
    /// In place of the one on show.
    void Show(std::string message, float duration);

private:
    void OnUpdate(float deltaTime) override;
    void OnLateFrame(float deltaTime) override;

    engine::Ref<engine::Text> text;
    float fadeDuration = 1; ///< seconds
    float timer = 0;        ///< seconds left
    float m_Age = 0;        ///< seconds
    float m_Waited = 0;     ///< seconds, for a more important banner
    bool m_IsOfPlay = true; ///< it was not said in a menu
    ClearPlace m_Place;
};

/// What `HUDLevelUp` shows of somebody who reached a level.
struct HUDLevelUpDataContext : engine::Object {
    explicit HUDLevelUpDataContext(std::string name) { Initialize(std::move(name)); }
    void Initialize(std::string name) { Name = std::move(name); }

    std::string Name;
};

/// Rising banners, one after the other.
class HUDLevelUp final : public GUIBehaviour {
    ENGINE_TYPE(HUDLevelUp)
public:
    void Show(std::string text);

private:
    void OnFrame(float deltaTime) override;

    engine::Ref<engine::Text> textName;
    float displayTime = 3; ///< seconds for each
    float animSpeed = 15;  ///< upwards from its place, canvas units a second
    float timer = 0;       ///< seconds left
    std::deque<std::string> queue;
    std::optional<std::string> current;
};

}
