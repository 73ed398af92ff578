#pragma once
#include "activities/slots/TouchPad.h"
#include "activities/slots/machine/SlotGroupBehavior.h"

namespace App::Slots {

class LinesController;
class SlotController;
class SlotLineRenderer;

/// The numbered button beside the reels that plays or drops a line.
class LineButtonBehavior final : public TouchPadMessageTarget {
    ENGINE_TYPE(LineButtonBehavior)
public:
    void Refresh(bool isSelected);

private:
    SpriteAsset normalSprite, pressedSprite;
};

/// A hand-drawn path for the line on its object, instead of the one through its cells.
class LineCreator final : public engine::Component {
    ENGINE_TYPE(LineCreator)
public:
    List<Vector2> handlesPositions; ///< in the line's own space
};

/// A line across the window: one cell of each reel.
class LineBehavior final : public engine::Component {
    ENGINE_TYPE(LineBehavior)
public:
    void InitStart(const Ref<LinesController>& controller);
    void Select(bool burn, float delay);
    void DeSelect();
    bool IsSelected() const { return m_IsSelected; }

    void FindWin(const List<PayLine>& payTable);
    /// The same from the cells' ids, for the payout analysis.
    void FindWinCalc(const List<PayLine>& payTable);
    bool IsWinningLineCalc() const { return winCalc.has_value(); }
    void ResetLineWinning() { win.reset(); }
    bool IsWinningLine() const { return win.has_value(); }
    int WonCoins() const { return win ? win->pay : 0; }
    int WonSpins() const { return win ? win->freeSpins : 0; }

    /// While it flashes it also shows what it has won.
    void LineFlashing(bool isOn);
    void LineBurn(bool burn, float delay, Callback completion = {});
    void SetLineVisible(bool isVisible);
    void ShowWinSymbolsParticles(bool isOn);
    /// Plays the winning tiles' animations for so many seconds.
    Runlet LineWinPlay(std::string tag, float time);
    void LineWinCancel();

    int number = 1;                  ///< from 1
    List<Ref<RayCaster>> rayCasters; ///< left to right
    engine::Color lineInfoColor{0.97f, 0.7f, 0.26f, 1}, lineInfoBGColor{0.23f, 0.26f, 0.33f, 1};
    Ref<LineButtonBehavior> LineButton; ///< may be missing
    std::optional<WinData> win;         ///< of the last spin
    std::optional<WinDataCalc> winCalc;

private:
    Ref<LinesController> linesController;
    Ref<SlotLineRenderer> m_Renderer;
    Label m_WinText;
    bool m_IsSelected = false;
};

class LinesController final : public engine::Component {
    ENGINE_TYPE(LinesController)
public:
    void Initialize(const Ref<SlotController>& machine);
    const List<Ref<LineBehavior>>& Lines() const { return m_Lines; }
    int LinesCount() const { return m_Lines.Count(); }
    const Ref<SlotController>& Slot() const { return slot; }
    void SelectAllLines(bool burn);
    void SelectFirstLine(bool burn);
    void LineButton_Click(const Ref<LineBehavior>& line);
    void SetControlActivity(bool isActive);

    Held<Blueprint> slotLineRendererBlueprint, winTextBlueprint;
    bool showWinText = true;

private:
    void CreateRCCombos();
    void CreateLine(const List<Ref<RayCaster>>& cells, int number);
    void ChangeSelectedLinesHandler(int count, bool burn);

    bool createAllPossibleLines = false, selectAllLines = true, burnLinesAtStart = true;
    float burnDelay = 0;             ///< seconds
    List<Ref<LineBehavior>> m_Lines; ///< by number
    Ref<SlotController> slot;
};

}
