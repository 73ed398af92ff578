#pragma once
#include "activities/casino/TableParts.h"
#include "engine/core/Payload.h"
#include "engine/math/Curve.h"

namespace App {

class GameplayDirector;

/// Texts that pop up, rise and fade, on real time.
class HUDTextMesh final : public engine::Component {
    ENGINE_TYPE(HUDTextMesh)
public:
    static constexpr int MaxRowCount = 5;

    void Initialize();
    void AddRow(std::string text) { AddRow(std::move(text), initialTextColor); }
    /// Takes the oldest row's place when all are in use.
    void AddRow(std::string text, engine::Color color);

private:
    struct HUDTextMeshRow {
        Table::Label textMesh;
        float age = 0; ///< seconds
    };
    void OnFrame(float) override;

    Table::Label textMesh; ///< the others are copies of it
    // By a row's age in seconds
    engine::Curve scaleCurve{{{0, 0}, {0.25f, 1}}}, alphaCurve{{{1, 1}, {3, 0}}}, offsetCurve{{{0, 0}, {3, 80}}};
    engine::Color initialTextColor = engine::Color::White;
    std::array<HUDTextMeshRow, MaxRowCount> rows; ///< the newest first
};

/// Lists messages and changes of the wallet while the wheel covers the game's HUD.
class HUDController final : public engine::Component {
    ENGINE_TYPE(HUDController)
public:
    void Initialize(const engine::Ref<GameplayDirector>& director);
    void Deinitialize();

private:
    void OnFrame(float) override { CheckWallet(true); }
    void CheckWallet(bool showsChanges);
    void OnShowText(const engine::Payload& sender, const engine::Payload& data);

    engine::Ref<HUDTextMesh> m_HUDTextMesh;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    int m_LastMoney = 0, m_LastJxCoins = 0;
};

}
