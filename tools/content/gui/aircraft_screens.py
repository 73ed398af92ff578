"""The screens of the hero in a helicopter, in an airplane and on a glider."""
import sys
from pathlib import Path

from hud import RIDER_ATTACK, attack_button, pause_button
from vehicle_screen import action, forms
from widgets import *

OUTPUT = 'gui/hud'

RESET_TEXT, BORDER_TEXT, THROTTLE_TEXT, PITCH_TEXT = 69004, 69005, 92003, 92004
CLIMB_TEXT = 92006
LAND_LOW = 92541  # higher up the pilot cannot leave


def aircraft_screen(kind, children, view, *actions, steering=(), leave=GET_OUT):
    children = children | {'pause': pause_button()}
    view = view | {
        'UseHintBar': True,
        'HideHintsAfterDelay': True,
        'HintBarDefinitions': [*steering, *hints(*actions, leave=leave)],
    }
    return screen(safe(children), **{f'{kind}View': view, f'{kind}ViewController': {}})


def by_looking(text):
    return (named_hint('Joystick', text),)


def helicopter():
    children = {
        **fire_button('gun', 'HeliMinigun', 'weapons/icons/TurretBarrels', FIRE, 136),
        **fire_button('rockets', 'HeliRockets', 'weapons/icons/TurretPod', SECOND_FIRE, 110),
        **forms(),
    }
    view = {'m_SwitchTransformerControl': '#forms/SwitchTransformableObjectsControl'}
    actions = 'HeliMinigun', 'HeliRockets', 'Vehicle'
    return aircraft_screen('Helicopter', children, view, *actions, steering=by_looking(CLIMB_TEXT), leave=LAND_LOW)


def airplane():
    gun = fire_button('gun', 'AirplanePrimaryAttack', 'weapons/icons/TurretBarrels', FIRE, 136)
    children = {
        'attack': node(place(), gun),
        **action('reset', 'AirplaneReset', RESET_TEXT, 'gui/icons/Reload', 0, active=False),
        'warning': label(
            place((600, 50), anchor='top'),
            BORDER_TEXT,
            34,
            'MiddleCenter',
            AMBER,
            True,
            2,
            active=False,
            TopCentreItem={'m_Order': 5},
        ),
        'countdown': label(
            place((200, 60), anchor='top'),
            '',
            50,
            'MiddleCenter',
            WHITE,
            True,
            2,
            active=False,
            TopCentreItem={'m_Order': 6},
        ),
    }
    view = {
        'buttonReset': '#reset',
        'buttonPrimaryAttack': '#attack',
        'attackHint': hints('AirplanePrimaryAttack')[0],
        'textWarning': '#warning/Text',
        'textCountdown': '#countdown/Text',
    }
    steering = named_hint('Joystick', THROTTLE_TEXT), named_hint('RightJoystick', PITCH_TEXT)
    return aircraft_screen('Airplane', children, view, 'Vehicle', steering=steering)


def glider():
    children, steering = attack_button(FIRE, 136), by_looking(CLIMB_TEXT)
    return aircraft_screen('Glider', children, RIDER_ATTACK, 'Vehicle', steering=steering, leave=GET_OFF)


def main(out):
    screens = {
        'Helicopter': helicopter(),
        'Airplane': airplane(),
        'Glider': glider(),
    }
    for kind, root in screens.items():
        save(out / f'{kind}.blueprint.json', '', root)
    children = {kind.lower(): node(base=f'gui/hud/{kind}') for kind in screens}
    for kind, keys in {'helicopter': ['gun', 'rockets'], 'airplane': ['gun'], 'glider': ['attack']}.items():
        children[kind]['changes'] = looking(*keys)
    save(
        out.parent.parent / 'frame/GameGUI.blueprint.json.d/aircraft.json',
        '',
        {'changes': {'screens': {'children': children}}},
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
