"""The screen of the hero in a car, and the steering buttons that all vehicle screens share."""
import sys
from pathlib import Path

from widgets import *

OUTPUT = 'gui/hud'

# The view's field: input action, text and row. Actions that exclude each other share a row.
EQUIPMENT = {
    'waterShootButton': ('WaterShoot', 65018, 0),
    'liftButton': ('LiftContainer', 65019, 0),
    'pitchforkUpButton': ('PitchforkUp', 65020, 0),
    'pitchforkDownButton': ('PitchforkDown', 65021, 1),
    'dumpStartButton': ('DumpStart', 65022, 2),
    'dumpEndButton': ('DumpEnd', 65023, 2),
    'trailerAddButton': ('TrailerConnect', 65016, 0),
    'trailerRemoveButton': ('TrailerDisconnect', 65017, 0),
}


def row(index):
    return place((160, 56), (-290, 260 + 64 * index), 'bottom-right', 'right')


def action(name, text, index, **more):
    """A button on a touch screen; elsewhere it shows its key."""
    children = {
        f'{name}Text': label(place(inset=(10, 4)), text, 22, 'MiddleCenter', bold=True),
        f'{name}Key': key_cap(name, (-8, 0), 'left'),
    }
    return card(row(index), children, hit=True, **({'EasyButton': {'axisName': name}, 'PlatformElement': {}} | more))


def capacity_bar(height):
    fill = {'fill': {'components': {'Image': {'m_Color': [0.45, 0.75, 0.35, 1]}}}}
    return node(place((300, 18), (0, height), 'bottom'), base='ui/Progress', changes=fill, active=False)


def vehicle_screen():
    children = {field: action(*entry) for field, entry in EQUIPMENT.items()}
    view = {field: {'m_element': f'#{field}/PlatformElement'} for field in [*EQUIPMENT, 'fastFoodDeliveryButtons']}
    upgrades = {
        'upgradesText': label(place(inset=(10, 4)), 65024, 22, 'MiddleCenter', bold=True),
        'upgradesKey': key_cap('FastFoodUpgrades', (-8, 0), 'left'),
    }
    forms = {
        f'form{i}': image(place((72, 72), (84 * i - 126, 0)), hit=True, Button={'m_Navigation': 'None'})
        for i in range(4)
    }
    children |= {
        'fastFoodDeliveryButtons': card(
            row(0), upgrades, hit=True, Button={'m_Navigation': 'None'}, PlatformElement={}
        ),
        'wheelie': action('AltGUI_LB', 65025, 0),
        'forms': node(
            place((340, 72), (0, 110), 'bottom'),
            forms,
            SwitchTransformableObjectsControl={'m_AvaiableButtons': [f'#{key}/Button' for key in forms]},
        ),
        'radio': node(base='gui/hud/Radio'),
        'job': node(base='gui/JobButton'),
        'pause': touch_button('Pause', 'gui/icons/Pause', (-52, -52), 72, 'top-right', 0.5),
    }
    for field, height in (('capacityBar', 40), ('capacityBar_PC', 70)):
        children[field] = capacity_bar(height)
        children[field]['components']['ProgressBar'] = {
            'useFillAmount': True,
            'innerBar': f'#{field}#fill/RectTransform',
        }
        view[field] = f'#{field}/ProgressBar'
    view |= {
        'm_SwitchTransformerControl': '#forms/SwitchTransformableObjectsControl',
        'm_JobActivatorControlManager': '#job/JobActivatorControlManager',
        'fastFoodDeliveryUpgradesButton': '#fastFoodDeliveryButtons/Button',
        'bikeWheelieButton': '#wheelie',
        'radioControl': '#radio/RadioPlayerControl',
        'UseHintBar': True,
        'HideHintsAfterDelay': True,
        'HintBarDefinitions': hints('VehicleVertical', 'VehicleHorizontal', 'Vehicle'),
    }
    return screen({'safe': node(place(), children, SafeArea={})}, VehicleView=view, VehicleViewController={})


def steering():
    buttons = {
        'steerLeft': touch_button('VehicleLeft', 'ui/Back', (110, 120), 136, 'bottom-left', 0.45),
        'steerRight': touch_button('VehicleRight', 'ui/Next', (270, 120), 136, 'bottom-left', 0.45),
        'brake': touch_button('VehicleBack', 'controls/FlyDown', (-270, 110), 120),
        'throttle': touch_button('VehicleForward', 'controls/FlyUp', (-110, 140), 148),
    }
    return node(place(), buttons, SafeArea={}, PlatformElement=MOBILE)


def main(out):
    save(out / 'Vehicle.blueprint.json', 'The screen of the hero in a car.', vehicle_screen())
    fragment = {
        'components': {
            'SharedGui': {'vehicleControlButtons': {'m_platformElement': '#vehicleControlButtons/PlatformElement'}}
        },
        'changes': {
            'shared': {'children': {'vehicleControlButtons': steering()}},
            'screens': {'children': {'vehicle': node(base='gui/hud/Vehicle')}},
        },
    }
    save(out.parent.parent / 'frame/GameGUI.blueprint.json.d/vehicle.json', 'Driving.', fragment)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
