"""The upper body with a gun, while the legs walk on. In the game, IK moves the hands on to each gun's own grips."""
import numpy as np

from acts import act, both, waves
from clip_writer import write_family
from grips import changed, heading, place_hand
from poses import curve
from stances import breathe, upper

OUTPUT = 'clips'

GRIPPING = dict(RightFist=0.8, LeftFist=0.55)
# The torso; the right wrist and the barrel's (azimuth, elevation), raised and lowered; the left wrist, from the right one;
# by how many degrees a shot throws him back
STANCES = {
    'pistol': dict(
        body=GRIPPING | dict(lean=3, bend=4, turn=4, twist=2, look=-6, **both(Shoulder=(14, 2))),
        aim=((-0.07, 1.41, 0.47), (0, 0)),
        idle=((-0.08, 1.07, 0.31), (10, -42)),
        support=(0.085, -0.02, 0.0),
        kick=8,
    ),
    'rifle': dict(
        body=GRIPPING | dict(lean=4, bend=5, turn=-22, twist=-12, look=32, LeftShoulder=(22, 0), RightShoulder=(4, 6)),
        aim=((-0.16, 1.33, 0.21), (0, 0)),
        idle=((-0.18, 1.13, 0.17), (42, -18)),
        support=(0.08, -0.02, 0.27),
        kick=7,
    ),
}
STANCES['shotgun'] = STANCES['rifle'] | dict(kick=22)


def hold(pose, stance, wrist, barrel, left=None, left_share=0.0):
    """Both hands on a gun; the left one goes `left_share` of the way to another place."""
    ahead = heading(*barrel)
    up = heading(barrel[0], barrel[1] + 90)
    side = np.cross(up, ahead)
    place_hand(pose, 'Right', wrist, ahead, up)
    on_gun = wrist + np.stack([side, up, ahead], 1) @ stance['support']
    goal = on_gun if left is None else on_gun + (left - on_gun) * left_share
    place_hand(pose, 'Left', goal, ahead - 0.5 * side, up + 0.8 * side)


def steady(stance, kind):
    wrist, barrel = stance[kind]
    return changed(waves(3, stance['body'], breathe), lambda p, t: hold(p, stance, np.array(wrist), barrel))


def shot(stance):
    """The kick goes through the chest, on which the hand's IK target hangs."""
    body, back = stance['body'], stance['kick']
    kick = dict(bend=body['bend'] - back, twist=body['twist'] - back / 3, nod=back - 3, RightShoulder=(-4, 6))
    wrist = np.array(stance['aim'][0])

    def hands(p, t):
        back = float(curve(t, (0, 0), (0.2, 1), (1, 0)))
        hold(p, stance, wrist + np.array([0, 0.03, -0.04]) * back, (0, 9 * back))

    return changed(act(0.27, (0, body), (0.05, kick), (0.27, body | dict(nod=-2))), hands)


def reload(stance):
    """The gun comes in, the left hand fetches a magazine from the belt and slaps it in."""
    body, aim, near = stance['body'], stance['aim'][0], (-0.11, 1.23, 0.27)
    well, belt = (-0.05, 1.12, 0.31), (0.20, 0.96, 0.08)

    def hands(p, t):
        wrist = curve(
            t, (0, aim), (0.16, near), (0.6, near), (0.64, np.add(near, (0, 0.03, 0))), (0.78, near), (1, aim)
        )
        barrel = curve(t, (0, (0, 0)), (0.16, (24, 30)), (0.78, (20, 26)), (1, (0, 0)))
        left = curve(
            t, (0.14, well), (0.34, belt), (0.56, np.subtract(well, (0, 0.05, 0))), (0.63, np.add(well, (0, 0.04, 0)))
        )
        hold(p, stance, wrist, barrel, left, float(curve(t, (0, 0), (0.14, 1), (0.72, 1), (0.9, 0))))

    return changed(act(1.4, (0, body), (0.25, dict(nod=18)), (1.0, dict(nod=14)), (1.4, body | dict(nod=-2))), hands)


CLIPS = {}
for name, stance in STANCES.items():
    made = {
        'aim': steady(stance, 'aim'),
        'idle': steady(stance, 'idle'),
        'shot': shot(stance),
        'reload': reload(stance),
    }
    CLIPS |= {f'{name}_{kind}': upper(clip) for kind, clip in made.items()}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
