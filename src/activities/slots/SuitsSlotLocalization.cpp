/*
 * Puts translated texts on the slot game's labels and into strings that other code reads. Text ids
 * run in one block from 16100 to 16153, shared out between Translate and the table below.
 * Translate handles the labels held as fields and the string fields, and runs when the component
 * that claims the scene's single place is created. PopUpLocalization needs no fields: it goes
 * through the texts under a given root and picks them by object name, which suits windows that
 * appear later.
 */
#include "activities/slots/SuitsSlotLocalization.h"
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::Slots::SuitsSlotLocalization) {
    ENGINE_FIELD(GameNameText);
    ENGINE_FIELD(GameNameHeadlineText);
    ENGINE_FIELD(LobbyText);
    ENGINE_FIELD(BalanceText);
    ENGINE_FIELD(LevelText);
    ENGINE_FIELD(LinesText);
    ENGINE_FIELD(LineBetText);
    ENGINE_FIELD(AutoSpinsText);
    ENGINE_FIELD(TotalBetText);
    ENGINE_FIELD(MaxBetText);
    ENGINE_FIELD(FreeText);
    ENGINE_FIELD(SpinText);
    ENGINE_FIELD(HoldToAutospinText);
}
ENGINE_DESCRIBE(App::Slots::SuitSlotPopUpLocalization) {}

namespace App::Slots {

namespace {

// Ties the name of a label's scene object to its text id. The name must match exactly, including
// upper and lower case.
struct TranslationPair {
    std::string_view fieldName;
    int textID;
};

// Ids go on where Translate's counter stops, at 16127. TextCOLLECT and TextCollect are two
// spellings for the same text, so the last entry goes back to the first id. Renaming a scene
// object without its entry here leaves that label untranslated.
constexpr TranslationPair LateTranslations[] = {{"TextCOLLECT", 16127},
                                                {"TextMaxiJackpotCaption", 16128},
                                                {"TextSUPPORT", 16129},
                                                {"TextDEVELOPEDBY", 16130},
                                                {"TextNeedHelpQuestion", 16131},
                                                {"TextBIGWINCaption", 16132},
                                                {"TextMegaJackpotCaption", 16133},
                                                {"TextMiniJackpotCaption", 16134},
                                                {"TextLEVELUPCaption", 16135},
                                                {"TextLevelUpReward", 16136},
                                                {"TextXPRequiredToLevelUp", 16137},
                                                {"TextOk", 16138},
                                                {"TextNo", 16139},
                                                {"Text1-2-3-2-1Rule", 16140},
                                                {"TextPayLinesCaption", 16141},
                                                {"TextMinorSymbolsCaption", 16142},
                                                {"TextMajorSymbolsCaption", 16143},
                                                {"TextMajorSymbolScatter", 16144},
                                                {"TextMajorSymbolWild", 16145},
                                                {"TextMajorSymbolBonus", 16146},
                                                {"TextMajorSymbolBonusFreeSpins", 16147},
                                                {"Text2-3-4-3-2Rule", 16148},
                                                {"Text3x3Rule", 16149},
                                                {"TextMajorSymbol3x3Bonus", 16150},
                                                {"Text3x5AllRule", 16151},
                                                {"TextMajorSymbol4x5Bonus", 16152},
                                                {"TextCollect", 16127}};

}

void SuitsSlotLocalization::Translate() {
    const auto text = LocalizationManager::GetLocalizedText;
    // The ids follow each other in this order.
    int id = 16100;
    // The position in the list decides the id: GameNameText gets 16100, FreeText 16109 and
    // SpinText 16110. Inserting or moving an entry shifts the text of all that follow, in the next
    // loop too.
    for (const Label& label : {GameNameText, LobbyText, BalanceText, LevelText, LinesText, LineBetText, AutoSpinsText,
                               TotalBetText, MaxBetText, FreeText, SpinText})
        SetTextString(label, text(id++));
    // Counts on from the labels, so holdToAutoSpin gets 16111 and selectAnySlotline 16126.
    // Pointers are listed because the fields themselves must be written, not copies of them.
    for (std::string* field :
         {&holdToAutoSpin, &autoText, &coin, &coins, &pleaseSelectAnyLine, &youHaveNoMoney, &reelIcon, &reel,
          &payLineReel, &payout, &payoutPercent, &paylineSharp, &any, &failed, &clickToSpinToStart, &selectAnySlotline})
        *field = text(id++);
    // These three stand outside the count: the headline repeats the game's name, free repeats the
    // text of FreeText, and 16153 comes after the last id of the table.
    SetTextString(GameNameHeadlineText, text(16100));
    SetTextString(HoldToAutospinText, text(16153));
    free = text(16109);
}

void SuitsSlotLocalization::PopUpLocalization(const Node& root) {
    for (const Label& label : GetComponentsInChildrenSafe<engine::Text>(root, true))
        for (const auto& [fieldName, textID] : LateTranslations)
            if (label->Sceneling()->Name() == fieldName)
                label->SetText(LocalizationManager::ReplaceNewLines(LocalizationManager::GetLocalizedText(textID)));
}

}
