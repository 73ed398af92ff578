#pragma once
#include "engine/platform/GameServices.h"
#include "engine/scene/Component.h"

namespace App {

class IGameConfig;

/// Signs the player in to the platform's game services.
struct LoginGamePlayService {
    using Status = engine::GameServices::Status;
    static bool IsAuthenticatePlayer() { return engine::GameServices::IsSignedIn(); }
    static void SignInPlayer(bool isInteractive) { engine::GameServices::SignIn(isInteractive); }
    /// The new status and an error code, 0 for none.
    static engine::Event<Status, int>& OnAuthStatusChange() { return engine::GameServices::StatusChanged(); }
};

enum class GamePlayServiceState : int32_t {
    None = 0,
    TryAuthenticating = 1,
    CheckState = 2,
    Authenticating = 3,
    Authenticated = 4,
    NotAvailable = 5,
    Error = 6
};

/// The connection to the platform's game services, kept for the whole run.
class GamePlayService final : public engine::Component {
    ENGINE_TYPE(GamePlayService)
public:
    static bool IsAchievemtsAvailable() { return true; }
    void Initialize(const engine::Ref<IGameConfig>&) { Connect(); }
    GamePlayServiceState State() const { return m_State; }
    /// Tries again in the next frame.
    void SetCheckState() { m_State = GamePlayServiceState::CheckState; }

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;
    void Connect();
    void OnAuthStatusChange(LoginGamePlayService::Status status, int error);

    bool m_IsLoadAchievements = true;
    GamePlayServiceState m_State = GamePlayServiceState::None;
};

}
