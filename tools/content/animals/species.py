"""Every four-legged animal: content/animals/meshes/NAME.glb, with its skeleton and clips.

Bones: Root, Hips, Spine, Chest, Neck, Head, Jaw, Tail0-2, Left/Right UpperArm, LowerArm, Hand (forelegs) and UpperLeg,
LowerLeg, Foot (hind legs); Saddle and Mouth are attachment points. The mesh is the node Body.
Clips: idle, look, graze, walk, trot, run, choke (loops); attack, rear, jump, hit, die.
"""
import sys
from dataclasses import replace

from animals.moves import add_clips
from animals.quadruped import Species, body, collar, horns, lumps, mane, patches

OUTPUT = 'animals/meshes'

ANTLERS = horns(
    'cream',
    0.2,
    [(0.35, 0.8, 0), (1.1, 2.2, -0.5), (1.7, 3.6, -0.6), (1.4, 4.8, 0)],
    [(0.7, 1.5, -0.25), (0.8, 2.3, 0.9)],
    [(1.3, 2.7, -0.5), (1.1, 3.7, 0.5)],
    [(1.6, 3.3, -0.6), (2.5, 4.2, -0.9)],
)
COW_HORNS = horns('cream', 0.2, [(0.5, 0.8, 0), (1.2, 1.05, 0.1), (1.35, 1.7, 0.35)])
TUSKS = horns('white', 0.16, [(0.4, -0.4, 1.5), (0.8, -0.1, 1.8), (0.8, 0.55, 1.8)])
WOOL = lumps('chalk', ('Hips', 0.05, 0.05, 1.15), ('Spine', 0.05, 0, 1.22), ('Chest', 0.05, -0.05, 1.18))
COW_SPOTS = patches(
    'ink*1.4', (0.8, 0.3, 0.15, 0.85), (-0.8, 0.2, -0.1, 0.8), (0.3, 0.7, -0.55, 0.8), (-0.7, 0, 0.6, 0.6)
)

# fmt: off
HOUND = Species(0.52, 0.48, 0.15, 'hair_c', 'sand', muzzle='ink*1.6', waist=0.72, leg=0.26, neck=(0.22, 45, 0.7),
                head=(0.092, 0.1, 0.5, 8), ears=(0.12, 14, 'ink*1.6'), tail=(0.38, -25, 0.04, None), run=8)
HORSE = Species(1.25, 1.05, 0.36, 'wood*0.8', socks='ink*1.5', hoof='slate', muzzle='bark', waist=0.92, leg=0.2,
                neck=(0.78, 50, 0.68), head=(0.15, 0.3, 0.68, 38), ears=(0.16, 12, None), tail=(0.85, -62, 0.085, 'hair_b'),
                walk=1.8, run=12, attack='maul', extras=(mane('hair_b'),))
PIG = Species(0.46, 0.55, 0.26, 'skin_c', muzzle='lip*1.3', hoof='bark', width=0.95, waist=1.04, leg=0.22, neck=(0.2, 5, 0.78),
              head=(0.17, 0.07, 0.48, 12), ears=(0.15, 50, 'lip*1.3'), tail=(0.16, 60, 0.018, None), walk=0.8, run=4.5, attack='butt')

SPECIES = {
    'shepherd': replace(HOUND, extras=(patches('ink*1.6', (0, 1, -0.1, 1.25), (0, 1, 0.15, 1.1)), collar('red'))),
    'retriever': replace(HOUND, coat='amber*0.85', belly='cream', muzzle='sand', ears=(0.13, 155, 'hair_c'),
                         tail=(0.36, 25, 0.04, None), extras=(collar('blue'),)),
    'bulldog': Species(0.34, 0.34, 0.15, 'chalk', face='terracotta', muzzle='white', width=1, leg=0.3, neck=(0.14, 30, 0.8),
                       head=(0.11, 0.025, 0.68, 0), ears=(0.07, 70, 'bark'), tail=(0.08, 40, 0.022, None), walk=1.2, run=6.5,
                       extras=(patches('terracotta', (0.5, 0.7, -0.3, 1)), collar('ink'))),
    'doberman': replace(HOUND, height=0.6, coat='ink*1.3', belly=None, socks='hair_d', muzzle='hair_d', waist=0.6, leg=0.22,
                        neck=(0.27, 55, 0.62), ears=(0.14, 6, None), tail=(0.12, 55, 0.018, None), run=9, extras=(collar('amber'),)),
    'wolf': Species(0.68, 0.66, 0.2, 'steel*0.8', 'chalk', muzzle='chalk', socks='concrete', waist=0.72, leg=0.25, neck=(0.27, 25, 0.85),
                    head=(0.125, 0.14, 0.46, 8), ears=(0.13, 16, 'slate'), tail=(0.5, -42, 0.065, 'slate*1.4'), run=8,
                    extras=(patches('slate*1.4', (0, 1.1, 0.3, 1), (0, 1.1, -0.2, 0.9)),)),
    'bear': Species(0.88, 0.85, 0.42, 'bark', muzzle='wood', socks='bark*0.6', width=0.92, waist=1, leg=0.34, neck=(0.42, 12, 0.72),
                    head=(0.23, 0.13, 0.46, 12), ears=(0.12, 30, None), tail=(0.14, -20, 0.06, None), walk=1.3, run=6.5, attack='maul',
                    extras=(lumps('bark', ('Chest', 0.45, -0.2, 0.68)),)),
    'deer': Species(0.92, 0.68, 0.22, 'terracotta*0.7', 'cream', hoof='ink', waist=0.85, leg=0.17, neck=(0.48, 58, 0.56),
                    head=(0.095, 0.12, 0.52, 18), ears=(0.15, 55, None), tail=(0.15, 30, 0.04, 'white'), run=9, attack='butt',
                    extras=(ANTLERS,)),
    'horse': HORSE,
    'horse_white': replace(HORSE, coat='chalk', socks='concrete', muzzle='steel', tail=(0.85, -62, 0.085, 'steel'), extras=(mane('steel'),)),
    'horse_black': replace(HORSE, coat='ink*1.5', socks='white', muzzle='slate'),
    'cow': Species(1.02, 1.05, 0.42, 'white', face='ink*1.4', muzzle='skin_c', hoof='slate', width=0.85, waist=1.04, leg=0.2,
                   neck=(0.45, 15, 0.66), head=(0.19, 0.16, 0.72, 28), ears=(0.18, 85, 'ink*1.4'), tail=(0.7, -72, 0.028, None),
                   walk=1.1, run=5, attack='butt', extras=(COW_SPOTS, COW_HORNS, lumps('skin_c', ('Hips', -0.85, 0.55, 0.4)))),
    'pig': PIG,
    'boar': replace(PIG, height=0.56, coat='bark*0.7', muzzle='slate', hoof='ink', width=0.8, waist=0.9, head=(0.17, 0.16, 0.46, 18),
                    ears=(0.13, 25, None), walk=1, run=6.5, extras=(TUSKS, mane('hair_b'))),
    'sheep': Species(0.56, 0.48, 0.23, 'chalk', face='ink*1.7', socks='ink*1.7', hoof='ink', width=0.95, waist=1, leg=0.17,
                     neck=(0.3, 35, 0.62), head=(0.095, 0.07, 0.6, 25), ears=(0.11, 95, 'ink*1.7'), tail=(0.15, -50, 0.05, None),
                     walk=0.9, run=5, attack='butt', extras=(WOOL,)),
}
SPECIES['tame_wolf'] = replace(SPECIES['wolf'], extras=(*SPECIES['wolf'].extras, collar('amber')))
# fmt: on


def build(species):
    """The rig with all clips; add shapes or clips of your own before `save`."""
    return add_clips(body(species), species)


if __name__ == '__main__':
    for name, species in SPECIES.items():
        build(species).save(f'{sys.argv[1]}/{name}')
