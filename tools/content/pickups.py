"""What lies in the streets to be picked up: small bright things, each named node about its own middle."""
import sys

from glb import Glb
from shapes import Shape, box, lathe, prism, turn


def centred(shape):
    low, high = shape.bounds()
    return Shape().add(shape, at=-(low + high) / 2)


def Money():
    s = Shape()
    for n, (angle, x) in enumerate(((-7, -0.012), (5, 0.014), (-2, 0))):
        notes = box((0.42, 0.055, 0.2), color='leaf*1.15', bevel=0.008).add(
            box((0.37, 0.002, 0.155), (0, 0.055, 0), 'mint')
        )
        notes.add(box((0.085, 0.062, 0.206), (0, -0.003, 0), 'cream', bevel=0.004))
        s.add(notes, at=(x, n * 0.058, 0), rotate=turn(y=angle))
    return s.add(lathe([(0.055, 0), (0.055, 0.008)], 10, 'amber'), at=(0, 0.176, 0))


def HealBox():
    s = box((0.42, 0.32, 0.24), color='white', bevel=0.03).add(
        box((0.426, 0.02, 0.246), (0, 0.225, 0), 'steel', bevel=0.004)
    )
    for side in (1, -1):
        for size in ((0.17, 0.055, 0.012), (0.055, 0.17, 0.012)):
            s.add(box(size, (0, 0.115 - size[1] / 2, side * 0.122), 'red'))
    for x in (-0.07, 0.07):
        s.add(box((0.025, 0.05, 0.035), (x, 0.318, 0), 'red'))
    return s.add(box((0.165, 0.025, 0.035), (0, 0.36, 0), 'red', bevel=0.006))


def FirstAidSign():
    """Stands beside a box, and shines at night: whoever is hurt finds it from the far end of the street."""
    s = lathe([(0.13, 0), (0.13, 0.06), (0.05, 0.1), (0.045, 2.1)], 8, 'slate')
    s.add(box((0.84, 0.84, 0.1), (0, 2.05, 0), 'red', bevel=0.02))
    s.add(box((0.74, 0.74, 0.13), (0, 2.1, 0), material='LampWhite'))
    for width, height in ((0.52, 0.17), (0.17, 0.52)):
        s.add(box((width, height, 0.16), (0, 2.47 - height / 2, 0), 'red'))
    return s


def ArmorVest():
    half = [(0.1, 0.02), (0.185, 0.05), (0.2, 0.24), (0.155, 0.3), (0.15, 0.4), (0.175, 0.47), (0.1, 0.5), (0.07, 0.41)]
    outline = half + [(-x, y) for x, y in half[::-1]]
    s = prism(outline, 0.15, 'blue')
    for z in (0.083, -0.083):
        s.add(box((0.27, 0.13, 0.02), (0, 0.235, z), 'navy', bevel=0.006))
        for x in (-0.088, 0, 0.088):
            s.add(box((0.07, 0.1, 0.03), (x, 0.09, z), 'navy', bevel=0.006))
        s.add(box((0.14, 0.035, 0.026), (0, 0.285, z), 'amber'))
    return s


def Ammunition():
    s = box((0.36, 0.15, 0.24), color='coral', bevel=0.012).add(box((0.3, 0.01, 0.18), (0, 0.146, 0), 'ink'))
    s.add(box((0.366, 0.045, 0.246), (0, 0.05, 0), 'cream', bevel=0.004))
    cartridge = lathe(
        [(0.025, 0, 'amber'), (0.025, 0.13, 'terracotta'), (0.022, 0.145, 'terracotta'), (0.012, 0.185)], 8
    )
    for x in (-0.11, -0.037, 0.037, 0.11):
        for z in (-0.045, 0.045):
            s.add(cartridge, at=(x, 0.1, z))
    return s


def CreditCard():
    s = box((0.42, 0.265, 0.02), color='indigo*1.5', bevel=0.004)
    s.add(box((0.424, 0.055, 0.004), (0, 0.18, -0.0115), 'ink'))
    s.add(box((0.065, 0.05, 0.004), (-0.125, 0.135, 0.0115), 'amber'))
    for n, x in enumerate((-0.13, -0.045, 0.04, 0.125)):
        s.add(box((0.065, 0.02, 0.004), (x, 0.08, 0.0115), 'white'))
    s.add(box((0.15, 0.014, 0.004), (-0.088, 0.04, 0.0115), 'sky'))
    return s.add(prism([(0.09, 0.19), (0.17, 0.19), (0.17, 0.235), (0.09, 0.235)], 0.028, 'coral'))


def Energy():
    bolt = [
        (-0.025, 0.2),
        (0.03, 0),
        (0.135, 0.25),
        (0.045, 0.25),
        (0.1, 0.46),
        (-0.06, 0.46),
        (-0.125, 0.2),
    ]  # its first corner sees all others
    return prism(bolt, 0.085, 'amber', material='LampAmber')


def Gem():
    """As on its icon: deep blue by day, and its upper part shines at night."""
    s = lathe([(0.01, 0), (0.26, 0.3)], 6, 'blue*1.2', caps=(False, False), crease=0)
    return s.add(lathe([(0.26, 0.3), (0.17, 0.43), (0.01, 0.43)], 6, material='GlowIce', caps=(False, True), crease=0))


def Loot():
    """A thief's sack: what a quest asks for must not look like the money that lies everywhere."""
    s = lathe(
        [(0.02, 0), (0.2, 0.015), (0.25, 0.12), (0.22, 0.25), (0.11, 0.34), (0.075, 0.36), (0.12, 0.43)], 10, 'sand'
    )
    s.add(lathe([(0.09, 0.345), (0.09, 0.375)], 10, 'red'))
    for side in (1, -1):
        s.add(lathe([(0.09, 0), (0.09, 0.03)], 10, 'amber'), at=(0, 0.15, side * 0.22), rotate=turn(x=side * 90))
    for x, angle in ((-0.04, 12), (0.045, -9)):
        s.add(box((0.13, 0.16, 0.03), color='leaf*1.15', bevel=0.006), at=(x, 0.36, 0), rotate=turn(z=angle))
    return s


def Ring():
    """Shines on the ground below, so that all of them are seen from afar."""
    inner, outer = 0.34, 0.4
    return lathe(
        [(inner, 0.012), (inner, 0), (outer, 0), (outer, 0.012), (inner, 0.012)],
        24,
        material='LampWhite',
        caps=(False, False),
        crease=0,
    )


def main(folder):
    glb = Glb()
    for make in Money, HealBox, ArmorVest, Ammunition, CreditCard, Energy, Gem, Loot, Ring:
        shape = centred(make())
        glb.node(make.__name__, shape=shape)
        low, high = shape.bounds()
        print(f'{make.__name__}: {shape.triangles()} triangles, {" x ".join(f"{x:.2f}" for x in high - low)} m')
    glb.node('FirstAidSign', shape=FirstAidSign())
    glb.save(f'{folder}/pickups.glb')


OUTPUT = 'meshes'

if __name__ == '__main__':
    main(sys.argv[1])
