#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Writes the text element beside it. A text wrapped in "<incr>" and "</incr>" swells and shrinks, in real time.
class RichText final : public engine::Component {
    ENGINE_TYPE(RichText)
public:
    void SetText(std::string_view text);
    void SetGrowingText(const std::string& text) { SetText("<incr>" + text + "</incr>"); }

private:
    void OnFrame(float) override;

    float m_Growth = 0.06f; ///< fraction of its size
    float m_Period = 1.4f;  ///< seconds
    bool m_IsGrowing = false;
};

}
