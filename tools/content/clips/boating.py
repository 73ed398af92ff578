"""Paddling a kayak and pedalling a boat. Root lies on the seat; one cycle is a stroke on each side."""
import math

import numpy as np

from acts import both, waves
from clip_writer import write_family
from grips import GRIP_CENTRE, across, changed, heading, place_hand

OUTPUT = 'clips'

HALF_GRIP = 0.33  # metres from the paddle's middle to each hand
PEDAL_CRANK, PEDAL_RADIUS = (0.02, 0.66), 0.1  # height and distance ahead of the seat
SEATED = dict(hips=(0, 0.11, -0.02), nod=-4, **both(Foot=(0.1, -0.06, 0.74), Sole=(55, 6, 0)))


def sway(wave, t, v):
    v['twist'] += 24 * wave(1, 0.25)
    v['look'] += -20 * wave(1, 0.25)
    v['tilt'] += -5 * wave(1)


def hold_paddle(pose, t):
    """Each blade goes in ahead, is pulled back and comes out again."""
    phase = 2 * math.pi * t
    along = heading(90 - 32 * math.cos(phase), -34 * math.sin(phase))  # towards the left blade
    fingers = across((0, 0, 1), along)
    for side, sign in (('Left', 1), ('Right', -1)):
        grip = np.array((0, 0.48, 0.42)) + along * sign * HALF_GRIP
        wrist = grip - fingers * GRIP_CENTRE[0] + np.cross(fingers, along) * GRIP_CENTRE[1]
        place_hand(pose, side, wrist, fingers, -along * sign)


def pedal(wave, t, v):
    for side, sign in (('Left', 1), ('Right', -1)):
        height, ahead = PEDAL_CRANK + PEDAL_RADIUS * sign * np.array((wave(1, -0.25), wave(1)))
        v[side + 'Foot'] = np.array((0.12 * sign, height - 0.06, ahead))
    v['roll'] += 1.5 * wave(1)


CLIPS = {
    'paddle': changed(waves(1.5, SEATED | dict(lean=4, bend=10, **both(Fist=0.85)), sway), hold_paddle),
    'pedal_boat': waves(
        1, SEATED | dict(lean=-14, bend=10, **both(Reach=(0.34, 0.14, 0.12, 1), Palm=(0, -80, 0), Fist=0.6)), pedal
    ),
}

if __name__ == '__main__':
    write_family(__file__, CLIPS)
