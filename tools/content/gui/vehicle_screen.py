"""The screen of the hero in a car, and the steering buttons that all vehicle screens share."""
import sys
from pathlib import Path

from widgets import *

OUTPUT = 'gui/hud'
FORMS_PLACE = place((340, 72), (0, -110), 'top')  # the other forms of a transformable vehicle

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


def capacity_bar(key, height):
    """How full the garbage truck is."""
    return node(
        place((300, 26), (0, height), 'bottom'),
        {f'{key}Share': label(place(), size=18, align='MiddleCenter', bold=True, shadow=0.9)},
        base='ui/Progress',
        changes={'fill': {'components': {'Image': {'m_Color': [0.45, 0.75, 0.35, 1]}}}},
        active=False,
        ProgressBarWithPercentages={
            'useFillAmount': True,
            'innerBar': f'#{key}#fill/RectTransform',
            'percentageText': f'#{key}Share/Text',
        },
    )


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
            FORMS_PLACE,
            forms,
            SwitchTransformableObjectsControl={'m_AvaiableButtons': [f'#{key}/Button' for key in forms]},
        ),
        'radio': node(base='gui/hud/Radio'),
        'job': node(base='gui/JobButton'),
        'pause': touch_button('Pause', 'gui/icons/Pause', (-52, -52), 72, 'top-right', 0.5),
    }
    for field, height in (('capacityBar', 90), ('capacityBar_PC', 176)):
        children[field] = capacity_bar(field, height)
        view[field] = f'#{field}/ProgressBarWithPercentages'
    view |= {
        'm_SwitchTransformerControl': '#forms/SwitchTransformableObjectsControl',
        'm_JobActivatorControlManager': '#job/JobActivatorControlManager',
        'fastFoodDeliveryUpgradesButton': '#fastFoodDeliveryButtons/Button',
        'bikeWheelieButton': '#wheelie',
        'radioControl': '#radio/RadioPlayerControl',
        'UseHintBar': True,
        'HideHintsAfterDelay': True,
        'HintBarDefinitions': driving_hints()[:1] + hints('Vehicle'),  # the driver adds those of a gamepad
    }
    return screen({'safe': node(place(), children, SafeArea={})}, VehicleView=view, VehicleViewController={})


def steering_pad():
    """Two arrows for full lock; a thumb that slides between them steers gently."""
    arrows = {
        f'steer{side}': image(
            place((136, 136), (x, 0)), 'controls/Face', children={f'steer{side}Arrow': image(place((61, 61)), name)}
        )
        for side, name, x in (('Left', 'ui/Back', -80), ('Right', 'ui/Next', 80))
    }
    stick = node(
        place((0, 0)),
        {'steerThumb': image(place((56, 56)), 'controls/StickThumb', [1, 1, 1, 0.6])},
        JoystickScript={'padRectFrame': '#steerThumb/RectTransform', 'maxPadDistance': 1.2, 'hidePad': True},
        Axes2ToAxisTouchInput={'m_axisName': 'Steering'},
    )
    return image(
        place((340, 170), (190, 120), 'bottom-left'),
        color=[1, 1, 1, 0],
        children={**arrows, 'steerStick': stick},
        hit=True,
        TouchZoneScript={},
        JoystickActivityControlScript={'fixJoystickPosition': True},
    )


def pedal(control, name, at, size):
    """It feeds one direction of the axis, and is hidden while a tutorial locks the axis."""
    made = touch_button('VehicleVertical', name, at, size)
    made['components'] |= {
        'App::EasyButton': None,
        'EasyAxisButton': {'axisName': 'VehicleVertical', 'inputControlName': control},
    }
    return made


def steering():
    buttons = {
        'steering': steering_pad(),
        'brake': pedal('VehicleBack', 'controls/FlyDown', (-270, 110), 120),
        'throttle': pedal('VehicleForward', 'controls/FlyUp', (-110, 140), 148),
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
