/*
 * Shows short texts above the wheel, fed by ShowText messages and by comparing the wallet with its
 * last known amounts every frame. Both sources end in AddRow, which recycles a fixed ring of
 * labels, and OnFrame then ages, places and hides them. The controller's Initialize has to run
 * first, because it creates the rows and takes the starting amounts.
 */
#include "activities/casino/wheel/WheelHUD.h"

#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"

ENGINE_DESCRIBE(App::HUDTextMesh) {
    ENGINE_FIELD(textMesh);
    ENGINE_FIELD(scaleCurve);
    ENGINE_FIELD(alphaCurve);
    ENGINE_FIELD(offsetCurve);
}
ENGINE_DESCRIBE(App::HUDController) { ENGINE_FIELD(m_HUDTextMesh); }

namespace App {

// A filled first row means the work is done. The original label is switched off before it is
// cloned, so that the copies start hidden too; it then serves as the first row itself.
void HUDTextMesh::Initialize() {
    if (rows[0].textMesh) return;
    initialTextColor = textMesh->GetColor();
    textMesh->Sceneling()->SetActive(false);
    for (HUDTextMeshRow& row : rows)
        row.textMesh = &row == &rows[0] ? textMesh : Table::LabelOf(textMesh->Sceneling()->Clone(Sceneling()));
}

void HUDTextMesh::AddRow(std::string text, engine::Color color) {
    // The last row moves to the front: a b c d e becomes e a b c d. Shown rows thus stay together
    // at the start, newest first.
    std::rotate(rows.begin(), rows.end() - 1, rows.end());
    rows[0].age = 0;
    rows[0].textMesh->SetText(std::move(text));
    rows[0].textMesh->SetColor(color);
    rows[0].textMesh->Sceneling()->SetActive(true);
}

void HUDTextMesh::OnFrame(float) {
    // A row lives until the longest curve ends, 3 s with the default curves.
    const float dieDelay = std::max({scaleCurve.EndTime(), alphaCurve.EndTime(), offsetCurve.EndTime()});
    float top = 0;
    for (auto& [text, age] : rows) {
        // Older rows expire no later than newer ones, so nothing is shown behind the first hidden
        // row.
        if (!text || !text->Sceneling()->IsActiveSelf()) return;
        age += engine::Time::UnscaledDelta();
        const float scale = scaleCurve.At(age), half = scale * text->Frame()->Height() / 2;
        // A row rises by its curve but never into the newer one below it. If that one's top is at
        // 30, a row with half height 20 and curve offset 35 goes to 50.
        const float y = std::max(offsetCurve.At(age), top > 0 ? top + half : 0);
        text->Sceneling()->SetActive(age < dieDelay);
        text->Sceneling()->SetLocalScale({scale, scale, 1});
        text->Sceneling()->SetLocalPosition({0, y, 0});
        text->SetAlpha(alphaCurve.At(age));
        top = y + half;
    }
}

void HUDController::Initialize(const engine::Ref<GameplayDirector>& director) {
    m_GameplayDirector = director;
    m_HUDTextMesh->Initialize();
    // Takes the current amounts as a baseline, so the opening balance does not pop up as a gain.
    // It needs the director set above.
    CheckWallet(false);
    ServiceLocator::SubscribeMessage(MessageID::GUI::ShowText, this, &HUDController::OnShowText);
}

void HUDController::Deinitialize() {
    m_GameplayDirector = {};
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::ShowText, this, &HUDController::OnShowText);
}

void HUDController::OnShowText(const engine::Payload&, const engine::Payload& data) {
    m_HUDTextMesh->AddRow(data.ValueOr<std::string>({}), engine::Color::White);
}

void HUDController::CheckWallet(bool showsChanges) {
    if (!m_GameplayDirector || !m_GameplayDirector->Saves()) return; // its scene is going
    for (const auto& [currency, last] :
         {std::pair{CurrencyType::GameMoney, &m_LastMoney}, {CurrencyType::Jx_Coin, &m_LastJxCoins}}) {
        const int now = CurrencyManager::GetCurrencyQuantity(m_GameplayDirector->Saves()->playerSave, currency);
        // Stores the new amount while subtracting the old one: going from 100 to 70 gives -30,
        // passed on as 30 to the minus format. Each change is therefore reported once.
        const int change = now - std::exchange(*last, now);
        if (change != 0 && showsChanges)
            m_HUDTextMesh->AddRow(change > 0 ? GetPlusFormat(currency, change) : GetMinusFormat(currency, -change));
    }
}

}
