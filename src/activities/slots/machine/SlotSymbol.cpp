#include "activities/slots/machine/SlotSymbol.h"
#include "activities/slots/machine/SlotController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::SlotSymbol) { ENGINE_FIELD(sR); }
ENGINE_DESCRIBE(App::Slots::WinSymbolBehavior) { ENGINE_FIELD(winTag); }

namespace App::Slots {

void SlotSymbol::SetIcon(const SlotIcon& icon, int id, bool blur) {
    m_IconID = id;
    sR->SetSprite(blur && icon.iconBlur ? icon.iconBlur : icon.iconSprite);
}

void SlotSymbol::ShowParticles(bool isOn, const Held<Blueprint>& blueprint) {
    if (isOn && !particles && blueprint) particles = blueprint->Instantiate(Sceneling());
    if (!isOn && particles) particles->Destroy();
}

void SlotSymbol::ShowWinBlueprint(const std::string& tag) {
    DestroyWinObject();
    const auto slot = FindInParents<SlotController>();
    auto blueprint = WinSymbolBehavior::Find(slot->slotIcons[size_t(m_IconID)].privateWinBehaviors, tag);
    if (!blueprint) blueprint = WinSymbolBehavior::Find(slot->winSymbolBehaviors, tag);
    if (!blueprint) return;
    wsb = blueprint->Instantiate(Sceneling())->FindComponent<WinSymbolBehavior>();
    wsb->Play(this);
}

void SlotSymbol::DestroyWinObject() {
    ShowSymbol();
    if (!wsb) return;
    wsb->Cancel();
    wsb->Sceneling()->Destroy();
}

Held<Blueprint> WinSymbolBehavior::Find(const List<Held<Blueprint>>& templates, const std::string& tag) {
    for (const auto& blueprint : templates)
        if (blueprint->Root()->FindComponent<WinSymbolBehavior>()->winTag.find(tag) != std::string::npos)
            return blueprint;
    return {};
}

void WinSymbolBehavior::Play(const Ref<SlotSymbol>& symbol) {
    Symbol = symbol;
    m_Image = FindComponent<engine::Image>();
    SetImageSprite(m_Image, symbol->GetSprite());
    StartRunlet(PlayWin());
}

}
