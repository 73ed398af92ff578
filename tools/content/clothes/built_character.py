"""The items that the character builder assembles characters from, their skeleton, and the scene to try them in."""
import sys
from pathlib import Path

import numpy as np
from PIL import Image, ImageDraw

sys.path.append(str(Path(__file__).parent.parent / 'gui'))
import fx
import garments as kit
from figures import BOB, CURLS, QUIFF, THIN, body, hair, hand, head, rigid, shoe
from glb import FLOAT, Glb
from shapes import Shape
from skeleton import add_skin
from widgets import button, label, node, place

OUTPUT = 'clothes/built'
FOLDER = 'clothes/built'
BONES = {
    'Hips': 'C_Joints',
    'LeftUpperLeg': 'C_LeftUpLeg',
    'RightUpperLeg': 'C_RightUpLeg',
    'LeftUpperArm': 'C_LeftArm',
    'RightUpperArm': 'C_RightArm',
}
RACES = {'Afro': '#7b4c36', 'Caucasian': '#e9b48d', 'Asian': '#e2b887'}
BUILDS = {'Normal': {}, 'Slim': {'slim': 0.02, 'build': 0.3}, 'Fat': {'loose': 0.04, 'trousers': 0.016, 'build': 0.3}}
TOP, SIZE = 1.85, 256  # textures wrap once around the body, and reach a metre down from this height
# Type, and the ellipse in the texture: the front is at three quarters of its width, the back at one
TATTOOS = {
    'Sun': ('TatooTorsoFront', (172, 118, 212, 160), '#c63d3d'),
    'Ring': ('TatooTorsoFront', (180, 170, 204, 200), '#2b3a67'),
    'Moon': ('TattoTorsoBack', (42, 120, 86, 180), '#2f8c8c'),
    'Paint': ('TattoFace', (160, 40, 224, 62), '#3f74b5'),
    'Bands': ('TattoArm', (100, 130, 156, 160), '#232733'),
}


class WrappedGlb(Glb):
    """With texture coordinates, and with the bone names that the builder knows."""

    def __init__(self):
        super().__init__()
        self.skin, nodes = add_skin(self)
        for bone, name in BONES.items():
            self.json['nodes'][nodes[bone]]['name'] = name

    def mesh(self, name, shape):
        index = super().mesh(name, shape)
        for primitive, (_, part) in zip(self.json['meshes'][index]['primitives'], shape.primitives()):
            x, y, z = part['position'].T
            uv = np.column_stack([0.5 + np.arctan2(z, x) / (2 * np.pi), np.clip(TOP - y, 0, 1)])
            primitive['attributes']['TEXCOORD_0'] = self.accessor(uv, FLOAT, 34962)
        return index


def picture(out, name, colour, ellipse=None):
    image = Image.new('RGBA', (SIZE, SIZE), colour + ('00' if ellipse else 'ff'))
    if ellipse:
        ImageDraw.Draw(image).ellipse(ellipse, outline=colour, width=7)
    image.save(out / f'{name}.png')
    return f'Assets/{FOLDER}/{name}.png'


def mesh_file(out, name, parts):
    glb = WrappedGlb()
    for part, shape in parts.items():
        glb.node(part, shape=shape, skin=glb.skin)
    glb.save(out / f'{name}.glb')
    return f'Assets/{FOLDER}/{name}.glb'


def model(name, file, materials):
    changes = {part: {'components': {'SkinnedRenderer': {'m_Materials': listed}}} for part, listed in materials.items()}
    return fx.save(f'{FOLDER}/{name}', '', {'base': file, 'changes': changes})


def item(name, kind, type='CustomizationItem', **fields):
    fx.write(
        f'{FOLDER}/items/{name}.asset',
        '',
        {'type': type, 'Name': name, 'Id': name, 'CustomizationItemType': kind, **fields},
    )


def whitened(shape):
    shape.faces = [(face, 'white', *rest) for face, _, *rest in shape.faces]
    return shape


def body_parts(look):
    names = {
        'trunk': lambda r, c: 'ch_torso' if r >= 2 else 'ch_pelvis',
        'leg': lambda r, i: 'ch_pelvis' if r < 3 else 'ch_knee' if r < 7 else 'ch_shin',
        'arm': lambda r, i: 'ch_torso' if r < 4 else 'ch_elbow' if r < 8 else 'ch_arm',
    }
    whole = body({**look, **names})
    parts = {
        name: kit.keep_faces(Shape().add(whole), name.__eq__) for name in sorted({face[1] for face in whole.faces})
    }
    parts['ch_foot'] = Shape()
    for side in ('Left', 'Right'):
        parts['ch_arm'].add(hand(side, 'white'))
        parts['ch_foot'].add(shoe(side, 'white', 'white'))
    return {name: whitened(shape) for name, shape in parts.items()}


def write_people(out):
    flat = picture(out, 'flat', '#8080ff')
    bodies = {build: body_parts(look) for build, look in BUILDS.items()}
    files = {build: mesh_file(out, f'body_{build.lower()}', parts) for build, parts in bodies.items()}
    face = head({'skin': 'white', 'hair': 'hair_b', **THIN})
    head_file = mesh_file(out, 'head', {'ch_head': face})
    for race, colour in RACES.items():
        values = {'_MainTex': picture(out, f'skin_{race.lower()}', colour), '_BumpMap': flat}
        skin = fx.write(f'{FOLDER}/{race}.material', '', {'shader': 'World', 'values': values})
        item(f'Head{race}', 'Head', raceType=race, Widget3D=model(f'Head{race}', head_file, {'ch_head': [skin]}))
        for build, parts in bodies.items():
            template = model(f'Body{race}{build}', files[build], dict.fromkeys(parts, [skin]))
            item(f'Body{race}{build}', 'Body', raceType=race, bodyType=build, Widget3D=template)
    for order, (name, (kind, ellipse, colour)) in enumerate(TATTOOS.items()):
        item(
            f'Tattoo{name}',
            kind,
            'TextureItem',
            diftexture=picture(out, f'tattoo_{name.lower()}', colour, ellipse),
            zOrder=order,
        )


def write_garments(out):
    cloth = fx.write(
        f'{FOLDER}/Cloth.material',
        '',
        {'shader': 'Custom/BumpSpecRimMaskColor', 'values': {'_MaskTex': picture(out, 'mask', '#ffffff')}},
    )
    skin = fx.write(
        f'{FOLDER}/Zero_skin.material',
        'Stands for the skin of the body part that a garment hides.',
        {'shader': 'World'},
    )
    tinted = {'MaskTexture': f'Assets/{FOLDER}/mask.png'}
    nowhere = lambda r, c: None

    def sized(name, kind, trunk=nowhere, leg=nowhere, arm=nowhere, bare=None, **fields):
        """`bare` covers what the garment hides but leaves open."""
        paths = {}
        for build, look in BUILDS.items():
            parts = {'cloth': kit.worn(kit.over_body(0.008, trunk, leg, arm, look))}
            if bare:
                parts['skin'] = kit.worn(kit.over_body(0, look=look, **bare))
            materials = {part: [cloth if part == 'cloth' else skin] for part in parts}
            paths[build] = model(name + build, mesh_file(out, f'{name}_{build}'.lower(), parts), materials)
        item(
            name,
            kind,
            'CustomizationItemSize',
            Widget3D=paths['Normal'],
            Widget3dSlim=paths['Slim'],
            Widget3dFat=paths['Fat'],
            **tinted,
            **fields,
        )

    shoulders = dict(trunk=lambda r, c: 'white' if r >= 7 else None, arm=lambda r, i: 'white' if r < 4 else None)
    hips = lambda colour: lambda r, c: colour if r < 2 else None
    sized('Singlet', 'Torso', lambda r, c: 'chalk' if 2 <= r < 7 else None, bare=shoulders)
    sized('Tights', 'Trousers', hips('steel'), lambda r, i: 'steel', ItemSubType='PantsLong')
    sized('Trunks', 'Shorts', hips('coral'), lambda r, i: 'coral' if r < 3 else None, ItemSubType='PantsShort')
    sized('ElbowPads', 'Elbow', arm=lambda r, i: 'slate' if 5 <= r < 7 else None, noHideBody=True)
    sized('Wristbands', 'Arms', arm=lambda r, i: 'chalk' if 9 <= r < 11 else None, noHideBody=True)
    on_head = {
        'Curls': ('Haircut', kit.enlarged(hair({'hair': 'hair_d', **CURLS}))),
        'Bob': ('Haircut', kit.enlarged(hair({'hair': 'hair_c', **BOB}))),
        'Quiff': ('Haircut', kit.enlarged(hair({'hair': 'hair_a', **QUIFF, 'volume': 0.018}))),
        'Beard': ('Beard', kit.enlarged(kit.band(1.555, 1.597, 0.012, 'hair_a', 85))),
        'Shades': ('Glass', kit.glasses('ink', 'slate*0.4', 6)),
    }
    for name, (kind, shape) in on_head.items():
        file = mesh_file(out, name.lower(), {'cloth': rigid(shape, 'Head')})
        item(name, kind, Widget3D=model(name, file, {'cloth': [cloth]}), noHideBody=True, **tinted)


def panels():
    """The templates and the canvas of the screen with panels and sliders."""
    content = {'name': 'VertGroup', **node(place((120, 0)), VerticalLayoutGroup={})}
    scroll = node(place((120, 300)), {'scroll': {'name': 'ScrollRect', **node(place(), {'content': content})}})
    fields = {
        'scrollViewBlueprint': fx.save(f'{FOLDER}/ItemList', '', scroll),
        'gridBlueprint': fx.save(f'{FOLDER}/ItemGrid', '', node(place((120, 100)), GridLayoutGroup={'m_Columns': 3})),
    }
    lists = {
        f'{name}Panel': node(place((120, 300), (130 * i - 260, 0)))
        for i, name in enumerate(('body', 'clothes', 'head', 'arm', 'leg'))
    }
    children = {'panels': node(place(), lists, active=False)}
    for i, name in enumerate(('Mass', 'Height')):
        slider = {
            'm_Max': 2,
            'm_Value': 1,
            'm_IsWhole': True,
            'on': {'Changed': f'#panelScreen/CustomComplexUICntrl.OnSlider{name}ValueChanged'},
        }
        children[f'slider{name}'] = node(
            place((240, 50), (-140, 120 - 70 * i), 'bottom-right'), base='ui/Slider', Slider=slider
        )
        children[f'text{name}'] = label(place((120, 50), (-330, 120 - 70 * i), 'bottom-right'), name)
        fields[f'text{name}Value'] = f'#text{name}/Text'
    for i, choice in enumerate(('HeadCaucasian', 'HeadAsian', 'Singlet', 'Quiff', 'Shades')):
        click = {'on': {'Clicked': [{'call': '#panelScreen/CustomComplexUICntrl.OnButton', 'argument': choice}]}}
        children[f'choose{choice}'] = button(
            place((200, 44), (-120, -40 - 50 * i), 'top-right'), choice, size=18, Button=click
        )
    return fields | {key: f'#{key}' for key in lists}, node(place(), children, Canvas={}, CanvasScaler={})


def scene(skeleton):
    def figure(key, x):
        drag = {
            'CapsuleCollider': {'m_Center': [0, 0.9, 0], 'm_Radius': 0.4, 'm_Height': 1.8},
            'UICustomizationRotateCharacter': {'RotateTarget': f'#{key}', 'RotateSpeed': 0.5},
        }
        return {'base': skeleton, 'position': [x, 0, 0], 'components': drag}

    def plane(y):
        return {'position': [-1.9, y, 0], 'scale': [0.7] * 3, 'base': f'Assets/{FOLDER}/plane.glb#Plane'}

    items = f'Assets/{FOLDER}/items'
    small_button = fx.save(f'{FOLDER}/SmallButton', '', button(place((120, 25)), size=13))
    simple = {
        'Skeleton': '#left',
        'AssetsPath': items,
        'TexPlaneTorso': '#torso/MeshRenderer',
        'TexPlaneHead': '#face/MeshRenderer',
        'buttonBlueprint': small_button,
    }
    fields, canvas = panels()
    sky = {'m_Background': 'Color', 'm_BackgroundColor': [0.15, 0.17, 0.22, 1]}
    return {
        'camera': {
            'tag': 'MainCamera',
            'position': [0, 1.1, 2.8],
            'rotation': [0, 180, 0],
            'components': {'Camera': sky},
        },
        'sun': {'rotation': [40, 200, 0], 'components': {'Light': {'m_Kind': 'Sun', 'm_Intensity': 1.8}}},
        'left': figure('left', 0.9),
        'right': figure('right', -0.7),
        'torso': plane(1.1),
        'face': plane(1.9),
        'buttonScreen': {'components': {'CustomSimpleUICntrl': simple}},
        'panelScreen': {
            'components': {'CustomComplexUICntrl': {'Skeleton': '#right', 'AssetsPath': items, **fields}},
            'children': {'canvas': canvas},
        },
    }


def write_plane(out):
    square, glb = Shape('white'), Glb()
    square.points = [np.array((x, y, 0.0)) for x, y in ((-0.5, -0.5), (0.5, -0.5), (0.5, 0.5), (-0.5, 0.5))]
    square.face(range(4))
    glb.node('Plane', shape=square)
    glb.json['meshes'][0]['primitives'][0]['attributes']['TEXCOORD_0'] = glb.accessor(
        np.array([[0, 1], [1, 1], [1, 0], [0, 0]]), FLOAT, 34962
    )
    glb.save(out / 'plane.glb')


def main(out):
    write_people(out)
    write_garments(out)
    write_plane(out)
    skeleton = mesh_file(out, 'skeleton', {})
    wardrobe = {
        'WrestlerCustomizationController': {'skeleton': '#', 'assetsPath': f'Assets/{FOLDER}/items'},
        'BakeClothesManager': {
            'customizationController': '#/WrestlerCustomizationController',
            'defaultClothesItems': [f'Assets/{FOLDER}/items/{name}.asset' for name in ('HeadCaucasian', 'Tights')],
        },
    }
    fx.save(
        f'{FOLDER}/Character',
        'A built character with a wardrobe, to put below an agent.',
        {'base': skeleton, 'components': wardrobe},
    )
    fx.write(
        'scenes/characters.scene.json',
        'For authors: try out the items of built characters.',
        {'objects': scene(skeleton)},
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
