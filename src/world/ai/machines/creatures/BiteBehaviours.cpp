/*
 * Describes the tunable times of the bite states and runs the choke, from a timer started on entry
 * to the reset of its animator parameters.
 */
#include "world/ai/machines/creatures/BiteBehaviours.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CreatureAttackBehaviour) { ENGINE_FIELD(attackTime); }
ENGINE_DESCRIBE(App::AnimalAttackBehaviour) {}
ENGINE_DESCRIBE(App::DogAttackBehaviour) {}
ENGINE_DESCRIBE(App::AnimalChokeBehaviour) { ENGINE_FIELD(ChokeTime); }

namespace App {

void AnimalChokeBehaviour::OnStateEnter(engine::Animator& animator, const engine::StateInfo&, int) {
    animator.SetBool("Choking", true);
    if (!timer.Running()) timer.Run(ChokeTime);
}

void AnimalChokeBehaviour::OnStateUpdate(engine::Animator& animator, const engine::StateInfo&, int) {
    if (!timer.Done()) return;
    animator.SetBool("Choking", false);
    animator.SetInteger("Choke", 0); // or it would choke again, and never walk on
    // OnStateEnter starts the timer only if it is not running, so stopping it lets the next choke
    // last its full ChokeTime.
    timer.Stop();
}

}
