/*
 * Turns messages, save changes and hits into rows, panels and hit marks on the screen.
 * OnInitialize finds the widgets and subscribes to what holds in any scene; OnRun adds the hero's
 * events where the scene has one. The handlers pass their news to widgets that may be missing, so
 * they test them first. OnUpdate moves the rows to suit the view on show. Money rows come from
 * comparing the saved amount with the last one seen.
 */
#include "frontend/hud/CommonHud.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/TopCentreItem.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/HUDTexts.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/save/SaveEntities.h"
#include "frontend/hud/HUDHitIndicator.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/dogs/Dog.h"
#include "world/interaction/CollectableItem.h"
#include "world/player/ItemsCollector.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::CommonHud) {}

namespace App {

using engine::Color;
using engine::Ref;

static constexpr Color Green{0, 1, 0, 1};

bool CommonHud::IsRequiredPlayerModel() {
    return SceneTypeExt::IsRequiredPlayerModel(SceneHelper::GetActiveSceneType());
}

// --- Life

const auto& CommonHud::Answers() {
    // One table serves both subscribing and unsubscribing, so a new row is handled at both ends.
    // The return type is deduced, which is why this definition has to stand above the methods that
    // loop over it.
    static const std::pair<MessageText, void (CommonHud::*)(P, P)> answers[]{
        {MessageID::GUI::ShowText, &CommonHud::OnShowText},
        {MessageID::GUI::ShowStaticText, &CommonHud::OnShowStaticText},
        {MessageID::Player::ExperienceGained, &CommonHud::OnExperienceGained},
        {MessageID::Player::LevelUp, &CommonHud::OnLevelUp},
        {MessageID::PlayerSkillLevelUp::HairDresser, &CommonHud::OnHairDresserLevelUp},
        {MessageID::Dog::LevelUp, &CommonHud::OnDogLevelUp},
        {MessageID::Player::VehicleEnter, &CommonHud::OnVehicleEnter},
        {MessageID::Player::VehicleLeave, &CommonHud::OnVehicleLeave},
    };
    return answers;
}

void CommonHud::OnInitialize() {
    Sceneling()->SetParent(engine::Canvas::Of(Sceneling())->Sceneling(), false); // over all screens
    hudText = frontend->GetGUIBehaviour<HUDText>();
    if (hudText) {
        // Place and pivot are read before PlaceTexts first moves the rows; they are what it
        // returns to during play.
        m_TextsPlace = engine::RectTransform::Of(hudText->Sceneling())->AnchoredPosition();
        m_TextsPivot = engine::RectTransform::Of(hudText->Sceneling()->Child(0))->Pivot().x;
    }
    hudStaticText = frontend->GetGUIBehaviour<HUDStaticText>();
    hudLevelUp = frontend->GetGUIBehaviour<HUDLevelUp>();
    hudHitIndicator = frontend->GetGUIBehaviour<HUDHitIndicator>();
    if (hudLevelUp) hudLevelUp->Sceneling()->SetActive(false);

    playerSave = &frontend->Scene()->Saves()->playerSave;
    playerSave->Score.PropertySavedEvent.AddUnique(this, &CommonHud::Score_PropertySaved);
    playerSave->JxcoinsQuantity.PropertySavedEvent.AddUnique(this, &CommonHud::JxcoinsQuantity_PropertySaved);
    // Starting from the present amounts makes the first row show only what changes from now on,
    // not the whole balance.
    lastMoney = playerSave->Score.Value();
    lastJxCoins = playerSave->JxcoinsQuantity.Value();
    for (const auto& [id, answer] : Answers()) ServiceLocator::SubscribeMessage(id, this, answer);
}

void CommonHud::OnRun() {
    if (!IsRequiredPlayerModel()) return;
    // The hero may already be there or may come later, and may be spawned again; AttachHero below
    // covers the first case and ignores null.
    ServiceLocator::SubscribeMessage(MessageID::Player::Spawned, this, &CommonHud::OnPlayerSpawned);
    AttachHero(frontend->GameplayDirector()->Player());
}

void CommonHud::OnUpdate(float) {
    const auto views = frontend->ViewsManager();
    const auto view = views ? views->GetActiveView() : nullptr;
    const bool isPlaying = view && view->IsGameplayView();
    const PanelType shown = view ? view->GetViewType() : PanelType::Unknown;
    // Comes before the test for hudText, so the items at the top are arranged even where there are
    // no text rows.
    TopCentreItem::Arrange(engine::Canvas::Of(Sceneling())->ScaleFactor());
    const auto lessons = ServiceLocator::Get<ITutorialDialog>(false);
    if (!hudText) return;
    const bool isTalk = shown == PanelType::QuestCompleted || shown == PanelType::QuestNotification;
    // A lesson that takes input counts as a menu, even over a gameplay view.
    PlaceTexts(isPlaying && !(lessons && lessons->TakesInput()), isTalk);
}

/// In menus and dialogs they rise between the upper edge and the title, and cover nothing that is read or pressed:
/// there is room for what one purchase brings, and older rows leave the screen. In a talk and with the result of a
/// quest, which has earned them, they stand large above its box and beside who speaks. Scenes without an aim have a
/// place for them at the top.
void CommonHud::PlaceTexts(bool isPlaying, bool isTalk) const {
    constexpr float LargeScale = 1.3f, MenuScale = 1.15f, SmallestScale = 0.8f;
    constexpr int RowsInMenus = 3;
    constexpr float Band = 66; // canvas units above the titles
    // Three rows are fitted into the 64 units that the band leaves. A top of 60 gives a scale of
    // 1.07 and an offset of 66. A top of 100 would give 0.64, is held at 0.8, and moves the offset
    // to 82 so the rows still fit. The minimum of 1 keeps the division from zero.
    const float top = std::max(hudText->TopOf(RowsInMenus), 1.0f),
                scaleInMenus = engine::Clamp((Band - 2) / top, SmallestScale, MenuScale);
    // From the middle of the upper edge
    const engine::Vector2 InMenus{0, -std::max(Band, top * scaleInMenus + 2)};
    constexpr engine::Vector2 InTalks{400, -380};
    const auto frame = engine::RectTransform::Of(hudText->Sceneling());
    // An anchor at the upper edge marks the scenes without an aim, whose texts stay where content
    // put them.
    const bool isInPlace = isPlaying || frame->AnchorMin().y == 1;
    hudText->Sceneling()->SetLocalScale(engine::Vector3::One * (isTalk ? LargeScale : isInPlace ? 1 : scaleInMenus));
    hudText->SetPivot(isInPlace ? m_TextsPivot : isTalk ? 1 : 0.5f);
    // The anchored position has to be written back, because the menu and talk branch below moves
    // the same frame.
    if (isInPlace) return frame->SetAnchoredPosition(m_TextsPlace);
    const auto canvas = engine::Canvas::Of(Sceneling());
    // Heights count from the lower edge, so the negative shift goes down from the top. On a 1920
    // by 1080 screen with a scale factor of 1, a talk puts the rows at 1360, 700.
    const engine::Vector2 screen = engine::Canvas::ScreenSize(),
                          shift = (isTalk ? InTalks : InMenus) * canvas->ScaleFactor();
    hudText->Sceneling()->SetPosition(canvas->PointAt({screen.x / 2 + shift.x, screen.y + shift.y}));
}

void CommonHud::OnDeinitialize() {
    playerSave->Score.PropertySavedEvent.Remove(this, &CommonHud::Score_PropertySaved);
    playerSave->JxcoinsQuantity.PropertySavedEvent.Remove(this, &CommonHud::JxcoinsQuantity_PropertySaved);
    // Asks the same question as OnRun, to undo the hero's part only in scenes that have one.
    if (IsRequiredPlayerModel()) {
        if (const auto director = frontend->GameplayDirector()) DetachHero(director->Player());
        ServiceLocator::UnsubscribeMessage(MessageID::Player::Spawned, this, &CommonHud::OnPlayerSpawned);
    }
    for (const auto& [id, answer] : Answers()) ServiceLocator::UnsubscribeMessage(id, this, answer);
}

// AddUnique keeps a second call for the same hero from doubling the rows and hit marks. Either
// component may be missing.
void CommonHud::AttachHero(const Ref<PlayerAgent>& hero) {
    if (!hero) return;
    if (const auto collector = hero->FindComponent<ItemsCollector>())
        collector->OnItemCollected.AddUnique(this, &CommonHud::OnItemCollected);
    if (const auto health = hero->FindComponent<Health>()) health->OnDamage().AddUnique(this, &CommonHud::OnDamage);
}

void CommonHud::DetachHero(const Ref<PlayerAgent>& hero) {
    if (!hero) return;
    if (const auto collector = hero->FindComponent<ItemsCollector>())
        collector->OnItemCollected.Remove(this, &CommonHud::OnItemCollected);
    if (const auto health = hero->FindComponent<Health>()) health->OnDamage().Remove(this, &CommonHud::OnDamage);
}

// --- What happens

void CommonHud::OnShowText(P, P data) {
    if (hudText) hudText->AddRow(data.ValueOr<std::string>({}), Color::White);
}

void CommonHud::OnShowStaticText(P, P data) {
    if (hudStaticText) hudStaticText->Show(data.ValueOr<std::string>({}), 5);
}

void CommonHud::OnExperienceGained(P, P data) {
    if (hudText) hudText->AddRow(engine::Format("+{0:N0} XP", data.ValueOr(0)), Green);
}

void CommonHud::OnLevelUp(P, P) {
    if (hudText) hudText->AddRow(LocalizationManager::GetLocalizedText(4109));
}

void CommonHud::OnHairDresserLevelUp(P, P data) {
    // A payload of another type gives null here and the message is dropped.
    if (const auto context = data.As<HUDLevelUpDataContext>(); context && hudLevelUp) hudLevelUp->Show(context->Name);
}

void CommonHud::OnDogLevelUp(P sender, P) {
    if (const auto dog = sender.As<Dog>(); dog && hudLevelUp) hudLevelUp->Show(dog->DisplayName());
}

void CommonHud::OnVehicleEnter(P, P data) {
    // Lets go of the former vehicle first, so that damage to only one vehicle is followed at a
    // time, even if no leave message came between.
    OnVehicleLeave({}, {});
    vehicle = data.As<VehicleComponents>();
    if (vehicle && vehicle->health) vehicle->health->OnDamage().AddUnique(this, &CommonHud::OnDamage);
}

/// The message does not say which vehicle he has left.
void CommonHud::OnVehicleLeave(P, P) {
    if (vehicle && vehicle->health) vehicle->health->OnDamage().Remove(this, &CommonHud::OnDamage);
    vehicle = {};
}

void CommonHud::OnPlayerSpawned(P sender, P) {
    // Detaching before attaching leaves one subscription when the same hero spawns again.
    DetachHero(sender.As<PlayerAgent>());
    AttachHero(sender.As<PlayerAgent>());
}

void CommonHud::OnItemCollected(const Ref<CollectableItem>& item) {
    // An item with name 0 has no text to show and gets no row.
    if (item->NameID() != 0 && hudText)
        hudText->AddRow("+ " + LocalizationManager::GetLocalizedText(item->NameID()), Green);
}

// Serves hero and vehicle alike; only the aggressor matters, not the amount or kind of damage.
void CommonHud::OnDamage(float, DamageTypes, const Ref<engine::Sceneling>& aggressor) {
    if (hudHitIndicator) hudHitIndicator->Show(aggressor);
}

void CommonHud::Score_PropertySaved() { ShowChange(CurrencyType::GameMoney, lastMoney, playerSave->Score.Value()); }
void CommonHud::JxcoinsQuantity_PropertySaved() {
    ShowChange(CurrencyType::Jx_Coin, lastJxCoins, playerSave->JxcoinsQuantity.Value());
}

void CommonHud::ShowChange(CurrencyType type, int& last, int now) {
    // Stores the new amount even when no row can be shown. From 500 to 350 the change is -150, and
    // GetMinusFormat gets 150 without its sign; saving the same amount again gives 0 and no row.
    const int change = now - std::exchange(last, now);
    if (change != 0 && hudText)
        hudText->AddRow(change > 0 ? GetPlusFormat(type, change) : GetMinusFormat(type, -change));
}

}
