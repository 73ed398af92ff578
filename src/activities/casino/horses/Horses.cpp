/*
 * Runs a horse race whose result comes from the movement itself: each horse gallops at speeds
 * drawn at random, and the order of arrival gives the places. `RunHorses` starts the runners, the
 * physics steps carry them forward, and the finish trigger hands each arrival to the controller.
 * The controller stops that horse, records its place and ends the race with the last one. A camera
 * follows the leader meanwhile. The horses must be put back to the start before another run, as
 * `RunHorses` does not move them.
 */
#include "activities/casino/horses/Horses.h"

#include "activities/casino/horses/HorsesRaceGame.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/DateTime.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Canvas.h"

ENGINE_DESCRIBE(App::QvHorseController) {
    ENGINE_FIELD(lineCode);
    ENGINE_FIELD(minSpeed);
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(idleAnim);
    ENGINE_FIELD(m_GallopAnim);
    ENGINE_FIELD(m_Backed);
}
ENGINE_DESCRIBE(App::QvHorsesController) {
    ENGINE_FIELD(horsesraceGame);
    ENGINE_FIELD(horsesBlueprint);
}
ENGINE_DESCRIBE(App::HorsesRaceCamera) {
    ENGINE_FIELD(horsesController);
    ENGINE_FIELD(bets);
    ENGINE_FIELD(lead);
}
ENGINE_DESCRIBE(App::QvHorseFinishTrigger) { ENGINE_FIELD(horsesController); }

namespace App {

void BBStaticVariable::BBLog(const std::string& text) {
    if (wantBBLog) engine::Log::Info("{0} : {1}", engine::DateTime::Now(), text);
}

void QvHorseController::OnFirstFrame() {
    // Taken before any race, since `SetHorsesToStartPosition` returns the horse to this spot.
    horseStartingPos = Sceneling()->Position();
    // The small random delay keeps the horses from all beginning to idle in the same frame.
    CallLater(engine::Random::Range(0.01f, 0.05f), [this] { PlayIdle(); });
}

void QvHorseController::PlayIdle() {
    FindInChildren<engine::ClipPlayer>()->CrossFade(idleAnim[size_t(engine::Random::Range(0, idleAnim.Count() - 1))]);
}

void QvHorseController::RealStart() {
    FindComponent<engine::AudioSource>()->Play();
    // Draws a first speed at once, because the timer below brings the next only after some
    // seconds.
    ChangeSpeed();
    bCanRun = true;
    FindInChildren<engine::ClipPlayer>()->CrossFade(m_GallopAnim);
    // The delays are drawn for each horse, so they do not change speed in step. The handle is kept
    // for `StopRace`; starting again without stopping would overwrite it and leave the old timer
    // running.
    m_SpeedChanges =
        CallRepeating(engine::Random::Range(2.0f, 3.0f), engine::Random::Range(2.0f, 3.0f), [this] { ChangeSpeed(); });
}

void QvHorseController::ChangeSpeed() { speed = engine::Random::Range(minSpeed, maxSpeed); }

void QvHorseController::OnPhysicsStep(float deltaTime) {
    if (bCanRun) Sceneling()->Translate({0, 0, speed * deltaTime});
}

void QvHorseController::StopRace() {
    bCanRun = false;
    m_SpeedChanges.Cancel();
    FindComponent<engine::AudioSource>()->Stop();
    PlayIdle();
}

void QvHorsesController::OnFirstFrame() {
    const Table::Node runners = horsesBlueprint->Instantiate();
    runners->SetName("_AllSinglePlayerRunners");
    horses = runners->Children();
}

void QvHorsesController::RunHorses() {
    // Must be cleared before the horses run, or the count would pass the number of horses without
    // the race being ended.
    finishedHorses = 0;
    horsesraceGame->DisplayHorsesStats(false);
    for (const Table::Node& horse : horses) {
        const auto runner = horse->FindComponent<QvHorseController>();
        runner->ShowBacked(horsesraceGame->IsBacked(runner->lineCode));
        runner->RealStart();
    }
}

// Restores only the positions and the backed marks. It does not stop a horse, so the race should
// be over.
void QvHorsesController::SetHorsesToStartPosition() {
    for (const Table::Node& horse : horses) {
        const auto runner = horse->FindComponent<QvHorseController>();
        runner->ShowBacked(false);
        horse->SetPosition(runner->horseStartingPos);
    }
}

void QvHorsesController::HorseArriveToFinish(const Table::Node& horse) {
    const auto runner = horse->FindComponent<QvHorseController>();
    // Ignores colliders that are not horses and horses that no longer run; counting one twice
    // would end the race early.
    if (!runner || !runner->IsRunning()) return;
    runner->StopRace();
    // The count before this arrival is the zero-based place, so the winner gets 0. Horses beyond
    // the last place are only counted, and the final place is set before `FinishRace` is called.
    if (finishedHorses < QvHorsesRaceGame::Places) horsesraceGame->SetPlace(finishedHorses, runner->lineCode);
    if (++finishedHorses == horses.Count()) horsesraceGame->FinishRace();
}

// The target lies `lead` behind the foremost horse: with horses at x 9, 15 and 12 and a lead of 4
// it is 11. The very low start value lets any horse on the track replace it.
float HorsesRaceCamera::Goal() const {
    float first = -1e6f;
    for (const Table::Node& horse : horsesController->horses) first = std::max(first, horse->Position().x);
    return first - lead;
}

void HorsesRaceCamera::OnObjectEnabled() {
    // The bets are made transparent rather than switched off, and `OnObjectDisabled` restores
    // them.
    bets->SetAlpha(0);
    if ((m_Cursor = engine::Scenes::FindByName("cursor"))) m_Cursor->SetActive(false);
    const engine::Vector3 position = Sceneling()->Position();
    // Jumps straight to the target, so the view does not glide in from where the last race ended.
    Sceneling()->SetPosition({Goal(), position.y, position.z});
}

void HorsesRaceCamera::OnObjectDisabled() {
    if (bets) bets->SetAlpha(1);
    if (m_Cursor) m_Cursor->SetActive(true);
}

void HorsesRaceCamera::OnLateFrame(float deltaTime) {
    const engine::Vector3 position = Sceneling()->Position();
    // Covers a share of the remaining gap each frame: 10% at 0.02 seconds, and all of it from 0.2
    // seconds on. The cap at 1 keeps a long frame from overshooting.
    Sceneling()->SetPosition({engine::Lerp(position.x, Goal(), std::min(5 * deltaTime, 1.0f)), position.y, position.z});
}

void QvHorseFinishTrigger::OnTriggerEnter(const engine::Ref<engine::Collider>& other) {
    // Passes the collider's own node, so the collider must sit on the node that carries
    // `QvHorseController`; one on a child would be ignored.
    horsesController->HorseArriveToFinish(other->Sceneling());
}

}
