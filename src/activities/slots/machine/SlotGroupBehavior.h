#pragma once
#include "activities/slots/machine/SlotSymbol.h"

namespace App::Slots {

/// A cell of a reel's window.
class RayCaster final : public engine::Component {
    ENGINE_TYPE(RayCaster)
public:
    /// The tile that rests in the cell.
    const Ref<SlotSymbol>& GetSymbol() const { return m_Symbol; }
    void SetSymbol(const Ref<SlotSymbol>& symbol) { m_Symbol = symbol; }

private:
    Ref<SlotSymbol> m_Symbol;
};

/// The phases of a reel's turn.
struct ReelMotion {
    Ease mainEase, inEase, outEase;
    float mainTime, spread;  ///< seconds; fraction of it
    float inTime, outTime;   ///< seconds of the wind-up and the settle-back
    float inAngle, outAngle; ///< degrees
};

/// A reel. It turns like a cylinder of tiles, of which only those in and next to the window exist.
class SlotGroupBehavior final : public engine::Component {
    ENGINE_TYPE(SlotGroupBehavior)
public:
    void CreateSlotCylinder(const List<SlotIcon>& symbols, int tileCount, const Held<Blueprint>& tileBlueprint);
    void NextRotateCylinderEase(const ReelMotion& motion, int target, Callback completion);
    void CancelRotation() { StopAllRunlets(); }
    /// Degrees; a whole strip for the position it rests on.
    float GetAngleToNextSymb(int target) const;
    List<float> GetReelSymbHitPropabilities(int symbolCount) const;
    /// The symbol in a cell when the reel rests on a strip position.
    int SymbolAt(int position, int cell) const { return StripEntry(position + rayCasters.Count() - 1 - cell); }
    int CurrOrderPosition() const { return m_CurrOrderPosition; }

    List<int> symbOrder;             ///< the strip; a symbol's share of it is its probability
    List<Ref<RayCaster>> rayCasters; ///< from the top down
    bool simulate = false;           ///< always stop on `simPos`
    int simPos = 0;

private:
    Runlet Rotate(ReelMotion motion, int target, Callback completion);
    /// Shows the cylinder turned down from its rest by so many degrees.
    void ShowTurned(float angle);
    int StripEntry(int position) const;

    float addRotateTime = 0, spinStartDelay = 0; ///< seconds
    int spinStartRandomize = 0;                  ///< percent, 0..20
    int spinSpeedMultiplier = 0;                 ///< extra passes of the strip
    bool randomStartPosition = false;
    float tileSizeY = 100, gapY = 0; ///< canvas units

    List<SlotIcon> sprites;
    List<Ref<SlotSymbol>> slotSymbols; ///< from the bottom up; the last lies above the window
    float anglePerTileDeg = 12, m_ShownAngle = 0;
    int m_CurrOrderPosition = 0;
};

}
