#pragma once
#include "activities/casino/TableParts.h"

namespace engine {
class CanvasGroup;
}

namespace App {

class QvHorsesRaceGame;

struct BBStaticVariable {
    static inline const engine::List<std::string> horse_line_runnerName{"Ultimus",    "Biscuit", "Fiorella",
                                                                        "Tradittore", "Hetrugo", "Gibson"};
    static inline bool wantBBLog = false;

    static const std::string& GetRunnerName(int lineCode) { return horse_line_runnerName[size_t(lineCode - 1)]; }
    static void BBLog(const std::string& text);
};

/// A runner. It gallops at a speed that is drawn again every few seconds.
class QvHorseController final : public engine::Component {
    ENGINE_TYPE(QvHorseController)
public:
    void RealStart();
    void StopRace();
    bool IsRunning() const { return bCanRun; }
    /// In gold, so that the player finds it in the field.
    void ShowBacked(bool isBacked) { m_Backed->SetActive(isBacked); }

    int lineCode = 1; ///< 1..6
    engine::Vector3 horseStartingPos;

private:
    void OnObjectCreated() override { Sceneling()->SetName(BBStaticVariable::GetRunnerName(lineCode)); }
    void OnFirstFrame() override;
    void OnPhysicsStep(float deltaTime) override;
    void ChangeSpeed();
    void PlayIdle();

    float minSpeed = 5, maxSpeed = 7, speed = 0; ///< units per second
    bool bCanRun = false;
    engine::List<std::string> idleAnim; ///< clip names; the last is only used when it is the only one
    std::string m_GallopAnim = "Gallop";
    Table::Node m_Backed;
    engine::CallHandle m_SpeedChanges;
};

class QvHorsesController final : public engine::Component {
    ENGINE_TYPE(QvHorsesController)
public:
    void RunHorses();
    void SetHorsesToStartPosition();
    void HorseArriveToFinish(const Table::Node& horse);

    Table::Nodes horses;

private:
    void OnFirstFrame() override;

    engine::Ref<QvHorsesRaceGame> horsesraceGame;
    Table::Template horsesBlueprint;
    int finishedHorses = 0;
};

/// Follows the leader of a race, and hides the bets and a gamepad's cursor meanwhile.
class HorsesRaceCamera final : public engine::Component {
    ENGINE_TYPE(HorsesRaceCamera)
private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnLateFrame(float deltaTime) override;
    float Goal() const;

    engine::Ref<QvHorsesController> horsesController;
    engine::Ref<engine::CanvasGroup> bets;
    Table::Node m_Cursor; ///< of a gamepad
    float lead = 1;       ///< metres that it keeps behind the leader
};

class QvHorseFinishTrigger final : public engine::Component {
    ENGINE_TYPE(QvHorseFinishTrigger)
private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;

    engine::Ref<QvHorsesController> horsesController;
};

}
