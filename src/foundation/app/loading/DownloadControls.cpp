/*
 * Small controls for the download screen: a progress bar, a yes/no question and a button for one
 * pack. They only show values and record or pass on clicks; whoever owns them drives the download
 * and reads the answers.
 */
#include "foundation/app/loading/DownloadControls.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::ProgressBarControl) {
    ENGINE_FIELD(m_ImageProgress);
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_TextTemplate);
}
ENGINE_DESCRIBE(App::YesNoDialog) {
    ENGINE_FIELD(m_ButtonYes);
    ENGINE_FIELD(m_ButtonNo);
    ENGINE_FIELD(m_Text);
}
ENGINE_DESCRIBE(App::AssetPackControl) {}

namespace App {

void ProgressBarControl::SetProgress(float value) {
    m_Progress = value;
    m_ImageProgress->SetFillAmount(value);
    if (!m_TextTemplate.empty()) SetText(engine::Format(m_TextTemplate, value));
}

const std::string& ProgressBarControl::Text() const { return m_Text->GetText(); }
void ProgressBarControl::SetText(const std::string& text) { m_Text->SetText(text); }

// Does not go through SetProgress(0), which with a template would write the text for zero instead
// of leaving it empty.
void ProgressBarControl::Clear() {
    m_Progress = 0;
    m_ImageProgress->SetFillAmount(0);
    SetText("");
}

void YesNoDialog::OnObjectCreated() {
    AddClickListener(m_ButtonYes, this, [this] { m_Result = EResult::Yes; });
    AddClickListener(m_ButtonNo, this, [this] { m_Result = EResult::No; });
}

void YesNoDialog::Show(const std::string& text) {
    m_Text->SetText(text);
    // Activation runs OnObjectEnabled, which sets the result back to Waiting, so close the dialog
    // between two questions.
    Sceneling()->SetActive(true);
}

void AssetPackControl::OnObjectCreated() {
    Button::OnObjectCreated();
    m_Text = FindInChildren<engine::Text>(true);
}

void AssetPackControl::SetInfo(const std::shared_ptr<AssetPackData>& info) {
    m_Info = info;
    // SetInfo may come before OnObjectCreated has looked for the text.
    if (!m_Text) m_Text = FindInChildren<engine::Text>(true);
    m_Text->SetText(info->AssetPackName());
}

void AssetPackControl::OnPointerClick(const engine::PointerEvent& event) {
    Button::OnPointerClick(event);
    m_Clicked.Raise(this);
}

}
