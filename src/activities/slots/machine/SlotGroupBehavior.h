#pragma once
#include "activities/slots/machine/SlotSymbol.h"

namespace App::Slots {

/// A cell of a reel's window.
class RayCaster final : public engine::Component {
    ENGINE_TYPE(RayCaster)
public:
    /// The tile under the cell; null while a gap between two tiles passes.
    Ref<SlotSymbol> GetSymbol() const;

    int ID = 0; ///< the symbol that the payout analysis pretends is there
};

/// The phases of a reel's turn.
struct ReelMotion {
    Ease mainEase, inEase, outEase;
    float mainTime, spread;  ///< seconds; fraction of it
    float inTime, outTime;   ///< seconds of the wind-up and the settle-back
    float inAngle, outAngle; ///< degrees
};

/// What a reel's window shows at one strip position: three entries on the usual reel.
struct Triple {
    List<int> ordering; ///< symbol ids from the bottom up
    int position = 0;
};

/// A reel: a cylinder of tiles that get the strip's next symbols as they come round.
class SlotGroupBehavior final : public engine::Component {
    ENGINE_TYPE(SlotGroupBehavior)
public:
    static constexpr int NoPosition = -1;

    void CreateSlotCylinder(const List<SlotIcon>& symbols, int count, const Held<Blueprint>& tileBlueprint);
    /// With `NoPosition` as the target it keeps turning until `SetNextOrder` gives one.
    void NextRotateCylinderEase(const ReelMotion& motion, int target, Callback completion);
    void SetNextOrder(int position);
    void CancelRotation() { tS.Stop(); }
    int NextOrderPosition() const { return m_NextOrderPosition; }
    int CurrOrderPosition() const { return m_CurrOrderPosition; }
    /// Degrees; a whole strip for the position it rests on.
    float GetAngleToNextSymb(int target) const;

    /// The front tile at a point of the world; null between tiles.
    Ref<SlotSymbol> TileAt(Vector3 point) const;
    /// Replaces `found` with the window's tiles that show the symbol.
    bool HasSymbolInAnyRayCaster(int id, List<Ref<SlotSymbol>>& found) const;

    List<float> GetReelSymbHitPropabilities(const List<SlotIcon>& symbols) const;
    const List<float>& SymbProbabilities() const { return m_SymbProbabilities; }
    /// One for each strip position.
    const List<Triple>& CreateTriples();
    const Triple& GetRandomTriple() const;

    List<int> symbOrder;             ///< the strip; a symbol's share of it is its probability
    List<Ref<RayCaster>> rayCasters; ///< from the top down
    bool simulate = false;           ///< always stop on `simPos`
    int simPos = 0;

private:
    float StartAngle(float radius) const;
    Runlet Rotate(ReelMotion motion, Callback completion);
    Runlet RecurRotation(float seconds, float windUp);
    /// Shows the cylinder turned down from its rest by so many degrees.
    void ShowTurned(float angle);
    /// Makes a turn by whole tiles the new rest.
    void EndTurn(float angle);
    void WrapSymbolTape(float angle);
    int GetNextSymb();
    void GiveNextSymbol(int tile);
    int TilesIn(float angle) const { return std::abs(int(std::nearbyint(angle / anglePerTileDeg))); }
    float StripAngle() const { return anglePerTileDeg * float(symbOrder.Count()); }

    float addRotateTime = 0, spinStartDelay = 0; ///< seconds
    int spinStartRandomize = 0;                  ///< percent, 0..20
    int spinSpeedMultiplier = 0;                 ///< extra passes of the strip
    bool randomStartPosition = false;
    float tileSizeY = 100, gapY = 0; ///< canvas units
    bool baseLink = false;           ///< lines the tiles up with the lowest cell; needed unless there are 2 to 4 cells
    bool debugreel = false;

    Node TilesGroup;
    List<SlotIcon> sprites;
    List<Ref<SlotSymbol>> slotSymbols; ///< numbered upwards from the bottom of the window
    List<float> m_SymbProbabilities;   ///< by symbol id
    List<Triple> triples;
    int tileCount = 1, windowSize = 0;
    float anglePerTileDeg = 360, anglePerTileRad = 0;
    int topSector = 0;   ///< the tile at the top of the window, at rest
    int tempSectors = 0; ///< tiles above it that the tape has passed in this turn
    int lastChanged = 0; ///< the tile that got a symbol last
    int next = 0;        ///< strip position of the symbol that comes next
    int m_NextOrderPosition = 0, m_CurrOrderPosition = 0;
    RunletHandle tS;
};

}
