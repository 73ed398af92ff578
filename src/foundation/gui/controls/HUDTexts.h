#pragma once
#include "engine/core/List.h"
#include "engine/math/Curve.h"
#include "engine/math/Math.h"
#include "foundation/gui/GUIBehaviour.h"

namespace engine {
class Text;
}

namespace App {

/// Short texts that rise and fade, the newest at the bottom. Each has a plate behind it, its parent.
class HUDText final : public GUIBehaviour {
    ENGINE_TYPE(HUDText)
public:
    static constexpr int MaxRowCount = 10;

    void AddRow(std::string text) { AddRow(std::move(text), initialTextColor); }
    /// The oldest goes when there are too many.
    void AddRow(std::string text, engine::Color color);
    /// How far the newest rows reach above its place, canvas units at its own scale.
    float TopOf(int rowCount) const;
    /// The part of each row that stands at its place: 0 is the left end, 1 the right one.
    void SetPivot(float pivot) const;

private:
    struct HUDRow {
        engine::Ref<engine::Text> text; ///< none in an empty row
        double startTime = 0;           ///< unscaled
        engine::Color color;
    };

    void OnInitialize() override;
    void OnFrame(float deltaTime) override;
    void ReleaseText(HUDRow& row);

    std::array<HUDRow, MaxRowCount> rows; ///< the newest first
    engine::List<engine::Ref<engine::Text>> freeTexts;
    engine::Ref<engine::Text> text; ///< the others are copies of it
    engine::Color initialTextColor = engine::Color::White;
    // By a row's age in seconds
    engine::Curve scaleCurve = engine::Curve::Through({{0, 0}, {0.25f, 1}});
    engine::Curve alphaCurve = engine::Curve::Through({{1, 1}, {3, 0}});
    engine::Curve offsetCurve = engine::Curve::Through({{0, 0}, {3, 80}}); ///< canvas units upwards
    float dieDelay = 3;                                                    ///< seconds, the end of the longest curve
};

/// One longer message that fades in, stays and fades out.
class HUDStaticText final : public GUIBehaviour {
    ENGINE_TYPE(HUDStaticText)
public:
    /// In place of the one on show.
    void Show(std::string message, float duration);

private:
    void OnUpdate(float deltaTime) override;

    engine::Ref<engine::Text> text;
    float fadeDuration = 1; ///< seconds
    float timer = 0;        ///< seconds left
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
