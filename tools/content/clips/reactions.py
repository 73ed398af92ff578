"""How a fighter takes a blow, by its height, its power and the side it comes from."""
from acts import STAND, act, both
from clip_writer import write_family

OUTPUT = 'clips'

PUSH = {'Front': (0, -1), 'Back': (0, 1), 'Left': (-1, 0), 'Right': (1, 0)}  # (x, z) away from the aggressor
POWERS = {
    'Weak': (0.53, 0.35, 2.1),
    'Medium': (0.8, 1.5, 2.3),
    'Stagger': (1.0, 0.7, 2.0),
}  # seconds, metres, violence. Of the first two one sees little more than the first quarter of a second: he is free again.
# Which of his shouts, so that the blows of a combo do not all sound alike. A strong one takes his breath away.
HURT = {'Front': 2, 'Right': 3, 'Left': 4, 'Back': 4}
WINDED = 5
KINDS = [
    ('High', 'Weak', PUSH),
    ('Mid', 'Weak', PUSH),
    ('Mid', 'Medium', PUSH),
    ('Mid', 'Stagger', PUSH),
    ('High', 'Stagger', ('Front', 'Back')),
]


def reaction(height, power, side):
    (x, z), (length, way, violence) = PUSH[side], POWERS[power]
    if height == 'High':  # the head leads
        snap = dict(
            lean=5 * z,
            bend=12 * z,
            nod=26 * z,
            look=22 * x + 14 * abs(z),
            roll=-4 * x,
            tilt=-12 * x,
            twist=12 * x + 8 * abs(z),
        )
        arms = both(Arm=(26 - 20 * z, 16 * violence + 10, 0, 50, 0))
    else:  # the body folds round the blow
        snap = dict(lean=-9 * z, bend=-17 * z, nod=-8 * z, roll=9 * x, tilt=20 * x, twist=-10 * x)
        arms = both(Arm=(22, 10, 34, 92, 0) if z < 0 else (-14 * z, 30, 0, 50, 0))
        if x:  # the hand on that side holds the place that was hit
            arms[f'{side}Arm'] = (22, 10, 34, 92, 0)

    def moment(travelled, bent, left, right):
        at = lambda share, dx, dz: (x * way * share + dx, 0, z * way * share + dz)
        root = at(travelled, 0, 0)
        body = {name: value * violence * bent for name, value in snap.items()}
        body |= dict(root=(root[0], root[2]), hips=(root[0], 0.956 - 0.045 * violence * bent, root[2]))
        return body | dict(LeftFoot=at(left, 0.115, 0.02), RightFoot=at(right, -0.115, -0.02))

    first = (1, 0) if x > 0 else (0, 1)  # the foot on the far side catches him
    return act(
        length,
        (0.05, moment(0.2, 1, 0, 0) | arms),
        (0.22, moment(0.75, 0.95, *first) | arms),
        (length * 0.7, moment(0.95, 0.35, 1, 1)),
        (length, STAND | moment(1, 0, 1, 1)),
        events=[('OnSoundStart', 0.01, HURT[side] if power == 'Weak' else WINDED)],
    )


REACTIONS = {f'Hit{height}{side}{power}': (height, power, side) for height, power, sides in KINDS for side in sides}
CLIPS = {name: reaction(*kind) for name, kind in REACTIONS.items()}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
