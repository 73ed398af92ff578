#pragma once
#include "foundation/gui/PanelType.h"
#include "foundation/gui/contexts/CloudSaveResolverViewContext.h"
#include "world/gui/BaseController.h"

namespace engine {
class Button;
}

namespace App {

class CloudInfoSaveEntity;
class PlayerSaveEntity;

/// Shows what the device and the cloud hold, side by side.
class CloudSaveResolverView final : public BaseView {
    ENGINE_TYPE(CloudSaveResolverView)
public:
    PanelType GetViewType() const override { return PanelType::CloudSaveResolver; }
    bool IsGameplayView() const override { return false; }

    StringVar LocalMessage{""}, CloudMessage{""};
    /// The controller's. Without the second there is nothing to take from the cloud.
    std::function<void()> OnSelectedLocalClick, OnSelectedCloudClick;

private:
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool force) override;

    engine::Ref<engine::Text> m_TextLocalDescription, m_TextCloudDescription;
    engine::Ref<engine::Button> m_ButtonSelectLocal, m_ButtonSelectCloud;
};

/// The player takes one side and confirms it. There is no other way out.
class CloudSaveResolverViewController final
    : public BaseController<CloudSaveResolverView, CloudSaveResolverViewContext> {
    ENGINE_TYPE(CloudSaveResolverViewController)
private:
    void OnShow(bool resume) override;
    void Choose(CloudResolveType side);
    static std::string Describe(const CloudInfoSaveEntity* info, const engine::Ref<PlayerSaveEntity>& player);
};

}
