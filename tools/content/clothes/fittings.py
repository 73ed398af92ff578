"""What is strapped on: to the wrists, the elbows, the belt and a thigh."""
import numpy as np

from figures import BIND_PLACE, BIND_TURN, INDEX, rigid, tube
from garments import over_body, worn
from shapes import Shape, beam, box, lathe, orient, turn


def on_the_arms(made, bone, along, attach):
    """`attach` makes what lies at so many metres from the shoulder, with +x along the arm and +z in front."""
    for side, sign in (('Left', 1), ('Right', -1)):
        start, frame = BIND_PLACE[side + 'UpperArm'], BIND_TURN[side + 'UpperArm']
        made.add(rigid(Shape().add(attach(), start + frame @ (sign * along, 0, 0), frame), side + bone))
    return made


def cuffs(colour, spikes=None, width=0.05):
    """Over the gauntlets."""

    def cuff():
        edges = (0.05, width), (0.05, 0), (0.067, 0.004), (0.067, width - 0.004), (0.05, width)
        ring = lathe(edges, 12, colour, caps=(False, False))
        made = Shape().add(ring, (-width / 2, 0, 0), turn(z=-90))
        for angle in range(0, 360, 45) if spikes else ():
            around = turn(x=angle)
            made.add(lathe([(0.012, 0), (0.001, 0.035)], 5, spikes), around @ (0, 0.064, 0), around)
        return made

    return on_the_arms(Shape(), 'LowerArm', 0.372, cuff)


def elbow_pads(strap, shell):
    pads = worn(over_body(0.02, lambda r, c: None, arm=lambda r, i: strap if r in (6, 7) else None))

    def cap():  # behind the elbow
        knob = lathe([(0.046, 0), (0.042, 0.016), (0.02, 0.026)], 8, shell)
        return Shape().add(knob, (0, 0, -0.052), turn(x=-90))

    return on_the_arms(pads, 'LowerArm', 0.29, cap)


def belt(colour):
    made, hips = Shape(crease=40), {INDEX['Hips']: 1.0}
    stations = [(0.962, 0.15, 0.106), (0.964, 0.175, 0.131), (0.996, 0.17, 0.127), (0.998, 0.14, 0.1)]
    path = [((0, y, -0.006), w, d, (1, 0, 0), np.array((0, 0, 1))) for y, w, d in stations]
    return orient(tube(path, 16, [hips] * 4, colour, made, n=2.4))


def belt_bag(colour, flap):
    bag = box((0.23, 0.11, 0.07), (0, 0.915, 0.15), colour, bevel=0.02)
    bag.add(box((0.2, 0.018, 0.075), (0, 0.985, 0.15), flap)).add(box((0.05, 0.03, 0.012), (0, 0.95, 0.19), flap))
    return belt(colour).add(rigid(bag, 'Hips'))


def pouches(colour, clasp):
    made = belt(colour)
    for angle in (-118, -82, -46, 46, 82, 118):
        pouch = box((0.072, 0.095, 0.046), (0, 0, 0.022), colour, bevel=0.01)
        pouch.add(box((0.03, 0.03, 0.008), (0, 0.045, 0.046), clasp))
        around = turn(y=angle)
        place = around @ (0, 0, 1) * (0.178, 0, 0.134) + (0, 0.91, -0.006)
        made.add(rigid(Shape().add(pouch, place, around), 'Hips'))
    return made


def thigh_holster(colour, grip):
    made = belt(colour)
    thigh = {INDEX['RightUpperLeg']: 1.0}
    stations = [(0.69, 0.06, 0.07), (0.692, 0.093, 0.107), (0.722, 0.095, 0.109), (0.724, 0.06, 0.07)]
    strap = Shape(crease=40)
    path = [((-0.095, y, 0.002), w, d, (1, 0, 0), np.array((0, 0, 1))) for y, w, d in stations]
    made.add(orient(tube(path, 12, [thigh] * 4, colour, strap, n=2.1)))
    case = box((0.05, 0.19, 0.105), (-0.205, 0.69, 0.005), colour, taper=(1, 1.25), bevel=0.01)
    case.add(box((0.03, 0.05, 0.13), (-0.205, 0.875, 0.01), 'steel*0.7'))
    case.add(beam((-0.205, 0.9, -0.03), (-0.205, 0.96, -0.075), 0.024, 6, grip))
    case.add(beam((-0.19, 0.88, 0.0), (-0.175, 0.965, 0.0), 0.012, 4, colour))
    return made.add(rigid(case, 'RightUpperLeg'))
