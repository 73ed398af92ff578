/*
 * Slides a garage door between two positions as a small state machine. Open and Close leave the
 * movement to OnFrame, which steps the door until it arrives and then settles the state. The end
 * of closing raises OnClosed, on which GarageManager stores the vehicles.
 */
#include "activities/money/garage/GarageDoors.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GarageDoors) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(openedPostionTransform);
    ENGINE_FIELD(a);
}

namespace App {

void GarageDoors::OnObjectCreated() {
    // Read once in world space, so the target stays put even if the marker moves along with the
    // door.
    openedPosition = openedPostionTransform->Position();
    closedPosition = Sceneling()->Position();
    audioSource = FindComponent<engine::AudioSource>();
    if (a) a->SetEnabled(false);
}

void GarageDoors::Open() {
    if (State != GarageDoorsState::Closed) return;
    OnStartOpening.Raise();
    State = GarageDoorsState::Opening;
}

void GarageDoors::OnFrame(float deltaTime) {
    const bool isMoving = State == GarageDoorsState::Opening || State == GarageDoorsState::Closing;
    if (isMoving) Move(State == GarageDoorsState::Opening, deltaTime);
    if (a) a->SetEnabled(isMoving || a->Bool("PlayingAnim"));
}

void GarageDoors::Move(bool isOpening, float deltaTime) {
    if (a && a->Bool("PlayingAnim")) return;
    if (audioSource && !audioSource->IsPlaying()) audioSource->Play();
    if (a) a->SetInteger("Open", isOpening);
    const engine::Vector3 target = isOpening ? openedPosition : closedPosition;
    // At speed 1 a frame of 0.02 s moves it 0.02 m. The last step lands on the target itself, so
    // the exact comparison below works.
    const engine::Vector3 next = MoveTowards(Sceneling()->Position(), target, speed * deltaTime);
    Sceneling()->SetPosition(next);
    if (next != target) return;
    if (audioSource) audioSource->Stop();
    State = isOpening ? GarageDoorsState::Opened : GarageDoorsState::Closed;
    if (!isOpening) OnClosed.Raise();
}

}
