/*
 * Shows a reel tile's icon, swaps it for a blurred one while the tile moves fast, and lays win
 * animations over it. The tile draws through a deformer if it has one, else through an image. A
 * win animation is an instance of a blueprint that takes over the tile's sprite; it stays until
 * DestroyWinObject removes it and makes the tile visible again.
 */
#include "activities/slots/machine/SlotSymbol.h"
#include "activities/slots/machine/IconSpriteDeformerMesh.h"
#include "activities/slots/machine/SlotController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::SlotSymbol) {}
ENGINE_DESCRIBE(App::Slots::WinSymbolBehavior) {
    ENGINE_FIELD(winTag);
    ENGINE_FIELD(SymbolSprite);
}

namespace App::Slots {

void SlotSymbol::OnObjectCreated() {
    deformer = FindComponent<IconSpriteDeformerMesh>();
    if (!deformer) sR = FindComponent<engine::Image>();
    m_Group = Sceneling()->FindOrAdd<engine::CanvasGroup>();
    Slot = FindInParents<SlotController>();
}

Ref<engine::Graphic> SlotSymbol::Display() const {
    if (sR) return sR;
    return deformer;
}

void SlotSymbol::OnLateFrame(float deltaTime) {
    if (deltaTime <= 0 || !Icon) return;
    const Vector3 position = Slot->Sceneling()->PointToLocal(Sceneling()->Position());
    // The first frame has no earlier position and counts as standing still. At 60 frames a second,
    // 20 units in a frame make 1200 a second, which blurs.
    const float speed = engine::Distance(position, m_LastPosition.value_or(position)) / deltaTime;
    m_LastPosition = position;
    if ((speed > BlurSpeed) != m_IsBlurred) SetIcon(!m_IsBlurred);
}

void SlotSymbol::SetIcon(const SlotIcon& icon, int id) {
    // Only a pointer is kept, so the icon must stay where it is in memory while the tile uses it.
    Icon = &icon;
    m_IconID = id;
    SetIcon(m_IsBlurred);
}

void SlotSymbol::SetIcon(bool blur) {
    m_IsBlurred = blur;
    const SpriteAsset& sprite = blur && Icon->iconBlur ? Icon->iconBlur : Icon->iconSprite;
    if (sR)
        sR->SetSprite(sprite);
    else
        deformer->SetTexture(sprite);
}

void SlotSymbol::ShowParticles(bool isOn, const Held<Blueprint>& blueprint) {
    if (isOn && !particles && blueprint) particles = blueprint->Instantiate(Sceneling());
    if (!isOn && particles) particles->Destroy();
}

void SlotSymbol::ShowWinBlueprint(const std::string& tag) {
    DestroyWinObject();
    auto blueprint = Icon->GetWinBlueprint(tag);
    if (!blueprint) blueprint = Slot->GetWinBlueprint(tag);
    if (!blueprint) return;
    wsb = blueprint->Instantiate(Sceneling())->FindComponent<WinSymbolBehavior>();
    wsb->Play(this);
}

void SlotSymbol::DestroyWinObject() {
    ShowSymbol();
    if (!wsb) return;
    wsb->Cancel();
    // Goes through the stored reference, so it also removes a copy that has moved to another
    // parent.
    wsb->Sceneling()->Destroy();
}

Runlet PlayWinAnimations(List<Ref<SlotSymbol>> tiles, std::string tag, float time) {
    for (const auto& tile : tiles) tile->ShowWinBlueprint(tag);
    // If the runlet is stopped during this wait, the removal below doesn't run and the caller has
    // to do it.
    co_await engine::Seconds(time);
    for (const auto& tile : tiles) tile->DestroyWinObject();
}

Held<Blueprint> SlotIcon::GetWinBlueprint(const std::string& tag) const {
    return WinSymbolBehavior::Find(privateWinBehaviors, tag);
}

Held<Blueprint> WinSymbolBehavior::Find(const List<Held<Blueprint>>& templates, const std::string& tag) {
    // Part of a tag is enough, so `scale` finds `spritescale`. Each template needs a
    // WinSymbolBehavior on its root.
    for (const auto& blueprint : templates)
        if (blueprint->Root()->FindComponent<WinSymbolBehavior>()->winTag.find(tag) != std::string::npos)
            return blueprint;
    return {};
}

void WinSymbolBehavior::Play(const Ref<SlotSymbol>& symbol) {
    Symbol = symbol;
    if (!SymbolSprite) SymbolSprite = FindComponent<engine::Image>();
    SetImageSprite(SymbolSprite, symbol->GetSprite());
    StartRunlet(PlayWin());
}

}
