"""Street furniture that vehicles knock down, and its effects."""
import json
from pathlib import Path

import fx

OUTPUT = 'vehicles/street'

PROPS = json.loads((Path(__file__).parent / '../../../content/meshes/props.json').read_text())


def save(name, comment, root):
    return fx.save(f'{OUTPUT}/{name}', comment, root)


def standing(piece, mass, components, **more):
    """Fixed until it breaks. People walk round it wherever it lies."""
    shape = {'m_Center': PROPS[piece]['centre'], 'm_Size': PROPS[piece]['size']}
    body = {
        'Body': {'m_Mass': mass, 'm_IsKinematic': True, 'm_AngularDrag': 0.4},
        'NavObstacle': shape | {'m_Carves': True},
    }
    return {
        'base': f'Assets/meshes/props.glb#{piece}',
        'tag': 'Breakable',
        'layer': 'Impact',
        'components': body | components,
    } | more


def breakable(
    piece, mass, momentum, sound='metal_break', kind='BreakableItem', components=None, children=None, **fields
):
    audio = {'Clip': f'Assets/sounds/vehicles/{sound}.ogg', 'Distance': {'Min': 4, 'Max': 45}}
    fields |= {'breakMomentum': momentum, 'doNotUnparentOnInit': True, 'explosionVelocityBoost': 22, 'audio': audio}
    components = {kind: fields, 'BreakableItemHitZoneManager': {}, 'HitZone': {}} | (components or {})
    if kind == 'BreakableTree':
        components['GivesWay'] = {'m_Kind': 'Tree'}
    children = children or {}
    if fields.get('disableColAfterFall'):  # what is long serves as a club, and falls over once it is loose
        (width, _, depth), height = PROPS[piece]['size'], PROPS[piece]['centre'][1]
        lean = min(width, depth) / 2 + height / 25  # beyond its foot
        aside = [lean, height, 0] if width <= depth else [0, height, lean]
        children['weight'] = {'position': [round(at, 3) for at in aside]}
        fields['centerOfMassOverride'] = '#weight'
        components['Grip'] = {}
    return standing(piece, mass, components, **({'children': children} if children else {}))


def main():
    pole = {'disableColAfterFall': True}
    link = {'m_BreakableItem': '#/BreakableItem'}
    lamp = link | {'m_SparksLocalPosition': [0, 5.05, 1.2], 'm_ElectricityEffectLocalPosition': [0, 0.15, 0]}
    save(
        'lamp',
        'Falls with sparks, and its light goes out.',
        breakable('StreetLamp', 110, 4000, components={'StreetLamp': lamp}, **pole),
    )
    colors = 'green', 'amber', 'red'
    lamps = {color: {'base': f'Assets/meshes/props.glb#Signal{color.title()}', 'active': False} for color in colors}
    signal = link | {f'm_{color.title()}': f'#{color}' for color in colors}
    save(
        'traffic_light',
        'Falls like a lamp.',
        breakable('TrafficLight', 90, 4000, components={'TrafficLight': signal}, children=lamps, **pole),
    )
    save('road_sign', 'Falls at a touch.', breakable('RoadSign', 25, 1500, **pole))
    save('planter', 'Falls over with its flowers.', breakable('Planter', 160, 5000, 'wood_break'))
    save('pallet', 'Goods that nobody misses.', breakable('Pallet', 110, 4000, 'wood_break'))
    save('bale', 'It rolls away.', breakable('Bale', 160, 4000, 'wood_break'))
    save('bus_stop', 'A shelter that falls over as one piece.', breakable('BusStop', 350, 7000, 'glass_break'))
    save('phone_booth', 'Out of order.', breakable('PhoneBooth', 200, 5000, 'glass_break'))
    save(
        'table',
        'Goes to pieces with its chairs.',
        breakable(
            'CafeTable',
            60,
            2000,
            'wood_break',
            fragmentableBlueprint='Assets/templates/breakable/cafe_table_pieces.blueprint.json',
        ),
    )
    save(
        'sand_castle',
        'Crumbles.',
        breakable(
            'SandCastle',
            30,
            200,
            'wood_break',
            fragmentableBlueprint='Assets/templates/breakable/sand_castle_pieces.blueprint.json',
        ),
    )
    save('shrub', 'Torn out by its roots.', breakable('Bush', 40, 1500, 'wood_break'))
    save('hydrant', 'Leaves a jet of water.', breakable('Hydrant', 70, 4000, components={'Hydrant': link}))
    for name, piece, mass in (
        ('barrier', 'Fence', 20),
        ('hedge', 'Hedge', 60),
        ('crate', 'Crate', 25),
        ('barrel', 'Barrel', 30),
    ):
        pieces = f'Assets/templates/breakable/{piece.lower()}_pieces.blueprint.json'
        goods = breakable(piece, mass, 1500, 'wood_break', fragmentableBlueprint=pieces)
        save(name, 'Goes to pieces.', goods)

    leaves = save(
        'leaves',
        'Fall from a felled tree.',
        fx.effect(fx.debris(22, 3, 'leaf', 0.16, seconds=1.8), components=fx.pooled(2.5)),
    )
    levels = [{'height': 0.13, 'renderers': ['#/MeshRenderer']}, {'height': 0.001, 'renderers': ['#far/MeshRenderer']}]
    children = {
        'far': {'base': 'Assets/meshes/props_far.glb#TreeRound'},
        'crown': {'position': [0, 4.2, 0], 'layer': 'IgnoreRaycast', 'components': {'SphereCollider': {'m_Radius': 1}}},
    }
    tree = {'crownColliders': ['#crown/SphereCollider'], 'foliageEffect': leaves, 'effectsAmount': {'Min': 3, 'Max': 4}}
    save(
        'tree',
        'Young: a car fells it, unless it only creeps.',
        breakable(
            'TreeRound',
            320,
            6000,
            'wood_break',
            'BreakableTree',
            {'LodGroup': {'m_Size': 5, 'm_Levels': levels}},
            children,
            **tree,
            **pole,
        ),
    )

    crown = {'position': [-0.9, 4.9, 0.15], 'layer': 'IgnoreRaycast', 'components': {'SphereCollider': {'m_Radius': 1}}}
    save(
        'palm',
        'Falls like a tree.',
        breakable('TreePalm', 280, 6000, 'wood_break', 'BreakableTree', children={'crown': crown}, **tree, **pole),
    )

    top = {'position': [0, 3.2, 0], 'layer': 'IgnoreRaycast', 'components': {'SphereCollider': {'m_Radius': 0.8}}}
    save(
        'pine',
        'Falls like a tree.',
        breakable('TreePine', 300, 6000, 'wood_break', 'BreakableTree', children={'crown': top}, **tree, **pole),
    )

    loose = {
        'base': 'Assets/meshes/props.glb#Mailbox',
        'layer': 'Dynamic',
        'components': {'AudioSource': fx.source('vehicles/metal_break', 45)},
    }
    loose = save('mailbox_loose', 'Torn from its bolts.', loose)
    save('mailbox', 'Bolted down.', standing('Mailbox', 45, {'BreakableItemInstantiate': {'Blueprint': loose}}))

    crash = (
        fx.flash(1.6),
        fx.sparks(60, 13, size=0.12),
        fx.debris(16, 9, 'slate', 0.2, 'Shard'),
        fx.smoke(1.2, 'dust', 6, 0.8, 0.5),
    )
    save('crash', 'Metal meets something hard.', fx.effect(*crash, components=fx.gameplay_effect(2)))
    heard = fx.effect(*crash, fx.sound('crash_3'), components=fx.gameplay_effect(2))
    save('motorbike_crash', 'The same with its sound, which cars make themselves.', heard)
    save(
        'scrape',
        'Metal slides along something hard.',
        fx.effect(fx.sparks(14, 9, size=0.1), components=fx.gameplay_effect(1)),
    )

    # A lamp tells its two effects apart by their names.
    sparks = fx.effect(fx.flash(1.2), fx.sparks(40, 5), components=fx.gameplay_effect(2)) | {
        'name': 'StreetLampSparksEffect'
    }
    arcs = fx.effect(fx.sparks(speed=2.5, color='ice', rate=30, seconds=0.4), components=fx.gameplay_effect(4)) | {
        'name': 'StreetLampElectricityEffect'
    }
    effects = {
        'StreetLampSparksEffectAddress': save('lamp_sparks', 'The bulb of a lamp bursts.', sparks),
        'StreetLampElectricityEffectAddress': save('lamp_arcs', 'The torn cable of a lamp.', arcs),
    }
    fx.write(
        'Settings/GameSettings.asset.d/street_props.json', 'Effects of broken street furniture.', {'Effects': effects}
    )


if __name__ == '__main__':
    main()
