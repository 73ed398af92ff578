#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/settings/catalogues/QualitySchemes.h"
#include "world/vehicles/traffic/DynamicScheme.h"

namespace App {

/// What the saved graphics quality allows the city to hold.
class QualitySchemeManager final : public GameplayManager {
    ENGINE_TYPE(QualitySchemeManager)
public:
    int GetOrder() const override { return InitOrder::QualityConfig; }
    /// Chosen at the first call; a changed quality applies from the next scene on.
    QualityScheme& GetScheme();
    App::DynamicScheme& DynamicScheme() { return m_DynamicScheme; }
    void SetDynamicScheme(const App::DynamicScheme& value) { m_DynamicScheme = value; }

protected:
    void OnInitialize() override;

private:
    engine::Held<QualitySchemes> schemes;
    QualityScheme* scheme = nullptr; ///< one of `schemes`
    App::DynamicScheme m_DynamicScheme;
};

}
