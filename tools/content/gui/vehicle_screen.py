"""The screen of the hero in a car, and the steering buttons that all vehicle screens share."""
import sys
from pathlib import Path

from hud import pause_button
from widgets import *

OUTPUT = 'gui/hud'


def noise(clip):
    return {
        'm_Clip': f'Assets/sounds/{clip}.ogg',
        'm_Loops': True,
        'm_SpatialBlend': 0,
        'm_Volume': 0,
        'm_PlaysByItself': True,
    }


def driving_noise(rolling, **more):
    """What the hero hears of his speed; the wheels have a clip of their own."""
    heard = {'m_Wind': '#wind/AudioSource', 'm_Tyres': '#tyres/AudioSource'}
    return {
        'wind': node(place(), AudioSource=noise('flight_loop')),
        'tyres': node(place(), AudioSource=noise(rolling), DrivingNoise=heard | more),
    }


# The view's field: input action, text, picture and place. Actions that exclude each other share a place.
EQUIPMENT = {
    'liftButton': ('LiftContainer', 65019, 'gui/icons/Lift', 0),
    'pitchforkUpButton': ('PitchforkUp', 65020, 'gui/icons/ForkUp', 0),
    'pitchforkDownButton': ('PitchforkDown', 65021, 'gui/icons/ForkDown', 1),
    'dumpStartButton': ('DumpStart', 65022, 'gui/icons/Dump', 2),
    'dumpEndButton': ('DumpEnd', 65023, 'gui/icons/DumpEnd', 2),
    'trailerAddButton': ('TrailerConnect', 65016, 'gui/icons/Hitch', 0),
    'trailerRemoveButton': ('TrailerDisconnect', 65017, 'gui/icons/Unhitch', 0),
    'fastFoodDeliveryButtons': ('FastFoodUpgrades', 65024, 'ui/Plus', 0),
}


def action(key, name, text, icon, index, active=True, **more):
    """A round button on a touch screen; elsewhere a card that names the action and shows its key."""
    words = {
        f'{key}Text': label(place(inset=(10, 4)), text, 22, 'MiddleCenter', bold=True),
        f'{key}Key': key_cap(name, (-8, 0), 'left'),
    }
    children = {
        f'{key}Touch': touch_button(name, icon, (0, 0), 88, 'center', **more),
        f'{key}Card': card(place((160, 56)), words, PlatformElement=DESKTOP),
    }
    there, moves = on_touch(key, place((60, 60), EQUIPMENT_PLACES[index], 'bottom-right'))
    on_desktop = place((60, 60), (-104, 200 - 62 * index), 'bottom-right')  # below the key that leaves the vehicle
    return {**there, key: node(on_desktop, children, active=active, PlatformElement={}, **moves)}


def forms():
    """The other forms of a transformable vehicle."""
    buttons = {
        f'form{i}': image(
            place((80, 80)),
            'controls/Face',
            hit=True,
            children={f'form{i}Picture': image(place((58, 58)))},
            Button=THUMB,
        )
        for i in range(4)
    }
    there, moves = on_touch('forms', place((280, 80), (16, 302), 'bottom-left', 'left'))
    row = {'m_ControlsWidth': False, 'm_ControlsHeight': False, 'm_Spacing': 20, 'm_Alignment': 'MiddleLeft'}
    switch = {'m_AvaiableButtons': [f'#{key}/Button' for key in buttons]}
    rect = place((280, 80), (16, -190), 'top-left', 'left')
    return {
        **there,
        'forms': node(rect, buttons, HorizontalLayoutGroup=row, SwitchTransformableObjectsControl=switch, **moves),
    }


def gun():
    """Fires what an armed car has chosen."""
    barrels = 'weapons/icons/TurretBarrels'
    return {'gun': node(place(), fire_button('gunTouch', 'TankMinigun', barrels, LEFT_FIRE, 104, 'bottom-left'))}


def guns():
    """Of a tank: one for each thumb, so that it can drive and fire."""
    pod = 'weapons/icons/TurretPod'
    return gun() | {'rockets': node(place(), fire_button('rocketsTouch', 'TankRockets', pod, EQUIPMENT_PLACES[0], 104))}


def water_cannon():
    words = {
        'waterText': label(place(inset=(10, 4)), 65018, 22, 'MiddleCenter', bold=True),
        'waterKey': key_cap('WaterShoot', (-8, 0), 'left'),
    }
    named = card(place((160, 56), (-104, 200), 'bottom-right'), words, PlatformElement=DESKTOP)
    return {'waterCard': named, **fire_button('water', 'WaterShoot', 'gui/icons/Water', LEFT_FIRE, 104, 'bottom-left')}


def capacity_bar(key, rect, **more):
    """How full the garbage truck is."""
    return node(
        rect,
        {f'{key}Share': label(place(), size=18, align='MiddleCenter', bold=True, shadow=0.9)},
        base='ui/Progress',
        changes={'fill': {'components': {'Image': {'m_Color': [0.45, 0.75, 0.35, 1]}}}},
        active=False,
        ProgressBarWithPercentages={
            'useFillAmount': True,
            'innerBar': f'#{key}#fill/RectTransform',
            'percentageText': f'#{key}Share/Text',
        },
        **more,
    )


def vehicle_screen():
    children = {'waterShootButton': node(place(), water_cannon(), PlatformElement={})}
    for field, entry in EQUIPMENT.items():
        children |= action(field, *entry)
    view = {field: {'m_element': f'#{field}/PlatformElement'} for field in ['waterShootButton', *EQUIPMENT]}
    there, moves = on_touch('radio', place((280, 124), (-16, -96), 'top-right', 'top-right'))
    children |= {
        **action('wheelie', 'AltGUI_LB', 65025, 'gui/icons/Wheelie', 0),
        **forms(),
        'guns': node(
            place(),
            gun() | {'nextWeapon': touch_button('TankRockets', 'gui/icons/NextWeapon', EQUIPMENT_PLACES[2], 88)},
            active=False,
            HintBarItem={'hintDefinition': {**hints('TankMinigun')[0], 'AutoDissapearIn': 40}},  # like the others
        ),
        'radio': node(base='gui/hud/Radio', **moves),
        **there,
        'job': node(base='gui/JobButton'),
        **driving_noise('vehicles/tyres_loop'),
        'pause': pause_button(),
    }
    phone, desktop = place((300, 26), anchor='top'), place((300, 26), (0, 34), 'bottom')
    for field, rect, more in (('capacityBar', phone, {'TopCentreItem': {}}), ('capacityBar_PC', desktop, {})):
        children[field] = capacity_bar(field, rect, **more)
        view[field] = f'#{field}/ProgressBarWithPercentages'
    view |= {
        'm_SwitchTransformerControl': '#forms/SwitchTransformableObjectsControl',
        'm_JobActivatorControlManager': '#job/JobActivatorControlManager',
        'bikeWheelieButton': '#wheelie',
        'gunButtons': '#guns',
        'radioControl': '#radio/RadioPlayerControl',
        'UseHintBar': True,
        'HideHintsAfterDelay': True,
        'driversHints': driving_hints()[:1] + hints('Vehicle'),  # the driver adds those of a gamepad
        'ridersHints': driving_hints()[:1] + hints('Vehicle', leave=GET_OFF),
    }
    return screen(safe(children, 'job'), VehicleView=view, VehicleViewController={})


def steering_pad():
    """A thumb on an arrow steers by half, at its outer edge by full lock, and between the arrows gently."""
    arrows = {
        f'steer{side}': image(
            place((136, 136), (x, 0)), 'controls/Face', children={f'steer{side}Arrow': image(place((61, 61)), name)}
        )
        for side, name, x in (('Left', 'ui/Back', -80), ('Right', 'ui/Next', 80))
    }
    stick = node(
        place((0, 0)),
        {'steerThumb': image(place((56, 56)), 'controls/StickThumb', [1, 1, 1, 0.6])},
        JoystickScript={'padRectFrame': '#steerThumb/RectTransform', 'maxPadDistance': 2.6, 'hidePad': True},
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
    return node(place(), within_reach('pedals', buttons), PlatformElement=MOBILE)


def main(out):
    save(out / 'Vehicle.blueprint.json', 'The screen of the hero in a car.', vehicle_screen())
    fragment = {
        'components': {
            'SharedGui': {'vehicleControlButtons': {'m_platformElement': '#vehicleControlButtons/PlatformElement'}}
        },
        'changes': {
            'shared': {'children': {'vehicleControlButtons': steering()}},
            'screens': {'children': {'vehicle': node(base='gui/hud/Vehicle', changes=looking('water', 'gunTouch'))}},
        },
    }
    save(out.parent.parent / 'frame/GameGUI.blueprint.json.d/vehicle.json', 'Driving.', fragment)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
