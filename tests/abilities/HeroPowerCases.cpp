/*
 * Lists one lifting power, proven once the person is above 3.
 */
#include "abilities/PowerStage.h"

namespace {

const PowerCases s_HeroPowerCases{
    {.id = "Ability.LiftObjects", .effect = [](PowerStage& s) { return s.PersonHeight() > 3; }, .pictureAt = 1.5f},
};

}
