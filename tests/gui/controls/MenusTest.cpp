/*
 * Checks small parts of the menus: the sound of a button, the confirm dialog, a list row, the link
 * buttons and the short title of the start screen. Most tests build their object from a few lines
 * of JSON, hang it on the fixture's canvas and click its buttons in code. Callbacks write what
 * they hear into a local string or list, and the test compares that record at the end, so answers
 * that are missing, doubled or in the wrong order all show.
 */
#include "ControlsTest.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Json.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/PanelTypeHelper.h"
#include "foundation/gui/controls/ConfirmDialog.h"
#include "foundation/gui/controls/InitialGameControl.h"
#include "foundation/settings/GameConfigDataform.h"
#include "foundation/sound/CameraSounds.h"
#include "frontend/menus/MenuListItems.h"

using namespace App;
using engine::Ref;

class Menus : public ControlsTest {
protected:
    // In the JSON, `#yes/Button` means the Button component on the node named `yes`, so the names
    // under `children` must match these references.
    Ref<engine::Sceneling> Add(const std::string& json) const {
        return engine::Blueprint::Read(engine::JsonDocument(json).Root(), "Thing")->Instantiate(canvas->Sceneling());
    }
    static void Click(const Ref<engine::Sceneling>& object) { object->FindComponent<engine::Button>()->Click(); }
};

TEST_F(Menus, EveryButtonClicks) {
    const auto camera = engine::Sceneling::Create("Camera");
    const auto source = engine::Sceneling::Create("Sounds", camera)->AddComponent<engine::AudioSource>();
    camera->AddComponent<CameraSounds>();
    const auto button = Make<engine::Button>("Assets/ui/PrimaryButton.blueprint.json");
    Step();
    // Silence before the click proves that the click starts the sound, and not the scene.
    EXPECT_FALSE(source->IsPlaying());
    button->Click();
    EXPECT_TRUE(source->IsPlaying());
}

TEST_F(Menus, DialogsAnswerTheLastCallerOnce) {
    const auto object = Add(
        R"({"components": {"RectTransform": {}, "ConfirmDialog": {"buttonAccept": "#yes/Button", "buttonClose": "#no/Button", "textDescription": "#text/Text"}},
        "children": {"yes": {"base": "Assets/ui/Button.blueprint.json"}, "no": {"base": "Assets/ui/Button.blueprint.json"}, "text": {"base": "Assets/ui/Label.blueprint.json"}}})");
    const auto dialog = object->FindComponent<ConfirmDialog>();
    std::string answers;
    // Writes who asked and how it ended, so accepting the question of `b` adds "b+".
    const auto ask = [&](char who) {
        dialog->Show("?", [&answers, who](ConfirmDialog::Result result) {
            answers += {who, result == ConfirmDialog::Result::Accept ? '+' : '-'};
        });
    };
    ask('a');
    // Asked while the first question is open. It takes over the dialog, and `a` never gets an
    // answer.
    ask('b');
    Click(object->FindDeep("yes"));
    EXPECT_FALSE(object->IsActive());
    ask('c');
    Click(object->FindDeep("no"));
    EXPECT_EQ(answers, "b+c-");

    // The answer opens the dialog again from inside the callback. Closing it after the callback
    // has run would hide the new question.
    dialog->Show("?", [&](auto) { ask('d'); });
    Click(object->FindDeep("yes"));
    EXPECT_TRUE(object->IsActive()) << "an answer may lead to the next question";
}

TEST_F(Menus, RowsHideWithoutData) {
    const auto object = Add(
        R"({"base": "Assets/ui/Row.blueprint.json", "components": {"LanguageListItemControl": {"text": "#label/Text", "buttonEnable": "#button/Button"}},
        "children": {"button": {"base": "Assets/ui/Button.blueprint.json", "changes": {"label": {"name": "caption"}, "frame": {"name": "ring"}}}}})");
    const auto row = object->FindComponent<LanguageListItemControl>();
    std::string chosen;
    row->Selected = [&](const auto& data) {
        // The name is copied before the row is emptied, since `data` is only a reference and
        // SetData replaces what the row holds.
        chosen = data.FileName;
        // Empty data hides the row, even while its own click is being handled.
        row->SetData({});
    };
    row->Initialize();
    row->SetData(LanguageListItemControl::ItemData{"de", "de", "Deutsch", false});
    EXPECT_EQ(object->FindChild("label")->FindComponent<engine::Text>()->GetText(), "Deutsch");
    Click(object->FindDeep("button"));
    EXPECT_EQ(chosen, "de");
    EXPECT_FALSE(object->IsActive());
}

TEST_F(Menus, LeadToTheRightPages) {
    EXPECT_EQ(PanelTypeHelper::GetDefaultView(SceneType::MenuHuawei), PanelType::MainMenu);
    EXPECT_EQ(PanelTypeHelper::GetDefaultView(SceneType::WingsuitMinigame), PanelType::Game);

    engine::List<std::string> opened;
    engine::Platform::SetLinkOpener([&](const std::string& link) {
        opened.Add(link);
        return true;
    });
    const auto button = Add(
        R"({"base": "Assets/ui/Button.blueprint.json", "components": {"RateorMoreGameButton": {"androidStoreLink": "https://shop.example/?id=", "rateOn": true}}})");
    Click(button);
    // The second click has to open the same page again, so the first may not use the button up.
    Click(button);
    // Taken away before `opened` goes out of scope, because the opener holds a reference to it.
    engine::Platform::SetLinkOpener({});
    const std::string page = "https://shop.example/?id=" + engine::Platform::ApplicationId();
    EXPECT_EQ(opened, (engine::List<std::string>{page, page}));
}

TEST_F(Menus, StartScreenShowsTheShortTitle) {
    // The text after the last " - " is dropped, so "City - Two - Company" keeps its first
    // separator. A title without one stays whole, and so does " - City", which would otherwise
    // become empty.
    for (const auto& [whole, shown] :
         {std::pair("City - Two - Company", "City - Two"), {"City", "City"}, {" - City", " - City"}}) {
        GameConfigData config(*engine::NewAsset<GameConfigDataform>("title"));
        config.SetTitleName(whole);
        EXPECT_EQ(InitialGameControl::GetShortTitle(&config), shown);
    }
}
