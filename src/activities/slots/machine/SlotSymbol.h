#pragma once
#include "activities/slots/machine/PayLine.h"

namespace App::Slots {

class WinSymbolBehavior;

/// A tile of a reel.
class SlotSymbol final : public engine::Component {
    ENGINE_TYPE(SlotSymbol)
public:
    static constexpr float BlurSpeed = 10; ///< tiles per second

    int IconID() const { return m_IconID; }
    void SetIcon(const SlotIcon& icon, int id, bool blur);
    const SpriteAsset& GetSprite() const { return sR->GetSprite(); }
    void HideSymbol() { sR->SetAlpha(0); }
    void ShowSymbol() { sR->SetAlpha(1); }
    void ShowParticles(bool isOn, const Held<Blueprint>& blueprint);
    /// Plays the symbol's own win animation with this tag, else the machine's.
    void ShowWinBlueprint(const std::string& tag);
    void DestroyWinObject();

private:
    Picture sR;
    int m_IconID = 0;
    Node particles;
    Ref<WinSymbolBehavior> wsb;
};

/// A win animation: an image of the symbol that is laid over its tile.
class WinSymbolBehavior : public engine::Component {
    ENGINE_TYPE(WinSymbolBehavior)
public:
    /// The first template whose tag contains `tag`.
    static Held<Blueprint> Find(const List<Held<Blueprint>>& templates, const std::string& tag);
    void Play(const Ref<SlotSymbol>& symbol);
    void Cancel() { StopAllRunlets(); }

protected:
    virtual Runlet PlayWin() { co_return; }

    std::string winTag;
    Ref<SlotSymbol> Symbol;
    Picture m_Image;
};

}
