"""The screens of the hero in a tank, a mech or a robot, on an animal or a horse, and at the controls of a drone."""
import sys
from pathlib import Path

from hud import RIDER_ATTACK, aim_button, attack_button, pause_button
from vehicle_screen import forms, guns
from vehicles.heavy_kit import TEXTS
from widgets import *

OUTPUT = 'gui/hud'

GUN, ROCKETS = 'weapons/icons/TurretBarrels', 'weapons/icons/TurretPod'
FORMS = {'m_SwitchTransformerControl': '#forms/SwitchTransformableObjectsControl'}
FLY_TEXT, TURN_TEXT = 42028, 92007
PLAIN = {'m_Navigation': 'None'}
FIRE_BUTTONS = {
    'tank': ['gunTouch', 'rocketsTouch'],
    'mech': ['primary', 'secondary'],
    'transformer': ['primary', 'secondary'],
    'mount': ['attack'],
}


def play_screen(kind, children, view, *actions, has_pause=True, first_hints=(), leave=GET_OUT):
    if has_pause:
        children = children | {'pause': pause_button()}
    view = view | {
        'UseHintBar': True,
        'HideHintsAfterDelay': True,
        'HintBarDefinitions': [*first_hints, *hints(*actions, leave=leave)],
    }
    return screen(safe(children), **{f'{kind}View': view, f'{kind}ViewController': {}})


def optional(**buttons):
    """Each touch button below an object that the view switches, so that it still shows on touch screens only."""
    return {key: node(place(), {f'{key}Touch': made}) for key, made in buttons.items()}


def fire_buttons():
    return fire_button('primary', 'MechPrimaryAttack', GUN, FIRE, 136) | fire_button(
        'secondary', 'MechSecondaryAttack', ROCKETS, SECOND_FIRE, 110
    )


def flight_buttons(up, down):
    return optional(
        technology=touch_button('MechTechnology', 'controls/Fly', (-250, 230), 96),
        up=touch_button(up, 'controls/FlyUp', (-370, 200), 88),
        down=touch_button(down, 'controls/FlyDown', (-390, 90), 88),
    )


def weapon_switches():
    """Each half of a plate is a button."""

    def half(key, icon, side):
        arrow = {f'{key}Arrow': image(place((30, 30), (22 if side == 'left' else -22, 0), side), icon)}
        return image(place((125, 72), (0, 0), side, side), color=[1, 1, 1, 0], children=arrow, hit=True, Button=PLAIN)

    made = {}
    for key, action, y in (('first', 'MechPrimaryWeaponSwitch', -52), ('second', 'MechSecondaryWeaponSwitch', -144)):
        parts = {
            f'{key}Name': label(place(inset=(42, 4)), '', 24, 'MiddleCenter', bold=True),
            f'{key}Prev': half(f'{key}Prev', 'ui/Back', 'left'),
            f'{key}Next': half(f'{key}Next', 'ui/Next', 'right'),
            f'{key}Key': key_cap(action, (-8, 0), 'left'),
        }
        fields = {
            'textWeapon': f'#{key}Name/Text',
            'buttonNext': f'#{key}Next/Button',
            'buttonPrev': f'#{key}Prev/Button',
        }
        control = fields | {'isPrimaryWeapon': key == 'first'}
        there, moves = on_touch(key, place((250, 72), (-160, 545 + y), 'bottom-right', 'right'))
        rect = place((250, 72), (-16, y), 'top-right', 'right')
        made |= {**there, key: card(rect, parts, WeaponSwitchControl=control, **moves)}
    return made


def tank():
    view = FORMS | {'minigunButton': '#gun', 'rocketsButton': '#rockets'}
    view |= dict(zip(('minigunAttackHint', 'secondaryAttackHint'), hints('TankMinigun', 'TankRockets')))
    return play_screen('Tank', guns() | forms(), view, 'Vehicle', first_hints=driving_hints())


def mech():
    view = {'buttonFlyUp': '#up', 'buttonFlyDown': '#down', 'technologyImage': '#technologyTouch#picture/Image'}
    view |= {'imageFly': sprite('controls/Fly'), 'imageTransform': sprite('goods/Car')}
    view['flyHintDefinition'] = named_hint('MechTechnology', FLY_TEXT)
    children = fire_buttons() | flight_buttons('FlyUp', 'FlyDown') | weapon_switches()
    return play_screen('Mech', children, view, 'Joystick', 'MechPrimaryAttack', 'MechSecondaryAttack', 'Vehicle')


def transformer():
    buttons = fire_buttons()
    for key in ('primary', 'secondary'):
        del buttons[f'{key}Room']['children'][key]['components']['PlatformElement']  # the view switches these itself
    children = {'attacks': node(place(), buttons, PlatformElement=MOBILE)} | weapon_switches() | forms()
    view = FORMS | {'attackButtons': '#attacks'}
    view |= {
        'm_primaryWeaponSwitch': '#first/WeaponSwitchControl',
        'm_secondaryWeaponSwitch': '#second/WeaponSwitchControl',
    }
    return play_screen('Transformer', children, view, 'Joystick', 'MechPrimaryAttack', 'MechSecondaryAttack', 'Vehicle')


def animal():
    paw = {'paw': image(place((84, 84)), 'gui/icons/Paw')}
    attack = image(
        place((136, 136), FIRE, 'bottom-right'),
        'controls/Face',
        children=paw,
        hit=True,
        Button=THUMB,
        PlatformElement=MOBILE,
    )
    view = FORMS | {
        'm_PrimaryAttackButton': '#attack/Button',
        'm_ButtonFly': '#technology',
        'm_ButtonFlyUp': '#up',
        'm_ButtonFlyDown': '#down',
    }
    children = {'attack': attack} | flight_buttons('MechFlyUp', 'MechFlyDown') | forms()
    return play_screen('Animal', children, view, 'Joystick', 'Attack', 'Vehicle', leave=GET_OFF)


def mount():
    children = {
        **attack_button(FIRE, 136),
        'aim': aim_button(SECOND_FIRE, 104),
    }
    return play_screen('Mount', children, RIDER_ATTACK, 'Joystick', 'Vehicle', leave=GET_OFF)


def keyed_button(key, text, action, at=(-160, 366)):
    cap = split_key_cap(key, action, 'LeftStickButton' if action == 'AltGUI2' else action, (-8, 0), 'left')
    return {key: button(place((230, 76), at, 'bottom-right', 'right'), text, size=24, children=cap, Button=PLAIN)}


def drone():
    parcel = keyed_button('attach', TEXTS['PickUp'], 'AltGUI') | keyed_button('detach', TEXTS['Release'], 'AltGUI')
    children = keyed_button('camera', TEXTS['TakePhoto'], 'AltGUI2') | {'parcel': node(place(), parcel)}
    view = {'cameraModeButton': '#camera/Button', 'packageButtonsParent': '#parcel'}
    view |= {'attachPackageButton': '#attach/Button', 'detachPackageButton': '#detach/Button'}
    steering = *hints('Joystick'), named_hint('RightJoystick', TURN_TEXT)
    return play_screen('Drone', children, view, 'Vehicle', has_pause=False, first_hints=steering, leave=LAND)


def drone_camera():
    children = {}
    for x in (-1, 1):  # the corners of the viewfinder: what stands within them counts as photographed
        for y in (-1, 1):
            for name, size, at in (('across', (36, 4), (132, 128)), ('up', (4, 36), (148, 112))):
                children[f'{name}{x + 1}{y + 1}'] = image(
                    place(size, (x * at[0], y * at[1])), color=WHITE, keep_aspect=False
                )
    border = {}
    for side in (0, 1):
        for name, low, high, size in (
            ('across', [0, side], [1, side], [20, 20]),
            ('up', [side, 0], [side, 1], [20, 20]),
        ):
            edge = {'m_AnchorMin': low, 'm_AnchorMax': high, 'm_SizeDelta': size, 'm_AnchoredPosition': [0, 0]}
            border[f'{name}{side}'] = image(edge, color=WHITE, keep_aspect=False)
    paper = node(place(), border, RawImage={'m_IsHitTarget': False})
    dimmed = image(place(inset=(-300, -300)), color=[0, 0, 0, 0.65], keep_aspect=False)
    children |= keyed_button('take', TEXTS['TakePhoto'], 'Yes', (-24, 456))  # beside the viewfinder
    children['leave'] = icon_button('leave', place((88, 76), EXIT, 'bottom-right'), 'ui/Back', Button=PLAIN)
    children['leave']['children']['leaveKey'] = key_cap('No', (15, -56))
    view = {
        'takePhotoButton': '#take/Button',
        'leaveCameraModeButton': '#leave/Button',
        'photoImage': '#paper/RawImage',
    }
    made = play_screen('DroneCameraMode', children, view, 'Yes', 'No', has_pause=False)
    made['children']['photo'] = node(  # over the buttons
        place(), {'dimmed': dimmed, 'paper': paper}, active=False, AudioSource={'m_Clip': 'Assets/sounds/shutter.ogg'}
    )
    return made


def station_item():
    children = {
        'title': label(place((284, 60), (0, 40), 'bottom'), '', 24, 'MiddleCenter', bold=True),
        'stage': node(place((0, 0), (0, 30)), {'stand': {'position': [0, 0, -200]}}),
    }
    select = {'on': {'Clicked': [{'call': '#/DroneStationItemControll.UI_Select'}]}}
    item = {'_title': '#title/Text', '_spawnpoint': '#stand'}
    return button(place((300, 300)), children=children, active=False, Button=select, DroneStationItemControll=item)


def station():
    row = {'m_ControlsWidth': False, 'm_ControlsHeight': False, 'm_Spacing': 30, 'm_Alignment': 'MiddleCenter'}
    children = {
        'items': node(place((700, 300), (0, -30)), HorizontalLayoutGroup=row),
        'close': icon_button('close', place((76, 76), (56, -54), 'top-left'), 'ui/Back'),
    }
    view = {
        '_buttonClose': '#close/Button',
        '_droneItemsParent': '#items',
        '_droneItemBlueprint': template('gui/hud/DroneStationItem'),
    }
    view |= {'UseHintBar': True, 'HintBarDefinitions': hints('Yes', 'No')}
    return screen(
        panel((780, 470), TEXTS['DroneStation'], children), VEIL, DroneStationView=view, DroneStationViewController={}
    )


def main(out):
    screens = {'Tank': tank(), 'Mech': mech(), 'Transformer': transformer(), 'Animal': animal(), 'Mount': mount()}
    screens |= {'Drone': drone(), 'DroneCameraMode': drone_camera(), 'DroneStation': station()}
    for kind, root in (screens | {'DroneStationItem': station_item()}).items():
        save(out / f'{kind}.blueprint.json', '', root)
    children = {kind[0].lower() + kind[1:]: node(base=f'gui/hud/{kind}') for kind in screens}
    for kind, keys in FIRE_BUTTONS.items():
        children[kind]['changes'] = looking(*keys)
    save(
        out.parent.parent / 'frame/GameGUI.blueprint.json.d/heavy.json',
        '',
        {'changes': {'screens': {'children': children}}},
    )


if __name__ == '__main__':
    main(Path(sys.argv[1]))
