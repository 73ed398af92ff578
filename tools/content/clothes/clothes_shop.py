"""The clothes shop: its screen, its stall in the town, and the dress stand of the main menu."""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).parent.parent / 'shop'))
import fx
import storefronts
from glb import Glb
from mirrors import mirror
from shapes import box, lathe
from shop_kit import *
from wardrobe import GARMENTS
from world import sites

OUTPUT = 'clothes'
WORN = 76047
# Text and picture of the kinds' buttons
KINDS = {
    'Skin': (107, 'SkinEmber'),
    'Shirt': (109, 'ShirtSailor'),
    'Pants': (103, 'PantsJeans'),
    'Hat': (108, 'HatCowboy'),
    'Glasses': (104, 'GlassesShades'),
    'Mask': (114, 'MaskGas'),
    'Backpack': (152, 'BackpackRucksack'),
    'Scarf': (160, 'ScarfRed'),
    'Armor': (164, 'ArmorOlive'),
    'Hair': (142, 'HairMohawk'),
    'Beard': (141, 'BeardFull'),
    'TattooFace': (146, 'TattooFaceStripes'),
    'Wrist': (139, 'WristSpikes'),
    'Elbow': (140, 'ElbowSkater'),
    'Bag': (150, 'BagBelt'),
    'Pocket': (161, 'PocketLeather'),
    'Holster': (151, 'HolsterThigh'),
    'Character': (3, 'SkinClassic'),
}
MENU_HERO = {'position': [284.8, 30.8, 251.4], 'rotation': [0, 205, 0]}


def kind_button(kind, text, picture):
    children = {
        f'mark{kind}': image(place(), 'gui/shop/TabSelected', keep_aspect=False),
        f'picture{kind}': image(place((46, 46), (30, 0), 'left'), f'clothes/icons/{picture}'),
        f'name{kind}': label(stretch(57, 6, 8, 6), text, 20, bold=True),
    }
    fields = {
        'm_ClothesKind': kind,
        'm_imageBG': f'#{kind}/Image',
        'm_ImagePicture': f'#picture{kind}/Image',
        'm_ImageSelected': f'#mark{kind}/Image',
    }
    return plate(place((254, 76)), 'Tab', children, SelectableClothesKindButton=fields)


def entry():
    children = {
        'mark': image(place(), 'gui/shop/PlateSelected', keep_aspect=False),
        'picture': image(place((96, 96))),
        'stage': model_stage(place((110, 90)), (0, 200, 0)),
        'loading': label(place((140, 30)), '', 18, 'MiddleCenter', QUIET),
    }
    fields = {
        'm_SpawnPosition': '#anchor',
        'm_TextLoading': '#loading/Text',
        'm_Image': '#picture/Image',
        'm_ImageSelected': '#mark/Image',
    }
    return plate(place((160, 112)), 'Plate', children, ClothingBatchableItemControl=fields)


def shop_screen(entry_template):
    checker = {
        'm_ScrollRect': '#pieces/ScrollView',
        'm_AutoScroll': '#pieces/AutoScrollToSelectedButton',
        'm_VisibleCount': 5,
    }
    kinds = scroller('kinds', stretch(24, 20, -278, 140, high=(0, 1)), False, -300, 6)
    kinds['kinds']['children']['kindsList']['children'] = {
        kind: kind_button(kind, *look) for kind, look in KINDS.items()
    }
    children = {
        'back': back_button(ShowMainViewButton={}),
        'backKey': key_cap('No', (-100, -48), 'top-right'),
        'title': label(
            place((300, 50), (-154, -48), 'top-right', 'right'), '', 34, 'MiddleRight', bold=True, shadow=0.7
        ),
        **kinds,
        **list_keys(278, 184),
        **scroller(
            'pieces',
            stretch(-184, 20, 24, 96, low=(1, 0)),
            False,
            -250,
            8,
            BatchableSettingsItemScrollViewChecker=checker,
        ),
        'buy': button(
            place((260, 76), (-340, 64), 'bottom-right'),
            '',
            True,
            children={'key': key_cap('Yes', (-8, 0), 'left')},
            Button=NO_NAVIGATION,
            BuyShopItemButton={},
        ),
        'worn': card(
            place((260, 76), (-340, 64), 'bottom-right'),
            {'wornText': label(place(), WORN, 28, 'MiddleCenter', AMBER, bold=True)},
            HINT_BACKING,
        ),
    }
    view = {
        'BuyButton': '#buy/BuyShopItemButton',
        'CloseButton': '#back/ShowMainViewButton',
        'equipedLabel': '#worn',
        'buyButton': '#buy/Button',
        'buyButtonLabel': '#buy#label/Text',
        'clothesKindLabel': '#title/Text',
        'clothingBatchableItemControlBlueprint': entry_template,
        'batchableSettingsItemScrollViewChecker': '#piecesList/BatchableSettingsItemScrollViewChecker',
        'categoryAutoScroll': '#kinds/AutoScrollToSelectedButton',
    }
    return screen(children, ClothesShopView=view, ClothesShopViewController={})


def dress_stand():
    cameras = {
        'body': {'position': [0, 1.25, 2.3], 'rotation': [7, 180, 0]},
        'face': {'position': [0.3, 1.75, 0.95], 'rotation': [3, 197, 0]},
    }
    lamp = {'m_Kind': 'Point', 'm_Intensity': 0.7, 'm_Range': 6}
    fitting_light = {'position': [0.6, 2.1, 1.8], 'active': False, 'components': {'Light': lamp}}
    return {
        'components': {
            'DressStand': {'wholeBodyCameraPosition': '#body', 'headCameraPosition': '#face'},
            'ActiveOnlyWithSpecificView': {'Target': '#fittingLight', 'View': 'ClothesShop'},
        },
        'children': {**cameras, 'fittingLight': fitting_light},
    }


def display():
    """Goods on the stall's wall, to either side of a mirror, and a mat to stand on."""
    wall = storefronts.WALL + 0.04
    made = box((1.5, 2.2, 0.06), (0, 0.3, wall), 'wood').add(
        mirror((1.34, 2.04), (0, 0.38, wall + 0.035), 'Street', 'sand')
    )
    made.add(lathe([(0.75, 0), (0.75, 0.02)], 24, 'plum', (0, 0, 1.5)))
    for kind, height, depth in (('Pants', 0.55, 0.12), ('Shirt', 0.85, 0.12), ('Hat', 0.98, 0.2)):
        for x, (_, shape) in zip((-1.5, 1.5, -2.6, 2.6, -3.7, 3.7), GARMENTS[kind].values()):
            made.add(shape, (x, height, wall + depth))
    for side in (-1, 1):
        made.add(box((3.2, 0.04, 0.36), (side * 2.6, 2.66, wall + 0.18), 'wood'))
    made.weights = []
    return made


def stall(stand):
    trigger = {'m_Center': [0, 1, 0], 'm_Size': [storefronts.WIDTH, 2, 2.6], 'm_IsTrigger': True}
    zone = {'dressStand': '#stand/DressStand', 'm_PlayerActionZone': '#peace/PlayerActionZone'}
    children = {
        'goods': {'base': 'Assets/clothes/display.glb#Display'},
        'stand': {'base': stand, 'position': [0, 0.02, 1.5]},
        'zone': {
            'layer': 'IgnoreRaycast',
            'position': [0, 0, 1.6],
            'components': {'BoxCollider': trigger, 'ClothesShoppingZone': zone},
        },
        'keeper': storefronts.keeper('citizen_f', 70830, more=[71690]),
        'peace': storefronts.peace(),
    }
    return storefronts.stall('Clothes', 'ClothesShop', 'ClothesShop', children)


def main(out):
    shown = fx.save('gui/shop/ClothesShop', '', shop_screen(fx.save('gui/shop/ClothesEntry', '', entry())))
    for gui in ('GameGUI', 'MenuGUI'):
        fx.write(
            f'frame/{gui}.blueprint.json.d/clothes.json',
            '',
            {'changes': {'screens': {'children': {'clothesShop': {'base': shown}}}}},
        )

    glb = Glb()
    glb.node('Display', shape=display())
    glb.save(out / 'display.glb')
    stand = fx.save('clothes/DressStand', 'Where the hero stands in a clothes shop; he faces +z.', dress_stand())
    fx.save('shops/ClothesShop', '', stall(stand))
    in_town = storefronts.in_director(
        {'clothesShop': storefronts.at_facade('ClothesShop', sites.SITES['clothes_shop'])}
    )
    fx.write('scenes/SmallCity (Simple).scene.json.d/clothes.json', '', in_town)
    in_menu = {'dressStand': {'base': stand, **MENU_HERO, 'components': {'ControlZoneProvider': {'isMenuScene': True}}}}
    fx.write('scenes/Menu_Universal.scene.json.d/clothes.json', '', {'objects': in_menu})


if __name__ == '__main__':
    main(Path(sys.argv[1]))
