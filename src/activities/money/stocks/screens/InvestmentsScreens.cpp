/*
 * Runs the screen of the player's businesses and the nested overview of their earnings. The main
 * controller turns moves, clicks and the confirm key into a chosen business and a chosen marketing
 * slot, and redraws rows and details from the saved records through Update(). Upgrades, claims and
 * campaign purchases go to InvestmentsSaveDataManager, which both controllers initialize on show
 * before reading from it. A campaign is picked on the nested marketing screen, which reports back
 * through a callback in the shared context.
 */
#include "activities/loot/CollectableLootItemSettings.h"
#include "activities/money/screens/ActivityScreen.h"
#include "activities/money/screens/TabControl.h"
#include "activities/money/stocks/InvestmentEarnings.h"
#include "activities/money/stocks/InvestmentsSaveDataManager.h"
#include "activities/money/stocks/screens/MarketingSelectionViewContext.h"
#include "activities/shop/screens/ArrowKeys.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include <tuple>

namespace App {

using engine::Held, engine::List, engine::Ref;

/// The row of one business.
class InvestmentItemControl final : public engine::Component {
    ENGINE_TYPE(InvestmentItemControl)
public:
    void Show(const InvestmentSettingsItem& settings, int level, bool canUpgrade, bool isSelected,
              std::function<void()> selected, std::function<void()> upgrade) {
        FindComponent<TabControl>()->Show(Feedback::Text(settings.NameID()), isSelected, selected);
        m_TextLevel->SetText(std::to_string(level));
        m_ButtonUpgrade->Sceneling()->SetActive(canUpgrade);
        // The same row is filled again on later updates. Without the clearing, one press would
        // also run the handlers of earlier fillings.
        m_ButtonUpgrade->Clicked().Clear();
        m_ButtonUpgrade->Clicked().Add(this, upgrade);
    }

private:
    Ref<engine::Text> m_TextLevel;
    Ref<engine::Button> m_ButtonUpgrade;
};

/// Holds the campaign of one kind.
class MarketingSlotControl final : public engine::Component {
    ENGINE_TYPE(MarketingSlotControl)
public:
    static constexpr engine::Color SelectedColor{0.2f, 1, 0};
    /// Empty without an icon.
    void Show(const Held<engine::Sprite>& icon, bool isHovered) {
        // The icon, the image's enabled state and the text for an empty slot change together, so a
        // slot shows either a campaign or that text.
        m_ImageIcon->SetSprite(icon);
        m_ImageIcon->SetEnabled(bool(icon));
        m_TextEmpty->SetActive(!icon);
        m_Frame->SetColor(isHovered ? SelectedColor : engine::Color::Black);
    }
    // Decides both which running campaign the slot shows and which kind OpenSlot() offers for it.
    MarketingType m_MarketingType = MarketingType::NewsPaper;

private:
    Ref<engine::Image> m_ImageIcon, m_Frame;
    Ref<engine::Sceneling> m_TextEmpty;
};

// Passes input on to the callbacks and draws the texts, both of which the controller sets. It
// keeps no selection of its own.
class InvestmentsView final : public ActivityView<PanelType::Investments> {
    ENGINE_TYPE(InvestmentsView)
public:
    bool IgnoreEventSystem() const override { return true; }

    Action Claim, ShowInfo, ConfirmItem;
    // Steps from the current selection, not positions: rows +1 is down, slots +1 is right.
    std::function<void(int rows, int slots)> Move;
    std::function<void(int slot)> SelectedMarketing;
    StringVar Name{""}, Description{""}, AttributesDescription{""}, EarningsValue{""};
    List<Ref<MarketingSlotControl>> m_MarketingSlots;
    Ref<engine::Image> m_ImageInvestment;

private:
    void OnRegisterInputs() override {
        ActivityView::OnRegisterInputs();
        Bind(m_ButtonClaim, Claim, &InputActions::AltGUI);
        Bind(m_ButtonInfo, ShowInfo, &InputActions::AltGUI2);
        // No button goes with this one: the key acts on whatever has the focus, a business or a
        // slot.
        Bind({}, ConfirmItem, &InputActions::Yes);
        for (int i = 0; i < m_MarketingSlots.Count(); ++i)
            inputs.OnClick(m_MarketingSlots[size_t(i)]->FindComponent<engine::Button>(),
                           [this, i] { SelectedMarketing(i); });
        // Without an input object only the stick moves are left out; the buttons above are already
        // bound.
        if (!m_input) return;
        using enum Axes2UsedDirection;
        // Each entry is a direction with its row step and slot step. The handlers copy the steps,
        // because the entries are gone by the time a stick moves.
        for (const auto& [way, rows, slots] : {std::tuple{Down, 1, 0}, {Up, -1, 0}, {Right, 0, 1}, {Left, 0, -1}}) {
            const auto move = [this, rows, slots] { Move(rows, slots); };
            inputs.OnStick(m_input->Joystick, way, UnlessArrowKey(move));
            inputs.OnStick(m_input->RightJoystick, way, move);
        }
    }
    void OnRefresh(bool) override {
        Draw(m_TextName, Name);
        Draw(m_TextDescription, Description);
        Draw(m_TextAttributesDescription, AttributesDescription);
        Draw(m_TextEarnings, EarningsValue);
    }

    Button m_ButtonClaim, m_ButtonInfo;
    Label m_TextName, m_TextDescription, m_TextAttributesDescription, m_TextEarnings;
};

// The selection is two indices: idx_item into m_IDs and idx_selectedSlot into the view's slots.
// m_IDs may be empty, so check that before indexing it with idx_item.
class InvestmentsViewController final : public BaseController<InvestmentsView> {
    ENGINE_TYPE(InvestmentsViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { viewsManager->ShowLastGameplayView(); };
        view->Claim = [this] {
            // The sound needs a successful claim, the redraw doesn't. The earnings text isn't part
            // of Update(); OnRefresh() renews it.
            if (investments->Claim()) Feedback::Play(m_CollectSound);
            Update();
        };
        view->ShowInfo = [this] {
            // Asks for each business in the settings, while m_IDs holds just those that the game's
            // config lists too.
            const auto all = std::make_shared<InvestmentEarningsInfoViewContext>();
            for (const InvestmentSettingsItem& item : SettingsManager::InvestmentSettings()->Items())
                all->InvestmentIDs.Add(item.ID());
            viewsManager->ShowNestedView(PanelType::InvestmentEarningsInfo, all);
        };
        view->Move = [this](int rows, int slots) {
            // With no businesses the modulo below would divide by zero.
            if (m_IDs.IsEmpty()) return;
            // Rows wrap around. Adding the count first keeps the index from going negative: with 4
            // rows, up from 0 gives (0 - 1 + 4) % 4 = 3, and down from 3 gives 0.
            idx_item = (idx_item + rows + m_IDs.Count()) % m_IDs.Count();
            // Slots don't wrap. With 3 of them the index runs from -1 to 2, and left from slot 0
            // gives the focus back to the list.
            idx_selectedSlot = std::clamp(idx_selectedSlot + slots, -1, view->m_MarketingSlots.Count() - 1);
            Update();
        };
        view->ConfirmItem = [this] { idx_selectedSlot < 0 ? Upgrade(idx_item) : OpenSlot(idx_selectedSlot); };
        // A click opens the slot at once, whatever has the focus, and leaves idx_selectedSlot as
        // it was.
        view->SelectedMarketing = [this](int slot) { OpenSlot(slot); };
    }

    void OnShow(bool resume) override {
        investments = ServiceLocator::Get<InvestmentsSaveDataManager>();
        investments->Initialize(gameplayDirector);
        m_IDs.Clear();
        // Keeps the config's order. An ID unknown to the settings is left out here because
        // Update() and ShowSelected() use the result of Find() without a test.
        for (const InvestmentPresetData& preset : gameplayDirector->GameConfig()->Investments().Investments())
            if (SettingsManager::InvestmentSettings()->Find(preset.InvestmentID())) m_IDs.Add(preset.InvestmentID());
        // A resumed screen keeps its selection; a fresh one starts at the first business with the
        // focus on the list.
        if (!resume) idx_item = 0, idx_selectedSlot = -1;
        Update();
    }

    /// They may fall due while he looks.
    void OnRefresh(bool) override {
        view->EarningsValue.SetValue(Feedback::Money(investments->GetTotalAcquiredRewards()));
    }

    // Redraws the rows and the details of the chosen business. A changed index isn't visible until
    // this has run.
    void Update() {
        FillRows(m_Items, m_IDs.Count(), m_Blueprint, m_List, [this](InvestmentItemControl& row, int i) {
            const std::string& id = m_IDs[size_t(i)];
            const int level = investments->GetOrCreate(id)->m_Level;
            // A click on the row only selects it. Its upgrade button selects and upgrades in one
            // go, since Upgrade() sets idx_item itself.
            row.Show(
                *SettingsManager::InvestmentSettings()->Find(id), level, investments->CanUpgrade(id), i == idx_item,
                [this, i] { idx_item = i, Update(); }, [this, i] { Upgrade(i); });
        });
        if (!m_IDs.IsEmpty()) ShowSelected(*investments->GetOrCreate(m_IDs[size_t(idx_item)]));
    }

    void ShowSelected(const InvestmentSaveDataItem& record) {
        constexpr int CurrentLevelTextID = 4110, NextLevelTextID = 4111;
        const auto settings = SettingsManager::InvestmentSettings()->Find(record.m_InvestmentID);
        view->m_ImageInvestment->SetSprite(settings->Icon());
        view->Name.SetValue(Feedback::Text(settings->NameID()));
        view->Description.SetValue(Feedback::Text(settings->DescriptionID()));
        // Any refusal by CanUpgrade() turns the price of the next level red; the current level's
        // price is never marked.
        const bool isNextTooDear = !investments->CanUpgrade(record.m_InvestmentID);
        std::string levels;
        // A business at level 2 gets a paragraph for level 2 and one for level 3. A number that
        // has no level is skipped, so there may be just one paragraph, and the blank line comes
        // only between two.
        for (const auto [heading, number, isTooDear] : {std::tuple{CurrentLevelTextID, record.m_Level, false},
                                                        {NextLevelTextID, record.m_Level + 1, isNextTooDear}})
            if (const InvestmentLevel* level = investments->FindInvestmentLevel(record.m_InvestmentID, number))
                levels += (levels.empty() ? "" : "\n\n") + Feedback::Text(heading) + "\n" + Describe(*level, isTooDear);
        view->AttributesDescription.SetValue(levels);
        for (int i = 0; i < view->m_MarketingSlots.Count(); ++i) {
            MarketingSlotControl& slot = *view->m_MarketingSlots[size_t(i)];
            // Stays empty if no campaign is of this slot's kind, and the slot then shows as empty.
            // A campaign whose settings aren't found is passed over; if several fit, the last
            // one's icon is shown.
            Held<engine::Sprite> icon;
            for (const auto& campaign : record.m_MarketingItems)
                if (const auto kind = SettingsManager::MarketingSettings()->Find(campaign->m_MarketingSettingsID);
                    kind && kind->MarketingType() == slot.m_MarketingType)
                    icon = kind->Icon();
            slot.Show(icon, i == idx_selectedSlot);
        }
    }

    // Gives the price line, then one line for each reward with its title, amount and duration. A
    // reward whose loot isn't in the settings gets no line.
    std::string Describe(const InvestmentLevel& level, bool isTooDear) const {
        constexpr int PriceTextID = 12906;
        std::string text = Feedback::Text(PriceTextID) + ": " + Feedback::Money(level.GetPrice(gameplayDirector));
        // Coloured before the rewards are appended, so that only the price turns red.
        if (isTooDear) text = Feedback::Colored(text, Feedback::Red);
        const CollectableLootItemSettingsFactoryProvider factories;
        for (const InvestmentRewardItem& item : level.Items()) {
            const auto loot = SettingsManager::LootItemsSettings()->Find(item.LootItemID());
            // A reward that has a factory counts as money: its amount includes the skill bonus and
            // is written as money. Others show the plain number from their settings.
            const auto* money = factories.FindFactory(item);
            const std::string amount =
                money ? Feedback::Money(investments->GetAmountWithSkillBonus(money->Create(item)->Amount()))
                      : std::to_string(item.AmountSettings().Amount());
            if (loot)
                text += engine::Format("\n{0}: {1}/{2}", Feedback::Text(loot->TitleID()), amount,
                                       level.DurationSettings().GetFormattedText());
        }
        return text;
    }

    // Reached from a row's button and from the confirm key, so the checks for an empty list and
    // for the input delay stand here and not in the callers.
    void Upgrade(int index) {
        const auto input = ServiceLocator::GetInput();
        if (m_IDs.IsEmpty() || input->IsInputDelayed()) return;
        // Set before the attempt, so that the details show this business even if the upgrade is
        // refused.
        idx_item = index;
        if (investments->TryUpgradeInvestmentItem(m_IDs[size_t(index)])) {
            input->SetInputDelay(0.5f); // the second of two quick presses would buy the next level, for twice as much
            // Sent on success only, so a refused upgrade adds nothing to the challenge.
            ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                        ChallengeType::BuyAtmInvestmentsShops);
        }
        Update();
    }

    void OpenSlot(int slot) {
        constexpr int NotBoughtTextID = 181203;
        if (m_IDs.IsEmpty()) return;
        const auto request = std::make_shared<MarketingSelectionViewContext>();
        request->InvestmentID = m_IDs[size_t(idx_item)];
        // A campaign needs a business that has been bought; otherwise the refusal is shown and the
        // selection screen doesn't open.
        if (!investments->GetOrCreate(request->InvestmentID)->IsBuyed())
            return Feedback::ShowRefusal(this, NotBoughtTextID);
        // The slot's own kind is the only one offered, so what is bought fits the slot it was
        // opened from.
        request->AllowedTypes = {view->m_MarketingSlots[size_t(slot)]->m_MarketingType};
        // Runs while the selection screen is still open. The business comes from the context and
        // not from idx_item, so it is the one the request was made for. A failed purchase is known
        // here by its error text; an empty text shows nothing.
        request->OnBuyedItem = [this](const MarketingSelectionViewContext& chosen) {
            std::string error;
            investments->TryBuyMarketingItem(chosen.InvestmentID, chosen.Output.MarketingSettingsItem->ID(),
                                             chosen.Output.PriceSettings, error);
            if (!error.empty()) Feedback::ShowText(this, error);
        };
        viewsManager->ShowNestedView(PanelType::MarketingSelection, request);
    }

    Held<engine::Blueprint> m_Blueprint;
    Ref<engine::Sceneling> m_List;
    Held<engine::AudioClip> m_CollectSound;
    // Fetched in OnShow(). The callbacks set in OnInitialize() use it, so they must not run before
    // the first show.
    Ref<InvestmentsSaveDataManager> investments;
    // Row i of the list shows the business m_IDs[i], so the row handlers can pass plain indices.
    List<std::string> m_IDs;
    List<Ref<InvestmentItemControl>> m_Items;
    int idx_item = 0;
    int idx_selectedSlot = -1; ///< -1 while the list has the focus
};

// --- The overview of earnings

class InvestmentEarningRowControl final : public engine::Component {
    ENGINE_TYPE(InvestmentEarningRowControl)
public:
    Ref<engine::Text> TextColumn_1, TextColumn_2, TextColumn_3;
};

class InvestmentEarningsInfoView final : public ActivityView<PanelType::InvestmentEarningsInfo> {
    ENGINE_TYPE(InvestmentEarningsInfoView)
public:
    void ShowItems(const List<InvestmentEarningItem>& items) {
        // Titles and value rows come from two blueprints in an order that depends on the items, so
        // the list is built anew instead of refilling row i with item i.
        for (const auto& row : m_List->Children()) row->Destroy();
        for (const InvestmentEarningItem& item : items) {
            const auto made = (item.IsTitle() ? m_TitleBlueprint : m_RowBlueprint)->Instantiate(m_List);
            // The blueprint decides the filling: one with the three-column control gets name, date
            // and value, one without it gets the title in its text.
            if (const auto row = made->FindComponent<InvestmentEarningRowControl>()) {
                row->TextColumn_1->SetText(item.Name);
                row->TextColumn_2->SetText(item.Date);
                row->TextColumn_3->SetText(item.Value);
            } else {
                made->FindInChildren<engine::Text>(true)->SetText(item.Title);
            }
        }
        m_TextNoInvestments->SetActive(items.IsEmpty());
    }

private:
    Held<engine::Blueprint> m_RowBlueprint, m_TitleBlueprint;
    Ref<engine::Sceneling> m_List, m_TextNoInvestments;
};

class InvestmentEarningsInfoViewController final
    : public BaseController<InvestmentEarningsInfoView, InvestmentEarningsInfoViewContext> {
    ENGINE_TYPE(InvestmentEarningsInfoViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { viewsManager->BackNestedView(); };
    }
    void OnShow(bool) override {
        // Without a context there are no IDs to load, and the list stays as it was.
        if (!context) return;
        const auto investments = ServiceLocator::Get<InvestmentsSaveDataManager>();
        investments->Initialize(gameplayDirector);
        // The loader collects the earnings of the businesses named in the context, and the factory
        // turns them into the titles and rows that the view draws.
        view->ShowItems(InvestmentEarningItemFactory::CreateItems(
            InvestmentEarningsInfoItemLoader::LoadItems(*investments, *context)));
    }
};

}

// No code above fills the references listed in these blocks, so a new one must be listed too or it
// stays unset.
ENGINE_DESCRIBE(App::InvestmentItemControl) {
    ENGINE_FIELD(m_TextLevel);
    ENGINE_FIELD(m_ButtonUpgrade);
}
ENGINE_DESCRIBE(App::MarketingSlotControl) {
    ENGINE_FIELD(m_MarketingType);
    ENGINE_FIELD(m_ImageIcon);
    ENGINE_FIELD(m_Frame);
    ENGINE_FIELD(m_TextEmpty);
}
ENGINE_DESCRIBE(App::InvestmentsView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(m_ButtonClaim);
    ENGINE_FIELD(m_ButtonInfo);
    ENGINE_FIELD(m_MarketingSlots);
    ENGINE_FIELD(m_ImageInvestment);
    ENGINE_FIELD(m_TextName);
    ENGINE_FIELD(m_TextDescription);
    ENGINE_FIELD(m_TextAttributesDescription);
    ENGINE_FIELD(m_TextEarnings);
}
// The save manager, the IDs, the rows and both indices are missing here because the controller
// sets them at run time.
ENGINE_DESCRIBE(App::InvestmentsViewController) {
    ENGINE_FIELD(m_Blueprint);
    ENGINE_FIELD(m_List);
    ENGINE_FIELD(m_CollectSound);
}
ENGINE_DESCRIBE(App::InvestmentEarningRowControl) {
    ENGINE_FIELD(TextColumn_1);
    ENGINE_FIELD(TextColumn_2);
    ENGINE_FIELD(TextColumn_3);
}
ENGINE_DESCRIBE(App::InvestmentEarningsInfoView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(m_RowBlueprint);
    ENGINE_FIELD(m_TitleBlueprint);
    ENGINE_FIELD(m_List);
    ENGINE_FIELD(m_TextNoInvestments);
}
ENGINE_DESCRIBE(App::InvestmentEarningsInfoViewController) {}
