"""Walking and running, as functions of time. Part of the sample figure's own clips (figures.py).
 Feet are planted by construction: legs follow their ankles."""
import math

import numpy as np

from clips.ground import other_way
from poses import FPS, Pose, curve, rolled, smooth
from shapes import turn


def gait(phase, g):
    """Height, way forward, pitch and toe bend of one foot in the moving body's frame; phase 0 is the touch-down."""
    span, duty = g['speed'] * g['frames'] / FPS, g['duty']

    def planted(p):
        pitch = float(curve(p / duty, *g['roll']))
        at = rolled('Left', pitch)
        return np.array([at[1], at[2] + g['reach'] - span * p, pitch, max(0, -pitch) * 0.9])

    if phase < duty:
        return planted(phase)
    e = 1e-4
    a, b = planted(duty), planted(0)
    da, db = (planted(duty) - planted(duty - e)) / e * g['follow'], (planted(e) - planted(0)) / e * g['lead']
    h = 1 - duty
    x = (phase - duty) / h
    at = (
        (2 * x**3 - 3 * x**2 + 1) * a
        + (x**3 - 2 * x**2 + x) * h * da
        + (3 * x**2 - 2 * x**3) * b
        + (x**3 - x**2) * h * db
    )
    at[:3] += float(curve(x, *g['lift'])), 0, float(curve(x, *g['tip']))
    at[3] = a[3] * (1 - smooth(x / 0.35))
    return at


def stride(t, g):
    """One moment of a walk or run; t in 0..1 of the cycle, which starts as the left foot touches down."""
    p = Pose()
    wave = lambda shift, n=1: math.cos(2 * math.pi * n * (t - shift))
    bank = g.get('bank', 0)  # into a corner to the left
    p.hips = np.array(
        [
            g['sway'] * wave(0.28) + math.sin(math.radians(bank)) * 0.8,
            g['height'] + g['bob'] * wave(g['top'], 2),
            g['ahead'],
        ]
    )
    yaw, roll, lean = g['yaw'] * wave(0.0), g['drop'] * wave(0.2), g['lean'] + g.get('nod', 1.0) * wave(0.1, 2)
    p.local['Hips'] = turn(x=lean * 0.5, y=-yaw - g.get('open', 0), z=roll - bank)
    for side, shift, s in (('Left', 0, 1), ('Right', 0.5, -1)):
        y, z, pitch, toes = gait((t + shift) % 1, g)
        p.leg(side, (s * g['width'], y, z), pitch, g['splay'], toes)
        back = s * wave(0.03)  # 1 when this arm is furthest behind
        p.arm(
            side,
            g['arm'] - g['swing'] * back,
            g['out'] + g['flare'] * back,
            g['twist_arm'],
            g['elbow'] - g['pump'] * s * wave(0.10),
            4 * s * wave(0.16),
            g['fist'],
        )
        p.set(side + 'Shoulder', y=6 * back * g['twist'] / 8, z=1.5 * wave(g['top'] + 0.06, 2))
    twist = g['twist'] * wave(0.03)
    for bone in ('Spine', 'Chest', 'UpperChest'):
        p.local[bone] = turn(x=lean / 6, y=(yaw + twist + bank) / 3, z=-roll * 0.4)
    p.local['Neck'] = turn(x=-lean * 0.45, y=-twist * 0.5 + bank * 0.6, z=roll * 0.1 + bank * 0.3)
    p.local['Head'] = turn(
        x=-lean * 0.45 - 1.2 * wave(g['top'] + 0.1, 2), y=-twist * 0.5 + bank * 0.6, z=roll * 0.1 + bank * 0.4
    )
    p.root = np.array([0, 0, g['speed'] * g['frames'] / FPS * t])
    return p


WALK = dict(
    speed=1.4,
    frames=31,
    duty=0.585,
    reach=0.328,
    roll=[(0, 22), (0.14, 0), (0.50, 0), (0.78, -26), (1, -64)],
    follow=0.7,
    lead=0.65,
    lift=[(0, 0), (0.3, 0.035), (0.65, 0.015), (1, 0)],
    tip=[(0, 0), (0.6, 10), (1, 0)],
    height=0.931,
    bob=0.018,
    top=0.32,
    ahead=0.0,
    sway=0.02,
    yaw=5,
    drop=3.5,
    lean=3,
    width=0.07,
    splay=5,
    swing=19,
    arm=-2,
    out=9,
    flare=1.5,
    twist_arm=0,
    elbow=19,
    pump=9,
    twist=5,
    fist=0.28,
)
RUN = dict(
    speed=4.2,
    frames=21,
    duty=0.28,
    reach=0.300,
    roll=[(0, 8), (0.12, 0), (0.40, 0), (1, -68)],
    follow=0.12,
    lead=0.5,
    lift=[(0, 0), (0.38, 0.27), (0.8, 0.09), (1, 0)],
    tip=[(0, 0), (0.3, -28), (0.75, 8), (1, 0)],
    height=0.901,
    bob=-0.022,
    top=0.14,
    ahead=0.02,
    sway=0.012,
    yaw=8,
    drop=4,
    lean=11,
    nod=1.5,
    width=0.05,
    splay=3,
    swing=34,
    arm=-14,
    out=13,
    flare=5,
    twist_arm=-12,
    elbow=92,
    pump=14,
    twist=10,
    fist=0.7,
)
SPRINT = dict(
    speed=15,
    frames=12,
    duty=0.133,
    reach=0.270,
    roll=[(0, 2), (0.1, 0), (0.3, 0), (1, -70)],
    follow=0.06,
    lead=0.35,
    lift=[(0, 0), (0.36, 0.36), (0.76, 0.18), (1, 0)],
    tip=[(0, 0), (0.3, -35), (0.7, 12), (1, 0)],
    height=0.903,
    bob=-0.018,
    top=0.11,
    ahead=0.04,
    sway=0.008,
    yaw=10,
    drop=4,
    lean=22,
    nod=1.5,
    width=0.045,
    splay=2,
    swing=50,
    arm=-12,
    out=11,
    flare=6,
    twist_arm=-10,
    elbow=96,
    pump=22,
    twist=12,
    fist=0.35,
)


STEPS = [('footstep_left', 0), ('LeftFootSplash', 0), ('footstep_right', 0.5), ('RightFootSplash', 0.5)]


def walking(g):
    return dict(frames=g['frames'], loop=True, pose=lambda t: stride(t, g), events=STEPS)


def backwards(t, g):
    p = stride((g['duty'] - t) % 1, g)
    p.root = np.array([0, 0, -g['speed'] * g['frames'] / FPS * t])
    return p


def sideways(t, g):
    """Runs to the left with the hips half open, while chest and eyes stay ahead."""
    p = stride(t, g)
    way = turn(y=90)
    p.hips, p.local['Hips'], p.root = way @ p.hips, way @ p.local['Hips'], way @ p.root
    for bone, back in (('Spine', 14), ('Chest', 16), ('UpperChest', 16), ('Neck', 8), ('Head', 10)):
        p.local[bone] = turn(y=-back) @ p.local[bone]
    return p


BACK = RUN | dict(
    speed=2.6,
    reach=0.20,
    roll=[(0, 0), (0.5, 0), (1, -40)],
    lift=[(0, 0), (0.4, 0.16), (0.8, 0.07), (1, 0)],
    tip=[(0, 0), (0.4, -10), (1, 0)],
    lean=-3,
    height=0.905,
    bob=-0.016,
    swing=18,
    arm=4,
    elbow=70,
    twist=6,
    yaw=5,
)
SIDE = RUN | dict(
    speed=3.0,
    reach=0.235,
    open=26,
    roll=[(0, 4), (0.2, 0), (0.5, 0), (1, -50)],
    lift=[(0, 0), (0.38, 0.19), (0.8, 0.07), (1, 0)],
    lean=5,
    bob=-0.016,
    swing=16,
    arm=8,
    elbow=78,
    twist=5,
    yaw=6,
    width=0.07,
)
LEFT = walking(SIDE) | dict(pose=lambda t: sideways(t, SIDE))
LEAN = walking(RUN | dict(bank=12))

CLIPS = {
    'walk': walking(WALK),
    'run': walking(RUN),
    'sprint': walking(SPRINT),
    'run_left': LEAN,
    'run_right': other_way(LEAN),
    'run_back': walking(BACK) | dict(pose=lambda t: backwards(t, BACK)),
    'strafe_left': LEFT,
    'strafe_right': other_way(LEFT),
}
