"""The minimap, the map screen and the markers that float over the world."""
import sys
from pathlib import Path

from widgets import *

OUTPUT = 'gui/map'
MINIMAP_ID = 2  # `globalId` of content/map/Minimap.asset
MINIMAP_SIZE = 184
# What a button of the ribbon calls the place that it has found; the others keep its caption.
NAMES = {
    'Hero': 70000,
    'WeaponShop': 70006,
    'SkateShop': 70007,
    'VehicleShop': 70008,
    'AircraftShop': 70009,
    'ShipShop': 70010,
    'Hospital': 70011,
    'House': 70012,
    'Prison': 70013,
    'Train': 70014,
    'Drone': 70015,
    'Target': 70016,
    'Boss': 70017,
    'Lunch': 70017,
    'QuestGiver': 70018,
    'Shop': 42024,
    'TrailerShop': 42041,
    'LootShop': 42052,
    'Teleport': 63026,
    'Police': 50064,
    'Truck': 65008,
    'Helicopter': 69000,
    'Glider': 69003,
    'Tank': 71000,
    'Mount': 71010,
    'Bike': 72003,
    'DogShop': 73030,
    'Farm': 76026,
    'ClothesShop': 76048,
    'Gift': 77002,
    'CashMachine': 78002,
    'StockExchange': 78009,
    'Business': 78010,
    'Garage': 78022,
    'Mine': 79011,
    'Animal': 80002,
    'Casino': 81000,
    'Salon': 85000,
    'Wingsuit': 1068,
    'Dance': 1070,
    'Car': 12804,
    'Mech': 12814,
    **{f'Job{kind}': 42054 for kind in 'Fire Police Bus Ambulance Taxi Food Landfill Container'.split()},
}
# The buttons of the ribbon: caption, and the kinds of icon that it finds; the first is its picture.
CATEGORIES = {
    70000: 'Hero',
    70001: 'QuestGiver Lunch Target Enemy Boss JobFire JobPolice JobBus JobAmbulance JobTaxi JobFood JobLandfill JobContainer',
    70002: 'Shop WeaponShop ClothesShop VehicleShop SkateShop LootShop DogShop FurnitureShop ShipShop AircraftShop TrailerShop',
    70003: 'Car Truck Bike Airplane Helicopter Glider Drone Ship Train Tank Mech Mount',
    70004: 'Casino Mine Farm Animal Prison Salon Dance Wingsuit Race Dumpster Gift',
    70005: 'House Garage Hospital Police Rest Teleport Bank CashMachine StockExchange Business FastFood',
}


def minimap():
    """At the left, above the hint bars; on a touch screen, where the stick is there, below the level. A tap opens the map."""
    picture = node(
        place(inset=(4, 4)),
        RawImage={'m_IsHitTarget': False},
        MapUI={'globalId': MINIMAP_ID, 'image': '#picture/RawImage'},
        MiniMap={},
    )
    there, moves = on_touch('frame', place((150, 150), (91, -185), 'top-left'))
    frame = card(
        place((MINIMAP_SIZE, MINIMAP_SIZE), (16 + MINIMAP_SIZE / 2, 108 + MINIMAP_SIZE / 2), 'bottom-left'),
        {'picture': picture, 'key': key_cap('Map', (38, 20), 'bottom-right')},
        hit=True,
        EasyButton={'axisName': 'Map'},
        UIScaleEffect={'speed': 0.5, 'toValue': [1.08, 1.08, 1.08]},  # tutorials switch it on
        **moves,
    )
    return node(place(), {'frame': frame, **there})


def category(text, kinds):
    key = f'category{kinds[0]}'
    children = {
        f'{key}Chosen': image(place((156, 5), (0, -7), 'top'), color=AMBER, keep_aspect=False, active=False),
        f'{key}Icon': image(place((34, 34), (0, 12)), f'map/icons/sprites/{kinds[0]}'),
        f'{key}Name': label(place((164, 30), (0, -20)), text, 20, 'MiddleCenter', bold=True),
    }
    finder = {
        'm_Kinds': [
            {'icon': sprite(f'map/icons/{kind}'), 'nameID': NAMES.get(kind, text), 'isGoal': kind == 'Target'}
            for kind in kinds
        ],
        'm_NameID': text,
        'm_RingKind': sprite('map/icons/Chosen'),
        'm_Picture': f'#{key}Icon/Image',
        'm_Name': f'#{key}Name/LocalizedText',
        'm_ChosenMark': f'#{key}Chosen',
    }
    return key, button(
        place((172, 78)),
        children=children,
        Button={'m_Navigation': 'None', 'on': {'Clicked': f'#{key}/MapCategoryButton.Focus'}},
        MapCategoryButton=finder,
    )


def map_screen():
    def corner_button(key, picture, at, anchor, **more):
        more['Button'] = {'m_Navigation': 'None', **more.get('Button', {})}
        return icon_button(key, place((78, 78), at, anchor), picture, **more)

    def zoom_button(key, picture, y, operation):
        held = {'on': {'Event': f'#/MapViewController.{operation}'}}
        return corner_button(key, picture, (-52, y), 'right', EventEasyButton=held)

    ribbon = dict(category(text, kinds.split()) for text, kinds in CATEGORIES.items())
    controls = {
        'back': corner_button(
            'back', 'ui/Back', (52, -50), 'top-left', Button={'on': {'Clicked': '#/MapViewController.OnCloseMap'}}
        ),
        'settings': corner_button('settings', 'gui/icons/Pause', (-52, -50), 'top-right'),
        'zoomIn': zoom_button('zoomIn', 'ui/Plus', 50, 'ZoomIn'),
        'zoomOut': zoom_button('zoomOut', 'ui/Minus', -50, 'ZoomOut'),
        'backKey': key_cap('No', (142, -50), 'top-left'),
        'padKeys': node(  # a mouse presses the buttons themselves
            place(),
            {
                'settingsKey': key_cap('Pause', (-94, -50), 'top-right'),
                'zoomInKey': key_cap('Plus', (-98, 50), 'right'),
                'zoomOutKey': key_cap('Minus', (-98, -50), 'right'),
            },
            ControllerElement=GAMEPAD,
        ),
        'previousKey': key_cap('AltGUI_LB', (-502, 116), 'bottom'),
        'nextKey': key_cap('AltGUI_RB', (532, 116), 'bottom'),
        'ribbon': node(
            place((1072, 78), (0, 56), 'bottom'),
            ribbon,
            HorizontalLayoutGroup={'m_Spacing': 8, 'm_Alignment': 'MiddleCenter'},
        ),
    }
    children = {
        'map': node(place(), RawImage={}, ScreenPad={'axesName': 'ScreenPad'}),
        'safe': node(place(), controls, SafeArea={}),
    }
    view = {'m_Map': '#map/RawImage', 'm_HorizontalLayoutGroup': '#ribbon', 'm_SettingsButton': '#settings/Button'}
    return screen(children, MapView=view, MapViewController={}, MapPinchToZoomHandler={'sensitivity': 0.003})


def quest_marker():
    edge = [0.07, 0.08, 0.12, 0.9]  # it has to stand out from amber walls too
    pointer = image(place((36, 36), (0, 8)), 'ui/Down', edge, {'way': image(place((26, 26)), 'ui/Down', AMBER)})
    star = image(place((60, 60), (0, 46)), 'map/icons/sprites/Target')
    return node(place((0, 0)), {'pointer': pointer, 'star': star}, CanvasGroup={}, QuestMarkRadarItem={})


def main(out):
    save(out / 'Minimap.blueprint.json', 'The minimap of the HUD.', minimap())
    save(out / 'Map.blueprint.json', 'The full-screen map.', map_screen())
    save(out / 'QuestMarker.blueprint.json', "What the HUD shows over a quest's target.", quest_marker())
    shared = {
        'radar': node(place(), FloatingItem={'m_IsMarker': True}, HUDRadar={}),
        'miniMap': node(base='gui/map/Minimap'),
    }
    fragment = {
        'components': {'SharedGui': {'miniMap': {'uiTransform': '#miniMap'}}},
        'changes': {'shared': {'children': shared}, 'screens': {'children': {'map': node(base='gui/map/Map')}}},
    }
    save(out.parent.parent / 'frame/GameGUI.blueprint.json.d/map.json', 'The maps and the world markers.', fragment)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
