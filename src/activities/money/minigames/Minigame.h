#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/SceneType.h"
#include "foundation/save/CurrencyType.h"

namespace App {

struct Config {
    float TimeLimit = 0; ///< seconds
};

enum class MinigameResult : int32_t { None = 0, Completed = 1, Failed = 2 };

/// Of this frame, in real time, since the world stands still behind such a game: none while another window is in front,
/// and little of the long frame that ends a phone call.
float SecondsPlayed();

/// A game against the clock that its screen drives.
class Minigame {
public:
    virtual ~Minigame() = default;
    void Start(const Config& config);
    void Update();

    MinigameResult Result = MinigameResult::None;
    float TimeLimit = 0;    ///< seconds left
    float MaxTimeLimit = 0; ///< seconds at the start

protected:
    virtual void OnStart(const Config&) {}
    virtual void OnUpdate(float) {}
};

struct MiniGameConfig {
    ENGINE_RECORD(MiniGameConfig)
    App::CurrencyType CurrencyType() const { return currencyType; }
    App::SceneType SceneType() const { return sceneType; }
    bool AllowCompanions() const { return allowCompanions; }

    App::CurrencyType currencyType = App::CurrencyType::RouletteMoney; ///< the scene's chips
    App::SceneType sceneType = App::SceneType::RouletteMiniGame;
    bool allowCompanions = false;
};

/// One in each mini-game scene.
class MiniGameService final : public engine::Component {
    ENGINE_TYPE(MiniGameService)
public:
    const MiniGameConfig& Config() const { return miniGameConfig; }

private:
    MiniGameConfig miniGameConfig;
};

}
