/*
 * Moves a symbol along its lane every frame and tracks whether it can be hit, until it is judged
 * once. Init must come first: it finds the manager that OnFrame needs and adds the symbol to the
 * active ones. A judgement goes through End, which takes it off that list, and is then reported to
 * the manager.
 */
#include "activities/dancing/SymbolMover.h"
#include "activities/dancing/CacheManager.h"
#include "activities/dancing/DancingManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/GuiEffects.h"

ENGINE_DESCRIBE_ENUM(App::DancingSymbol) {
    type.values = {{"Spades", 0}, {"Hearts", 1}, {"Diamonds", 2}, {"Clubs", 3}, {"None", 4}};
}
ENGINE_DESCRIBE(App::SymbolMover) {
    ENGINE_FIELD(symbol);
    ENGINE_FIELD(symbolImage);
    ENGINE_FIELD(successParticles);
    ENGINE_FIELD(targetScale);
}

namespace App {

void SymbolMover::Init() {
    dancingManager = ServiceLocator::Get<DancingManager>();
    thisCachedItem = FindComponent<CachedItem>();
    t = 0;
    ended = false;
    currentSymbolState = DancingSymbol::None;
    // Undoes what the last use left behind: Failure greys the image and Success hides it.
    symbolImage->SetColor(engine::Color::White);
    symbolImage->SetEnabled(true);
    dancingManager->activeSymbolObjects.Add(this);
}

void SymbolMover::OnFrame(float deltaTime) {
    if (!dancingManager) return;
    t += deltaTime;
    // At t = 2 with a multiplier of 1.5 and an appearing speed of 4, progress is 2 * 1.5 / 4 =
    // 0.75. A larger symbolAppearingSpeed thus makes the symbol slower.
    const float progress = t * dancingManager->globalSpeedMultiplier / dancingManager->symbolAppearingSpeed;
    const auto self = Sceneling();
    self->SetPosition(Lerp(dancingManager->GetSpawningPoint(symbol)->Position(),
                           dancingManager->GetEndingPoint(symbol)->Position(), progress));
    self->SetLocalScale(Lerp(engine::Vector3::One, targetScale, progress));
    // A judged symbol still moves and scales until it is cleaned up, but its state no longer
    // changes.
    if (ended) return;
    // Tested before progress, so a symbol below the acceptance point can be neither hit nor
    // missed.
    if (self->Position().y < dancingManager->SymbolAcceptancePoint->Position().y)
        currentSymbolState = DancingSymbol::None;
    else if (progress < 1)
        currentSymbolState = symbol;
    else
        Failure();
}

bool SymbolMover::End() {
    // The exchange sets the flag and returns its old value, so a second judgement gets false and
    // is not reported.
    if (std::exchange(ended, true)) return false;
    currentSymbolState = DancingSymbol::None;
    dancingManager->activeSymbolObjects.Remove(this);
    // The delay leaves the particles or the greyed image visible for a while.
    thisCachedItem->CleanUpDelayed(1);
    return true;
}

void SymbolMover::Success() {
    if (!End()) return;
    successParticles->Play();
    symbolImage->SetEnabled(false);
    dancingManager->Success();
}

void SymbolMover::Failure() {
    if (!End()) return;
    symbolImage->SetColor({0.5f, 0.5f, 0.5f, 0.35f}); // so that it is not taken for the next one to hit
    dancingManager->Failure();
}

// Reports no result and, unlike End, leaves activeSymbolObjects as it is.
void SymbolMover::Cleanup() {
    ended = true;
    thisCachedItem->CleanUp();
}

}
