"""Getting into a car, driving it and getting out. Root lies on the seat; the game carries it there from the door handle."""
from acts import REST, SEAT, STAND, act, both, drive, mirrored, waves
from clip_writer import write_family

OUTPUT = 'clips'

UPRIGHT = {name: REST[name] for name in ('roll', 'tilt', 'turn', 'twist', 'look')}
DRIVING = UPRIGHT | SEAT | both(Foot=(0.13, -0.19, 0.76), Sole=(40, 6, 0))
RIDING = DRIVING | both(
    Reach=(0.12, 0.24, 0.24, 1), Palm=(0, -75, 0), Elbow=(1, -0.4, -0.6), Fist=0.15
)  # hands in his lap
HANDS_FREE = both(Reach=(0.2, 0.5, 0.3, 0))
ON_FOOT = STAND | both(Reach=(0.3, 0.9, 0.2, 0))

OPEN = [
    (
        0.22,
        dict(
            hips=(0, 0.93, 0.04),
            lean=8,
            bend=8,
            nod=10,
            LeftReach=(0.14, 0.86, 0.46, 1),
            LeftPalm=(0, -86, 60),
            LeftElbow=(1, -0.8, -0.3),
            LeftFist=0.2,
        ),
    ),
    (0.36, dict(LeftFist=0.9, LeftReach=(0.14, 0.86, 0.46, 1))),
    (
        0.56,
        dict(hips=(0, 0.93, -0.08), lean=-2, twist=14, LeftReach=(0.42, 0.92, 0.10, 1), RightFoot=(-0.13, 0, -0.16)),
    ),
    (0.70, dict(hips=(0, 0.95, -0.02), lean=2, twist=0, nod=-2, LeftReach=(0.40, 0.92, 0.10, 0), LeftFist=0.3)),
]
GET_IN = [
    (0.0, ON_FOOT),
    (
        0.24,
        dict(
            hips=(0, 0.84, 0),
            lean=14,
            bend=16,
            nod=8,
            turn=-16,
            look=20,
            LeftArm=(40, 40, 0, 40, 0),
            RightArm=(24, 20, 0, 40, 0),
        ),
    ),
    (
        0.42,
        dict(
            hips=(0, 0.48, -0.04),
            lean=22,
            bend=36,
            nod=10,
            turn=-24,
            RightFoot=(-0.16, 0.06, 0.44),
            RightSole=(10, 6, 0),
            LeftFoot=(0.3, -0.18, 0.1),
        ),
    ),
    (
        0.62,
        dict(
            hips=(0, 0.14, -0.03),
            lean=-6,
            bend=28,
            nod=6,
            turn=-8,
            LeftFoot=(0.3, -0.14, 0.46),
            RightFoot=(-0.13, -0.18, 0.7),
            **HANDS_FREE,
        ),
    ),
    (0.90, DRIVING),
]
GET_OUT = [(0.9 - seconds, pose) for seconds, pose in reversed(GET_IN)]
CLOSE_FROM_INSIDE = [
    (0.0, DRIVING),
    (0.22, dict(tilt=-16, look=34, LeftReach=(0.70, 0.34, 0.2, 1), LeftPalm=(0, -20, 0), LeftFist=0.1)),
    (0.30, dict(LeftFist=0.9)),
    (0.46, dict(tilt=4, twist=-8, look=10, LeftReach=(0.38, 0.34, 0.2, 1))),
    (0.60, DRIVING),
]
CLOSE_FROM_OUTSIDE = [
    (0.10, dict(twist=14, LeftReach=(0.44, 0.92, 0.10, 1), LeftPalm=(0, -86, 60), LeftFist=0.1)),
    (0.28, dict(twist=-8, lean=6, LeftReach=(0.12, 0.88, 0.44, 1))),
    (0.50, ON_FOOT),
]
SLIDE_OVER = [(0.0, DRIVING), (0.25, dict(hips=(0, 0.17, 0), lean=0, bend=26, tilt=-8, **HANDS_FREE)), (0.7, DRIVING)]

# The two sides of a throw-out. Each begins with its own blow and ends with the same pull.
REACH_IN = dict(
    hips=(0, 0.84, 0.08),
    lean=26,
    bend=20,
    nod=-10,
    LeftFoot=(0.14, 0, 0.22),
    **both(Palm=(0, -84, 60), Elbow=(1, -0.8, -0.3)),
)
SLAM = [
    (0.20, REACH_IN | dict(RightReach=(-0.1, 1.2, 0.68, 1), LeftReach=(0.2, 1.0, 0.4, 1))),
    (0.42, dict(lean=34, twist=20, RightReach=(0.24, 1.0, 0.72, 1))),
]
PUNCH = [
    (0.20, REACH_IN | dict(twist=-24, RightReach=(-0.26, 1.15, 0.1, 1), LeftReach=(0.1, 1.05, 0.6, 1), RightFist=1)),
    (0.38, dict(twist=20, RightReach=(0, 1.15, 0.78, 1))),
]
PULL = [
    (0.62, dict(lean=26, twist=0, **both(Reach=(0.14, 1.0, 0.66, 1), Fist=0.95))),
    (
        0.88,
        dict(
            hips=(0, 0.80, -0.2),
            lean=-4,
            bend=18,
            turn=-34,
            twist=-22,
            look=20,
            RightFoot=(-0.16, 0, -0.34),
            RightReach=(-0.30, 0.92, 0.20, 1),
            LeftReach=(-0.02, 0.92, 0.30, 1),
        ),
    ),
    (
        1.08,
        dict(
            turn=-62,
            twist=-34,
            look=30,
            hips=(-0.02, 0.86, -0.16),
            RightReach=(-0.62, 0.90, -0.10, 1),
            LeftReach=(-0.44, 0.86, 0.10, 1),
        ),
    ),
    (1.40, ON_FOOT),
]
THROWER_EVENTS = [('OnThrowOutAnimation', 0.03), ('OnThrowOutDriver', 1.12)]
SLAMMED = [(0.0, DRIVING), (0.18, dict(look=40)), (0.38, dict(lean=10, bend=34, nod=24, look=0))]
PUNCHED = [(0.0, DRIVING), (0.26, dict(look=50)), (0.38, dict(tilt=22, look=-50, nod=-12))]


def dragged(x, z, height, **more):
    """Root has travelled to (x, z), and the hips are so high above it."""
    feet = dict(LeftFoot=(x + 0.05, -0.3, z + 0.35), RightFoot=(x - 0.25, -0.22, z + 0.45))
    return dict(root=(x, z), hips=(x, height, z), **feet, **more)


PULLED = [
    (
        0.56,
        dict(
            root=(0, 0),
            hips=(0, 0.12, 0),
            lean=0,
            bend=14,
            tilt=-22,
            look=30,
            nod=-10,
            **both(Foot=(0.13, -0.19, 0.76), Reach=(0.165, 0.4, 0.4, 0)),
        ),
    ),
    (
        0.80,
        dragged(
            0.62,
            -0.02,
            0.2,
            lean=20,
            bend=24,
            turn=40,
            tilt=-26,
            LeftArm=(80, 40, 0, 20, 0),
            RightArm=(70, 36, 0, 30, 0),
        ),
    ),
    (1.04, dragged(1.15, -0.6, 0.3, lean=40, turn=100, tilt=-10)),
    (1.40, dragged(1.25, -0.75, 0.2, lean=60, turn=120)),
]


def both_sides(name, length, keys, events=()):
    """The clip for the driver's door, and its mirror image for the passenger's."""
    flipped = [(seconds, mirrored(pose)) for seconds, pose in keys]
    return {name: act(length, *keys, events=events), f'{name}_right': act(length, *flipped, events=events)}


CLIPS = {
    'drive': waves(4, DRIVING, drive),
    'ride': waves(4, RIDING, drive),
    **both_sides('open', 0.7, OPEN, [('OnOpenDoor', 0.38)]),
    **both_sides('get_in', 0.9, GET_IN),
    **both_sides('get_out', 0.9, GET_OUT, [('OnOpenDoor', 0.08)]),
    **both_sides('close_inside', 0.6, CLOSE_FROM_INSIDE, [('OnCloseDoor', 0.47)]),
    **both_sides('close_outside', 0.5, CLOSE_FROM_OUTSIDE, [('OnCloseDoor', 0.28)]),
    **both_sides('slide_over', 0.7, SLIDE_OVER),
    'slam': act(1.4, *SLAM, *PULL, events=THROWER_EVENTS),
    'punch': act(1.4, *PUNCH, *PULL, events=THROWER_EVENTS),
    'slammed': act(1.4, *SLAMMED, *PULLED),
    'punched': act(1.4, *PUNCHED, *PULLED),
}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
