/*
 * Shows objects at a blend of their last two step poses. Hide puts the newest true pose back, Take
 * records the pose that the step left and keeps the one before, and ShowBetween blends the two.
 * Hide has to come before code moves the object, or that code would start from a blended pose.
 */
#include "engine/physics/StepSmoother.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE(engine::StepSmoother) {}

namespace engine {

struct StepSmoothers {
    static inline std::vector<StepSmoother*> all;

    static void Hide() {
        for (StepSmoother* each : all) {
            // First, or a pose set from outside would be overwritten by the old m_Now.
            each->Jump();
            each->Show(each->m_Now);
        }
    }
    static void Take() {
        for (StepSmoother* each : all) {
            each->m_Before = each->m_Now;
            each->m_Now = each->m_Shown = each->Here();
        }
    }
    static void ShowBetween(float fraction) {
        for (StepSmoother* each : all)
            each->Show({Lerp(each->m_Before.position, each->m_Now.position, fraction),
                        Slerp(each->m_Before.rotation, each->m_Now.rotation, fraction)});
    }
};

namespace {

const AtPhase s_Hide(Phase::Input, "smoothed places", [](float) { StepSmoothers::Hide(); }, 1001);
const AtPhase s_Take(Phase::Contacts, "smoothed steps", [](float) { StepSmoothers::Take(); }, 1000);
const AtPhase s_Show(
    Phase::Navigation, "smoothed in between", [](float) { StepSmoothers::ShowBetween(Time::StepFraction()); }, -999);

}

void StepSmoother::OnObjectEnabled() {
    m_Before = m_Now = m_Shown = Here();
    StepSmoothers::all.push_back(this);
}

void StepSmoother::OnObjectDisabled() { std::erase(StepSmoothers::all, this); }

StepSmoother::Pose StepSmoother::Here() const { return {Sceneling()->LocalPosition(), Sceneling()->LocalRotation()}; }

void StepSmoother::Show(const Pose& pose) {
    Sceneling()->SetLocalPose(pose.position, pose.rotation, Sceneling()->LocalScale());
    // Read back rather than copied from `pose`, since Jump compares exactly and would take any
    // rounding for a teleport.
    m_Shown = Here();
}

void StepSmoother::Jump() {
    const Pose here = Here();
    // With all three equal, the next blend doesn't sweep across the gap.
    if (here.position != m_Shown.position || here.rotation != m_Shown.rotation) m_Before = m_Now = m_Shown = here;
}

}
