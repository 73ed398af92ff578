#pragma once
#include "engine/ui/Selectable.h"
#include "foundation/app/loading/AssetPackData.h"

namespace engine {
class Image;
class Text;
}

namespace App {

/// A bar with a text.
class ProgressBarControl final : public engine::Component {
    ENGINE_TYPE(ProgressBarControl)
public:
    float Progress() const { return m_Progress; }
    void SetProgress(float value); ///< 0..1
    const std::string& Text() const;
    void SetText(const std::string& text);
    /// "{0:P0}" shows the progress; empty leaves the text alone.
    const std::string& ProgressTextTemplate() const { return m_TextTemplate; }
    void SetProgressTextTemplate(std::string pattern) { m_TextTemplate = std::move(pattern); }
    void Clear();

private:
    engine::Ref<engine::Image> m_ImageProgress;
    engine::Ref<engine::Text> m_Text;
    float m_Progress = 0;
    std::string m_TextTemplate;
};

/// A question with two answers. The caller polls `Result` each frame until it is no longer `Waiting`.
class YesNoDialog final : public engine::Component {
    ENGINE_TYPE(YesNoDialog)
public:
    enum class EResult : uint8_t { Waiting, Yes, No };

    void Show(const std::string& text);
    void Close() { Sceneling()->SetActive(false); }
    EResult Result() const { return m_Result; }
    void SetResult(EResult result) { m_Result = result; }

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { m_Result = EResult::Waiting; }

    engine::Ref<engine::Button> m_ButtonYes, m_ButtonNo;
    engine::Ref<engine::Text> m_Text;
    EResult m_Result = EResult::Waiting;
};

/// A button for one pack.
class AssetPackControl final : public engine::Button {
    ENGINE_TYPE(AssetPackControl)
public:
    const std::shared_ptr<AssetPackData>& Info() const { return m_Info; }
    void SetInfo(const std::shared_ptr<AssetPackData>& info);
    /// Unlike the button's event, it carries the control.
    engine::Event<engine::Ref<AssetPackControl>>& PackClicked() { return m_Clicked; }
    void OnPointerClick(const engine::PointerEvent& event) override;

private:
    void OnObjectCreated() override;

    std::shared_ptr<AssetPackData> m_Info;
    engine::Ref<engine::Text> m_Text;
    engine::Event<engine::Ref<AssetPackControl>> m_Clicked;
};

}
