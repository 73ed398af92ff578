"""The screens of the hero on a bicycle, a skateboard and a gyroboard."""
import sys
from pathlib import Path

from hud import pause_button
from vehicle_screen import action, driving_noise
from widgets import *

OUTPUT = 'gui/hud'

JUMP, SPRINT, WHEELIE = 42025, 42014, 65025  # texts
JUMP_ICON, HOP_ICON = 'Assets/controls/Jump.asset', 'Assets/gui/icons/Hop.asset'


# These obey the stick, not the triggers.
STICK_HINTS = [named_hint('Joystick', DRIVE_TEXT), *hints('Vehicle', leave=GET_OFF)]


def pedal_hints(*own):
    return [*driving_hints(), *own, *hints('Vehicle', leave=GET_OFF)]


def ride_screen(kind, buttons, view, controller):
    children = buttons | {'pause': pause_button()}
    view = view | {field: {'m_element': f'#{field}/PlatformElement'} for field in buttons if field.endswith('Button')}
    view |= {'UseHintBar': True, 'HideHintsAfterDelay': True}
    components = {f'{kind}View': view, f'{kind}ViewController': controller}
    return screen(safe(children), **components)


def main(out):
    jump = {'vehicleJumpButton': touch_button('VehicleJump', 'controls/Jump', EQUIPMENT_PLACES[0], 88)}
    jump_view = {
        'jumpImage': '#vehicleJumpButton#picture/Image',
        'HintBarDefinitions': pedal_hints(named_hint('VehicleJump', JUMP)),
    }
    tricks = {
        **action('vehicleJumpButton', 'VehicleJump', JUMP, 'controls/Jump', 0),
        **action('wheelieButton', 'AltGUI_LB', WHEELIE, 'gui/icons/Wheelie', 1),
        **action('vehicleSprintButton', 'AltGUI_RB', SPRINT, 'controls/Sprint', 2),
    }
    icons = {'defaultJumpIcon': JUMP_ICON}
    screens = {
        'Bicycle': ride_screen(
            'Bicycle',
            tricks | driving_noise('rides/chain_loop', m_Fast=6),
            {
                'jumpImage': '#vehicleJumpButtonTouch#picture/Image',
                'mountainBikeHints': pedal_hints(),
                'cityBicycleHints': STICK_HINTS,
            },
            icons | {'bicycleJumpIcon': HOP_ICON},
        ),
        'Skate': ride_screen('Skate', jump, jump_view, icons),
        'Gyroboard': ride_screen(
            'Gyroboard', driving_noise('rides/gyro_loop', m_Fast=6), {'HintBarDefinitions': STICK_HINTS}, {}
        ),
    }
    for kind, root in screens.items():
        save(out / f'{kind}.blueprint.json', '', root)
    children = {kind.lower(): node(base=f'gui/hud/{kind}') for kind in screens}
    save(
        out.parent.parent / 'frame/GameGUI.blueprint.json.d/rides.json',
        '',
        {'changes': {'screens': {'children': children}}},
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
