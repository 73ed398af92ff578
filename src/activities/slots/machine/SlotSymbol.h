#pragma once
#include "activities/slots/machine/PayLine.h"

namespace App::Slots {

class IconSpriteDeformerMesh;
class SlotController;
class WinSymbolBehavior;

/// A tile of a reel.
class SlotSymbol final : public engine::Component {
    ENGINE_TYPE(SlotSymbol)
public:
    int IconID() const { return m_IconID; }
    void SetIcon(const SlotIcon& icon, int id);
    void SetIcon(bool blur);
    const SpriteAsset& GetSprite() const { return Icon->iconSprite; }
    bool IsBlurred() const { return m_IsBlurred; }
    void SetFacingViewer(bool isFacing) { m_Group->SetAlpha(isFacing ? 1 : 0); }
    void HideSymbol() { Display()->SetAlpha(0); }
    void ShowSymbol() { Display()->SetAlpha(1); }
    void ShowParticles(bool isOn, const Held<Blueprint>& blueprint);
    /// Plays the symbol's own win animation with this tag, else the machine's.
    void ShowWinBlueprint(const std::string& tag);
    void DestroyWinObject();

private:
    static constexpr float BlurSpeed = 1000; ///< canvas units per second: ten tiles of the usual size

    void OnObjectCreated() override;
    void OnLateFrame(float deltaTime) override;
    Ref<engine::Graphic> Display() const;

    Picture sR; ///< missing where a deformer draws instead
    Ref<IconSpriteDeformerMesh> deformer;
    Ref<engine::CanvasGroup> m_Group;
    Ref<SlotController> Slot;
    const SlotIcon* Icon = nullptr; ///< in its reel's list
    int m_IconID = 0;
    bool m_IsBlurred = false;
    std::optional<Vector3> m_LastPosition; ///< in the machine's space
    Node particles;
    Ref<WinSymbolBehavior> wsb;
};

/// Plays the tiles' win animations together, and removes them after `time` seconds.
Runlet PlayWinAnimations(List<Ref<SlotSymbol>> tiles, std::string tag, float time);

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
    Picture SymbolSprite; ///< missing: the image on this object
};

}
