"""In and on vehicles. Root lies on the seat, or on the board; getting in and out the game carries it there."""
import math

from acts import REST, SEAT, STAND, act, both, mirrored, waves
from stances import breathe
from clip_writer import write_family

OUTPUT = 'clips'

BIKE = dict(
    hips=(0, 0.11, -0.10),
    lean=24,
    bend=22,
    nod=-34,
    **both(
        Foot=(0.17, -0.46, -0.04),
        Sole=(-6, 8, 0),
        Reach=(0.33, 0.34, 0.52, 1),
        Palm=(0, -82, 20),
        Elbow=(0.9, -0.5, -0.3),
        Fist=0.85,
    )
)
CYCLE = dict(
    hips=(0, 0.12, -0.05),
    lean=26,
    bend=18,
    nod=-32,
    **both(Sole=(-10, 4, 0), Reach=(0.24, 0.30, 0.56, 1), Palm=(0, -82, 20), Elbow=(0.8, -0.8, -0.2), Fist=0.8)
)
BOARD = dict(
    hips=(0, 0.88, 0),
    turn=-52,
    twist=18,
    look=32,
    lean=8,
    bend=10,
    nod=-4,
    LeftFoot=(0.02, 0, 0.24),
    LeftSole=(0, -38, 0),
    RightFoot=(-0.02, 0, -0.24),
    RightSole=(0, 72, 0),
    LeftArm=(14, 44, 0, 34, 0),
    RightArm=(2, 50, 0, 38, 0),
)
PLATE = dict(hips=(0, 0.93, 0), lean=3, bend=3, **both(Foot=(0.16, 0, 0), Sole=(0, 6, 0), Arm=(8, 26, 0, 30, 0)))
SADDLE = dict(
    hips=(0, 0.11, -0.02),
    lean=0,
    bend=6,
    nod=-4,
    **both(
        Foot=(0.32, -0.52, 0.06),
        Sole=(10, 20, 0),
        Reach=(0.06, 0.28, 0.31, 1),
        Palm=(0, -60, 60),
        Elbow=(0.8, -1, -0.2),
        Fist=0.85,
    )
)


def road(wave, t, v):
    v['hips'] += (0, 0.004 * wave(4), 0)
    v['bend'] += 0.8 * wave(3, 0.1)
    v['look'] += 4 * wave(1)


def into(v, side):
    """Leans into a corner: 1 left."""
    return v | dict(
        roll=-14 * side,
        tilt=-6 * side,
        look=18 * side,
        nod=v['nod'] + 2,
        hips=(0.07 * side, v['hips'][1], v['hips'][2]),
        **{('Left' if side > 0 else 'Right') + 'Foot': (0.26 * side, -0.42, 0.0)}
    )


def pedals(radius=0.15, low=-0.56, ahead=0.12):
    def change(wave, t, v):
        for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
            a = 2 * math.pi * (t + shift)
            v[side + 'Foot'] = v[side + 'Foot'] * 0 + (
                s * 0.10,
                low + radius * (1 + math.cos(a)),
                ahead + radius * math.sin(a),
            )
            v[side + 'Sole'] += (-10 - 12 * math.sin(a), 0, 0)
        v['roll'] += 3 * wave(1, 0.1)
        v['tilt'] += -2.5 * wave(1, 0.1)
        v['hips'] += (0.012 * wave(1, 0.1), 0, 0)

    return change


def surf(wave, t, v):
    v['hips'] += (0.012 * wave(1), 0.012 * wave(2), 0.012 * wave(1, 0.3))
    v['bend'] += 2 * wave(2, 0.1)
    for side, shift in (('Left', 0), ('Right', 0.3)):
        v[side + 'Arm'] += (5 * wave(1, shift), 6 * wave(1, shift + 0.2), 0, 5 * wave(2), 0)


def canter(wave, t, v):
    """The seat lifts with the animal's back, the spine swings after it."""
    v['hips'] += (0, 0.055 * wave(1), 0.03 * wave(1, 0.2))
    v['lean'] += 7 * wave(1, 0.3)
    v['bend'] += -6 * wave(1, 0.38)
    v['nod'] += -3 * wave(1, 0.45)
    for side in ('Left', 'Right'):
        v[side + 'Reach'] += (0, 0.03 * wave(1, 0.15), 0.04 * wave(1, 0.25), 0)


def astride(sitting, side=dict):
    """A leg over the saddle, from the left or `mirrored`; backwards it gets off."""
    swing = [
        (
            0.22,
            dict(
                hips=(0.06, 0.84, 0),
                lean=20,
                bend=12,
                nod=-8,
                **both(Reach=(0.24, 0.86, 0.46, 0.8), Palm=(0, -82, 20), Fist=0.8)
            ),
        ),
        (
            0.46,
            dict(
                hips=(0.02, 0.66, 0),
                roll=-20,
                tilt=-8,
                lean=26,
                RightFoot=(-0.36, 0.62, -0.42),
                RightSole=(-30, 20, 0),
                LeftFoot=(0.14, 0, 0.0),
            ),
        ),
        (0.68, dict(hips=(0, 0.34, -0.03), roll=-4, tilt=0, RightFoot=(-0.30, -0.20, -0.06))),
    ]
    return act(0.9, *((seconds, side(pose)) for seconds, pose in swing), (0.90, REST_OF | sitting))


REST_OF = {k: REST[k] for k in ('roll', 'tilt', 'turn', 'twist', 'look')}


def backwards(clip):
    return dict(clip, pose=lambda t: clip['pose'](1 - t), events=[(e, 1 - at) for e, at in clip['events']])


PULL = act(
    1.1,
    (
        0.20,
        dict(
            hips=(0, 0.84, 0.08),
            lean=26,
            bend=20,
            nod=-10,
            LeftFoot=(0.14, 0, 0.22),
            **both(Reach=(0.14, 0.96, 0.66, 1), Palm=(0, -84, 60), Elbow=(1, -0.8, -0.3), Fist=0.1)
        ),
    ),
    (0.34, both(Fist=0.95)),
    (
        0.60,
        dict(
            hips=(0, 0.80, -0.26),
            lean=-8,
            bend=18,
            turn=34,
            twist=22,
            look=-20,
            LeftFoot=(0.14, 0, 0.22),
            RightFoot=(-0.16, 0, -0.34),
            RightSole=(0, 24, 0),
            LeftReach=(0.30, 0.92, 0.20, 1),
            RightReach=(0.02, 0.92, 0.30, 1),
        ),
    ),
    (
        0.80,
        dict(
            turn=62,
            twist=34,
            look=-60,
            hips=(0.02, 0.86, -0.20),
            LeftReach=(0.62, 0.90, -0.10, 1),
            RightReach=(0.44, 0.86, 0.10, 1),
        ),
    ),
    (0.90, both(Fist=0.1)),
    (1.10, STAND | dict(RightFoot=(-0.15, 0, -0.22)) | both(Reach=(0.3, 0.8, 0.2, 0))),
)

CLIPS = {
    'car_pull': PULL,
    # Out of the seat by the collar, onto the ground
    'pulled_out': act(
        1.1,
        (0, SEAT | both(Reach=(0.165, 0.4, 0.4, 0))),
        (
            0.24,
            dict(
                hips=(0.04, 0.20, 0),
                tilt=-26,
                twist=20,
                look=30,
                nod=-14,
                LeftArm=(70, 60, 0, 40, 0),
                RightArm=(90, 10, 0, 50, 0),
            ),
        ),
        (
            0.56,
            dict(
                hips=(0.06, 0.66, 0.0),
                lean=34,
                bend=30,
                tilt=-8,
                nod=-20,
                LeftFoot=(0.20, 0, 0.20),
                RightFoot=(-0.10, 0.06, -0.30),
                **both(Sole=(-20, 8, 10)),
                LeftArm=(80, 40, 0, 20, 0),
                RightArm=(70, 36, 0, 30, 0)
            ),
        ),
        (
            0.84,
            dict(
                hips=(0, 0.80, 0.10),
                lean=26,
                bend=16,
                tilt=0,
                twist=0,
                look=0,
                LeftFoot=(0.20, 0, 0.20),
                RightFoot=(-0.15, 0, 0.34),
                RightSole=(0, 8, 0),
                **both(Arm=(30, 40, 0, 40, 0))
            ),
        ),
        (1.10, REST_OF | STAND | dict(LeftFoot=(0.13, 0, 0.20), RightFoot=(-0.13, 0, 0.20))),
    ),
    'bike_ride': waves(2, BIKE, road),
    'bike_left': waves(2, into(BIKE, 1), road),
    'bike_right': waves(2, into(BIKE, -1), road),
    'bike_stand': waves(
        3, BIKE | dict(lean=8, bend=10, nod=-12, LeftFoot=(0.36, -0.72, 0.10), RightFoot=(-0.36, -0.72, 0.10)), breathe
    ),
    'bike_get_on': astride(BIKE),
    'bike_get_on_right': astride(BIKE, mirrored),
    'bike_get_off': backwards(astride(BIKE)),
    'bike_get_off_right': backwards(astride(BIKE, mirrored)),
    'cycle': waves(0.9, CYCLE, pedals()),
    'cycle_sprint': waves(0.55, CYCLE | dict(hips=(0, 0.22, 0.06), lean=38, bend=16, nod=-42), pedals()),
    'cycle_idle': waves(2, CYCLE | dict(LeftFoot=(0.10, -0.56, 0.12), RightFoot=(-0.10, -0.26, 0.12)), road),
    'unicycle': waves(
        0.8,
        CYCLE
        | dict(
            lean=2,
            bend=4,
            nod=-6,
            hips=(0, 0.12, 0),
            **both(Reach=(0.3, 0.6, 0.1, 0), Arm=(14, 72, 0, 26, 0), Fist=0.2)
        ),
        pedals(ahead=0.02),
    ),
    'board_ride': waves(2, BOARD, surf),
    'plate_ride': waves(2, PLATE, surf),
    'board_push': act(
        0.9,
        (0, BOARD),
        (
            0.24,
            dict(
                hips=(0.02, 0.80, 0.10),
                turn=-12,
                twist=4,
                look=8,
                lean=20,
                RightFoot=(-0.20, -0.10, 0.30),
                RightSole=(0, 8, 0),
                LeftSole=(0, 0, 0),
                LeftArm=(-20, 30, 0, 40, 0),
                RightArm=(50, 26, 0, 50, 0),
            ),
        ),
        (
            0.50,
            dict(
                hips=(0.02, 0.86, 0.14),
                lean=24,
                RightFoot=(-0.20, -0.08, -0.40),
                RightSole=(-50, 8, 30),
                LeftArm=(44, 26, 0, 50, 0),
                RightArm=(-30, 34, 0, 30, 0),
            ),
        ),
        (0.90, BOARD),
    ),
    'board_jump': waves(
        1,
        BOARD
        | dict(
            hips=(0, 0.92, 0),
            bend=18,
            LeftFoot=(0.02, 0.24, 0.24),
            RightFoot=(-0.02, 0.24, -0.24),
            **both(Arm=(40, 74, 0, 30, 0))
        ),
        surf,
    ),
    'mount_ride': waves(0.6, SADDLE, canter),
    'mount_idle': waves(3, SADDLE, breathe),
    'hang_glide': waves(
        2,
        dict(
            hips=(0, 0.0, 0),
            lean=78,
            bend=-10,
            nod=-40,
            **both(
                Foot=(0.07, -0.30, -1.00),
                Sole=(-152, 2, 0),
                Reach=(0.26, -0.34, 0.52, 1),
                Palm=(0, -84, 0),
                Elbow=(1, -0.2, -0.4),
                Fist=0.9,
            )
        ),
        road,
    ),
    'steer_ship': waves(
        3,
        dict(
            hips=(0, 0.93, 0),
            lean=2,
            LeftFoot=(0.18, 0, 0.04),
            RightFoot=(-0.18, 0, -0.04),
            **both(Reach=(0.2, 1.04, 0.42, 1), Palm=(0, -70, 70), Elbow=(1, -0.9, -0.2), Fist=0.85)
        ),
        lambda wave, t, v: (
            breathe(wave, t, v),
            v.__setitem__('look', v['look'] + 14 * wave(1)),
            v['LeftReach'].__iadd__((0, 0.05 * wave(1), 0, 0)),
            v['RightReach'].__iadd__((0, -0.05 * wave(1), 0, 0)),
        ),
    ),
    'steer_ship_ducked': waves(
        3,
        dict(
            hips=(0, 0.46, -0.12),
            lean=38,
            bend=20,
            nod=-34,
            LeftFoot=(0.18, 0, 0.04),
            RightFoot=(-0.18, 0, -0.04),
            **both(Reach=(0.2, 1.0, 0.42, 1), Palm=(0, -70, 70), Elbow=(1, -0.9, -0.2), Fist=0.85)
        ),
        lambda wave, t, v: (
            breathe(wave, t, v),
            v.__setitem__('look', v['look'] + 14 * wave(1)),
            v['LeftReach'].__iadd__((0, 0.05 * wave(1), 0, 0)),
            v['RightReach'].__iadd__((0, -0.05 * wave(1), 0, 0)),
        ),
    ),
}


if __name__ == '__main__':
    write_family(__file__, CLIPS)
