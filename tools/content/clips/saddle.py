"""Climbing on and off a horse. Root lies 0.9 m below the saddle meanwhile, which is well above the ground."""
from acts import act, both, mirrored
from clip_writer import write_family
from clips.rides import REST_OF, SADDLE, backwards

OUTPUT = 'clips'

RAISE, GROUND = 0.9, -0.68  # the saddle and the ground, seen from Root
POSITIONS = ('hips', 'LeftFoot', 'RightFoot', 'LeftReach', 'RightReach')
SEATED = {key: (value[0], value[1] + RAISE, *value[2:]) if key in POSITIONS else value for key, value in SADDLE.items()}
HOLD = both(Reach=(0.08, RAISE + 0.1, 0.28, 0.9), Palm=(0, -82, 20), Fist=0.8)

CLIMB = [
    (0, dict(hips=(0.75, GROUND + 0.95, 0), LeftFoot=(0.86, GROUND, 0), RightFoot=(0.64, GROUND, 0))),
    (
        0.25,
        dict(
            hips=(0.58, GROUND + 1.05, 0),
            lean=14,
            LeftFoot=(0.36, 0.3, 0.1),
            RightFoot=(0.55, GROUND + 0.1, -0.1),
            **HOLD
        ),
    ),
    (
        0.55,
        dict(
            hips=(0.26, RAISE + 0.22, -0.08),
            lean=32,
            roll=-16,
            LeftFoot=(0.36, 0.36, 0.06),
            RightFoot=(-0.1, RAISE + 0.1, -0.7),
        ),
    ),
]


def climb(side=dict):
    return act(0.9, *((seconds, side(pose)) for seconds, pose in CLIMB), (0.9, REST_OF | SEATED))


CLIPS = {
    'saddle_on': climb(),
    'saddle_off': backwards(climb()),
    'saddle_off_right': backwards(climb(mirrored)),
}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
