"""What the hero can wear: models, templates, pictures, the catalogue, and the wardrobe on the hero."""
import sys
from pathlib import Path

import fittings
import fx
import garments as kit
import grooming
from figures import HERO, figure, head
from firearms.kit import save_icons
from gear import Vest
from glb import Glb
from palette import HERO_COLOURS, linear
from shapes import Shape, turn
from skeleton import PLACE, add_skin

OUTPUT = 'clothes'
HEROES = {'Hero.Vandrel': [], 'Hero.Winged': ['Backpack']}  # and the kinds that they cannot wear
HOLDERS = {
    'Head': ['Hat', 'Glasses', 'Mask', 'Hair', 'Beard', 'TattooFace'],
    'UpperChest': ['Backpack'],
    'Root': ['Skin', 'Armor', 'Shirt', 'Pants', 'Wrist', 'Elbow', 'Bag', 'Holster', 'Pocket'],
}
ACCESSORIES = 'Assets/clothes/accessories.glb'
OWN_SUIT = ('indigo', 'navy', 'amber')  # cloth, sides and trim of the hero's model
# Name: price, and what it is made from. The first suit and the first vest are worn from the start.
SUITS = {
    'Classic': (0, OWN_SUIT),
    'Ember': (1500, ('red', 'ink', 'amber')),
    'Forest': (1500, ('moss', 'bark', 'sand')),
    'Frost': (2500, ('white', 'sky', 'blue')),
    'Night': (4000, ('ink', 'slate', 'acid')),
    'Royal': (6000, ('plum', 'violet', 'cream')),
    'Gold': (20000, ('amber', 'wood', 'white')),
}
VESTS = {
    'Slate': (0, (1, 1, 1)),
    'Olive': (800, (1.1, 1.35, 0.7)),
    'Desert': (800, (2.1, 1.7, 1.1)),
    'Crimson': (1500, (2.1, 0.7, 0.6)),
}
GARMENTS = {
    'Shirt': {
        'Tee': (150, kit.shirt('white')),
        'Tank': (150, kit.shirt('coral', 0)),
        'Sailor': (400, kit.shirt('chalk', 8, stripe='blue')),
        'Leather': (1200, kit.shirt('ink', 8, front='white')),
        'Doctor': (1800, kit.shirt('white', 8, front='mint', low=0.74)),
        'Dinner': (3500, kit.shirt('plum', 8, front='white', tie='red', low=0.86)),
    },
    'Pants': {
        'Shorts': (120, kit.trousers('coral', 3)),
        'Jeans': (300, kit.trousers('blue')),
        'Cargo': (450, kit.trousers('moss', seam='sand')),
        'Track': (600, kit.trousers('red', seam='white')),
        'Dinner': (1500, kit.trousers('ink', seam='plum')),
    },
    'Hat': {
        'Cap': (100, kit.baseball_cap('red')),
        'Beanie': (200, kit.beanie()),
        'Cowboy': (700, kit.cowboy_hat()),
        'TopHat': (1200, kit.top_hat()),
        'Wizard': (2000, kit.wizard_hat()),
        'Horned': (3000, kit.horned_helmet()),
        'Crown': (15000, kit.crown()),
    },
    'Glasses': {
        'Round': (150, kit.glasses('wood', 'sky', 12)),
        'Shades': (400, kit.glasses('ink', 'slate*0.4', 6)),
        'Disco': (900, kit.glasses('amber', 'violet', 5)),
        'Visor': (2500, kit.visor()),
    },
    'Mask': {
        'Bandana': (200, kit.bandana()),
        'Clown': (350, kit.clown_nose()),
        'Gas': (1400, kit.gas_mask()),
        'Beak': (2200, kit.beak()),
    },
    'Backpack': {
        'Rucksack': (350, kit.rucksack('moss')),
        'Guitar': (1600, kit.guitar()),
        'Rockets': (5000, kit.rockets()),
        'Wings': (9000, kit.wings()),
    },
    'Hair': {
        'Blond': (150, kit.enlarged(grooming.crop('hair_c'))),
        'Silver': (300, kit.enlarged(grooming.crop('hair_e'))),
        'Long': (500, kit.enlarged(grooming.crop('hair_a', 0.030, grooming.LONG))),
        'Ponytail': (
            700,
            kit.enlarged(grooming.crop('hair_d').add(grooming.tail('hair_d', 'teal'), (0, -0.07, 0.012))),
        ),
        'Dreadlocks': (1200, kit.enlarged(grooming.crop('hair_b').add(grooming.dreadlocks('hair_b', 'amber')))),
    },
    'Beard': {
        'Moustache': (100, kit.enlarged(grooming.moustache('hair_a', 0.006))),
        'Goatee': (200, kit.enlarged(grooming.goatee('hair_a'))),
        'Full': (400, kit.enlarged(grooming.full_beard('hair_a'))),
        'Wizard': (1500, kit.enlarged(grooming.long_beard('white'))),
    },
    'TattooFace': {
        'Stripes': (250, grooming.painted('red', *grooming.STRIPES)),
        'Bolts': (600, grooming.painted('amber', grooming.BOLT)),
        'Tears': (900, grooming.painted('ink', grooming.TEAR)),
    },
    'Wrist': {
        'Sweatbands': (100, fittings.cuffs('red')),
        'Spikes': (700, fittings.cuffs('ink', 'steel')),
        'Silver': (2000, fittings.cuffs('white', width=0.09)),
    },
    'Elbow': {
        'Skater': (200, fittings.elbow_pads('ink', 'coral')),
        'Steel': (900, fittings.elbow_pads('bark', 'steel')),
    },
    'Bag': {
        'Belt': (300, fittings.belt_bag('violet', 'amber')),
        'Camouflage': (450, fittings.belt_bag('moss', 'sand')),
    },
    'Holster': {
        'Thigh': (600, fittings.thigh_holster('bark', 'wood')),
        'Police': (900, fittings.thigh_holster('ink', 'slate')),
    },
    'Pocket': {'Leather': (350, fittings.pouches('wood', 'amber')), 'Black': (500, fittings.pouches('ink', 'steel'))},
}
# What a hat would not fit over: what stays below it, and what it hides
HIGH_HAIR = {
    'Topknot': (900, grooming.crop('ink'), grooming.topknot('ink', 'red')),
    'Afro': (1500, grooming.crop('hair_b'), grooming.afro('hair_b')),
    'Mohawk': (2500, grooming.crop('ink'), grooming.mohawk('acid')),
}
# Scarves are part of the hero's template, since their end hangs elsewhere while he wears a backpack.
SCARVES = {'Red': (250, 'red'), 'Striped': (600, 'teal')}
OPTIONAL = [*GARMENTS, 'Scarf']
TALL = 'HatTopHat', 'HatWizard', 'HatHorned', 'BackpackWings'  # they would hide what he aims at, like high hair
FROM_THE_FRONT = (turn(z=24) @ turn(x=10) @ turn(y=76)).T  # undoes the angle of the icon painter


def bone_of(kind):
    return next(bone for bone, kinds in HOLDERS.items() if kind in kinds)


def on_screen(colour):
    return [round(part**0.5, 3) for part in linear(colour)]


def recoloured(shape, colours):
    made = Shape().add(shape)
    made.faces = [(face, colours.get(colour, colour), *rest) for face, colour, *rest in made.faces]
    return made


def one_of_the_pair(shape):
    """What is worn on both arms would be two specks in a picture."""
    made, kept = Shape(), [i for i, point in enumerate(shape.points) if point[0] > 0]
    places = {old: new for new, old in enumerate(kept)}
    made.points = [shape.points[i] for i in kept]
    made.faces = [(tuple(places[i] for i in face), *rest) for face, *rest in shape.faces if face[0] in places]
    return made


class Wardrobe:
    def __init__(self):
        self.rigid, self.skinned = Glb(), Glb()
        self.skin, _ = add_skin(self.skinned)
        self.pictures, self.entries = {}, {}

    def add(self, kind, name, price, picture, model=None, material=None):
        key = kind + name
        item = {'tid': f'Clothes.{kind}.{name}', 'kind': kind} | ({'material': material} if material else {})
        components = {'ClothesItem': item} | ({'GivesWay': {'m_Kind': 'Hat'}} if key in TALL else {})
        template = fx.save(f'clothes/{key}', '', ({'base': model} if model else {}) | {'components': components})
        self.pictures[key] = Shape().add(
            picture, rotate=FROM_THE_FRONT @ turn(x=8) @ turn(y=205 if kind == 'Backpack' else 25)
        )
        entries = self.entries.setdefault(kind, [])
        entries.append(
            {
                'id': item['tid'],
                'category': kind,
                'order': len(entries),
                'price': price,
                'blueprintRef': template,
                'spriteReferece': f'Assets/clothes/icons/{key}.asset',
            }
        )

    def add_garment(self, kind, name, price, shape):
        bone = bone_of(kind)
        if bone == 'Root':
            self.skinned.node(kind + name, shape=shape, skin=self.skin)
        else:
            shape.weights = []
            self.rigid.node(kind + name, shape=Shape().add(shape, -PLACE[bone]))
        picture = Shape().add(shape).add(head(HERO)) if bone == 'Head' else shape
        if kind in ('Wrist', 'Elbow'):
            picture = one_of_the_pair(shape)
        self.add(
            kind,
            name,
            price,
            picture,
            f'Assets/clothes/{"garments" if bone == "Root" else "accessories"}.glb#{kind}{name}',
        )

    def add_suit(self, name, price, colours):
        values = {f'_Own{part}': on_screen(own) for part, own in zip(('Cloth', 'Sides', 'Trim'), OWN_SUIT)}
        values |= {f'_{part}': on_screen(colour) for part, colour in zip(('Cloth', 'Sides', 'Trim'), colours)}
        look = {'shader': 'World'} if colours == OWN_SUIT else {'shader': 'Suit', 'values': values}
        material = fx.write(f'clothes/Skin{name}.material', '', look)
        self.add('Skin', name, price, recoloured(figure(HERO), dict(zip(OWN_SUIT, colours))), material=material)

    def add_vest(self, name, price, tint):
        material = fx.write(f'clothes/Armor{name}.material', '', {'shader': 'World', 'values': {'_Color': [*tint, 1]}})
        shown = {'Slate': 'slate', 'Olive': 'moss', 'Desert': 'sand*0.6', 'Crimson': 'red*0.7'}[name]
        self.add('Armor', name, price, recoloured(Vest()[0], {'slate': shown, 'slate*0.85': shown}), material=material)

    def add_with_variants(self, kind, name, price, worn, variants, picture):
        """Answers its object, for the bone on the hero: a part that always shows, and one of the variants.

        They are rows of name, kind of clothes and shape. The last one whose kind he wears shows."""
        key, tid, entries = kind + name, f'Clothes.{kind}.{name}', self.entries.setdefault(kind, [])
        bone = PLACE['Head' if kind == 'Hair' else 'UpperChest']
        self.pictures[key] = picture
        listed = {'id': tid, 'category': kind, 'order': len(entries), 'price': price, 'isOnPlayer': True}
        entries.append({**listed, 'spriteReferece': f'Assets/clothes/icons/{key}.asset'})

        def model(part, shape):
            if not shape:
                return {}
            shape.weights = []
            self.rigid.node(key + part, shape=Shape().add(shape, -bone))
            return {'base': f'{ACCESSORIES}#{key}{part}'}

        def variant(part, other, shape):
            ids = [entry['id'] for entry in self.entries[other]]
            definition = {'type': 'DependencyItemDefinition', 'dependencyItemIDs': ids}
            depends = {
                'itemType': 'Clothes',
                'clothesKind': kind,
                'dependencyKind': other,
                'dependencyItemDefinition': fx.write(f'clothes/Any{other}.asset', '', definition),
            }
            components = {'DependencyItem': depends} | ({'GivesWay': {'m_Kind': 'Hat'}} if part == 'Top' else {})
            return fx.node(key + part, components, active=False, **model(part, shape))

        item = {'settingsID': tid, 'tid': tid, 'kind': kind, 'price': price, 'order': listed['order']}
        children = [variant(*row) for row in variants]
        return fx.node(key, {'ClothesItem': item}, children, active=False, **model('Loop', worn))

    def add_scarf(self, name, price, colour):
        parts = kit.scarf(colour, 'cream' if name == 'Striped' else colour)
        picture = Shape().add(Shape().add(parts['Loop']).add(parts['Front']), rotate=FROM_THE_FRONT @ turn(x=20))
        ends = [('Back', 'Skin', parts['Back']), ('Front', 'Backpack', parts['Front'])]  # he always wears a suit
        return self.add_with_variants('Scarf', name, price, parts['Loop'], ends, picture)

    def add_high_hair(self, name, price, low, high):
        low, high = kit.enlarged(low), kit.enlarged(high)
        picture = Shape().add(
            Shape().add(low).add(high).add(head(HERO)), rotate=FROM_THE_FRONT @ turn(x=8) @ turn(y=25)
        )
        return self.add_with_variants(
            'Hair', name, price, low, [('Top', 'Skin', high), ('Hidden', 'Hat', None)], picture
        )

    def categories(self):
        for kind, entries in self.entries.items():
            if kind in OPTIONAL:
                nothing = {
                    'id': f'Clothes.{kind}.None',
                    'category': kind,
                    'order': -1,
                    'isOptional': True,
                    'spriteReferece': 'Assets/ui/Cross.asset',
                }
                yield {'m_ClothesKind': kind, 'm_Items': [nothing, *entries]}
            else:
                yield {'m_ClothesKind': kind, 'm_DefaultItemID': entries[0]['id'], 'm_Items': entries}


def arm_bands():
    """The hero's arm bands, and the fields of the manager that gives them the colour that the player chose."""
    materials = [
        fx.write(f'clothes/Bands{i}.material', '', {'shader': 'World', 'values': {'_Color': colour}})
        for i, colour in enumerate(HERO_COLOURS)
    ]
    look = {'m_Mesh': 'Assets/clothes/garments.glb#Bands', 'm_Materials': materials[:1], 'm_CastsShadows': False}
    return {'components': {'SkinnedRenderer': look}}, {'_renderer': '#armBands/SkinnedRenderer', 'materials': materials}


def write_gangsters(holders):
    """They hide their faces with whatever the shop sells."""
    wardrobe = {'RandomizedClothesManager': {'resourcesKinds': ['Mask', 'Glasses']}}
    for name in 'gangster_a', 'gangster_b':
        fx.write(
            f'templates/people/{name}.blueprint.json.d/clothes.json', '', {'components': wardrobe, 'changes': holders}
        )


def main(out):
    wardrobe = Wardrobe()
    for name, (price, colours) in SUITS.items():
        wardrobe.add_suit(name, price, colours)
    for kind, pieces in GARMENTS.items():
        for name, (price, shape) in pieces.items():
            wardrobe.add_garment(kind, name, price, shape)
    for name, (price, tint) in VESTS.items():
        wardrobe.add_vest(name, price, tint)
    scarves = [wardrobe.add_scarf(name, *look) for name, look in SCARVES.items()]
    high_hair = [wardrobe.add_high_hair(name, *look) for name, look in HIGH_HAIR.items()]
    wardrobe.skinned.node('Bands', shape=kit.arm_bands(), skin=wardrobe.skin)
    wardrobe.rigid.save(out / 'accessories.glb')
    wardrobe.skinned.save(out / 'garments.glb')
    save_icons('clothes/icons', wardrobe.pictures)

    heroes = [
        {'m_HeroID': hero, 'm_Items': [one for one in wardrobe.categories() if one['m_ClothesKind'] not in without]}
        for hero, without in HEROES.items()
    ]
    catalogue = {'type': 'CharacterClothingSettings', 'gameTitle': 'Vandrel', 'm_CategoryItems': heroes}
    fx.write('Settings/Vandrel/VandrelCharacterClothingSettings.asset', 'What each hero can wear, by kind.', catalogue)
    manager = {
        'skinRenderer': '#Body/SkinnedRenderer',
        'armorRenderer': '#vest/MeshRenderer',
        'optionableClothesKinds': OPTIONAL,
    }
    holders = {
        bone: {'components': {'ClothingHolderParent': {'clothesKinds': kinds}}} for bone, kinds in HOLDERS.items()
    }
    write_gangsters({'Head': holders['Head']})
    holders['UpperChest']['children'] = fx.children(scarves)
    holders['Head']['children'] = fx.children(high_hair)
    bands, colours = arm_bands()
    components = {'ClothesManager': manager, 'DependencyClothesItemController': {}, 'PlayerColorManager': colours}
    hero = {'components': components, 'changes': holders, 'children': {'armBands': bands}}
    fx.write('templates/hero.blueprint.json.d/clothes.json', '', hero)

    by_kind = {
        'skinnedMeshRender': [manager['skinRenderer'], manager['armorRenderer']],
        'positionSkinnedMeshRender': ['Skin', 'Armor'],
    }
    winged = {'ClothesManager': None, 'MultiSkinnableMeshRenderClothesManager': manager | by_kind}
    fx.write('templates/winged_hero.blueprint.json.d/clothes.json', '', {'components': winged})


if __name__ == '__main__':
    main(Path(sys.argv[1]))
