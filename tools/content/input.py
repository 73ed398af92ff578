"""What triggers each named action on keyboard and mouse, on gamepads and on the screen.

Writes the definitions of all actions and the layouts of the gamepads into the folder named. A line of ACTIONS says: name,
what hints call it, keys, controls of the gamepad. TEXTS has the ids of what they are called.
"""
import json
import re
import sys
from pathlib import Path

TEXTS = {
    'Confirm': 42000,
    'Back': 42001,
    'More': 42002,
    'Other choice, radio': 42003,
    'Previous': 42004,
    'Next': 42005,
    'Attack': 42006,
    'Second weapon': 42007,
    'Rockets': 42008,
    'Plant a rocket': 42009,
    'Launch the rockets': 42010,
    'Water': 42011,
    'Down': 42012,
    'Up': 42013,
    'Sprint': 42014,
    'Get in, get out': 42015,
    'Lift the container': 42016,
    'Tip out': 42017,
    'Stop tipping': 42018,
    'Raise the fork': 42019,
    'Lower the fork': 42020,
    'Map': 42021,
    'Pause': 42022,
    'Garage door': 42023,
    'Shop': 42024,
    'Jump': 42025,
    'Steer': 42026,
    'Accelerate, brake': 42027,
    'Fly': 42028,
    'Grenade': 42029,
    'Rope': 42030,
    'Weapons': 42031,
    'Other grenade': 42032,
    'Jet, rollers': 42033,
    'Use': 42034,
    'Aim': 42035,
    'Start over': 42036,
    'Dog': 42037,
    'First power': 42038,
    'Second power': 42039,
    'Third power': 42040,
    'Trailer': 42041,
    'Turn the pipe left': 42042,
    'Turn the pipe right': 42043,
    'Empty the tank': 42044,
    'Closer': 42045,
    'Farther': 42046,
    'Zoom': 42047,
    'Look around': 42048,
    'Move': 42049,
    'Mouse pointer': 42050,
    'Garage': 42051,
    'Loot boxes': 42052,
    'Skills': 42053,
    'Job': 42054,
    'Reload': 42055,
    'Fields': 42056,
    'Menu (hold)': 92515,
    'Upgrades': 42058,
    'Help': 42059,
    'Circle': 42060,
    'Square': 42061,
    'Triangle': 42062,
    'Cross': 42063,
    'Previous tab, station': 68150,
    'Next tab, station': 68151,
    'Motorbike brake, hop': 68152,
    'Aim (hold)': 92512,
}

# Controls of a gamepad: buttons by the engine's number, sticks and triggers by its axes.
BUTTONS = dict(
    A=0,
    B=1,
    X=2,
    Y=3,
    Back=4,
    Start=6,
    LeftStickButton=7,
    RightStickButton=8,
    LB=9,
    RB=10,
    DPadUp=11,
    DPadDown=12,
    DPadLeft=13,
    DPadRight=14,
)
AXES = dict(LT='LeftTrigger', RT='RightTrigger')
STICKS = dict(
    LeftStick=('LeftStickX', 'LeftStickY'), RightStick=('RightStickX', 'RightStickY'), DPad=('DPadX', 'DPadY')
)
# The same places have other letters on the second one, and its right button confirms.
LAYOUTS = {'Xbox': {}, 'Switch': {'A': 1, 'B': 0, 'X': 3, 'Y': 2}}

MOUSE = 'CursorLockable'  # a mouse that is a finger triggers nothing by itself


def when(*names, **of):
    """Conditions: names of plain ones, or ByPanelType=[...]."""
    return {
        'conditions': [{'type': 'SavedInputCondition', 'ConditionType': name} for name in names]
        + [{'type': name + 'Condition', name[2:] + 's': values} for name, values in of.items()]
    }


def key(name, **more):
    mouse = {**when(MOUSE), 'icon': f'Assets/controls/{name}.asset'} if name.startswith('Mouse') else {}
    return {'keyCode': name, **mouse, **more}


# A tutorial's dialog has the player's keys to itself, all but these.
BEHIND_DIALOGS = 'Yes', 'No', 'LockCursor', 'UnlockCursor'


def action(name, text, kind='Button', keys=(), pad=(), touch=(), touch_axis=None, **more):
    """Each source is a word or a ready definition; the kind says in which list it stands."""
    result = {'actionName': name, **({'kind': kind} if kind != 'Button' else {})}

    def group(buttons=(), axes=(), pairs=()):
        return {k: list(v) for k, v in (('buttons', buttons), ('axisList', axes), ('axes2List', pairs)) if v}

    pad = [{'axis': p} if isinstance(p, str) else p for p in pad]
    if kind == 'Axes2':
        result['keyboardGroup'] = group(pairs=keys)
        groups = group(pairs=pad)
        result['touchScreenGroup'] = group(pairs=[{'axis': t} for t in touch])
    else:
        result['keyboardGroup'] = group(
            [key(k) if isinstance(k, str) else k for k in keys if isinstance(k, str) or 'keyCode' in k],
            [k for k in keys if not isinstance(k, str) and 'axis' in k],
        )
        groups = group([p for p in pad if p['axis'] in BUTTONS], [p for p in pad if p['axis'] not in BUTTONS])
        fingers = [{'axis': t} if isinstance(t, str) else t for t in touch or [name]]
        result['touchScreenGroup'] = group(axes=[{'axis': touch_axis}]) if touch_axis else group(fingers)
    if groups:
        result['gamepadGroups'] = [{'gamepadName': layout, **groups} for layout in LAYOUTS]
    if kind == 'Button' and name not in BEHIND_DIALOGS:
        more['conditions'] = when('NotTutorialDialog')['conditions'] + more.get('conditions', [])
    result['localizedNameID'] = TEXTS[text]
    return {k: v for k, v in {**result, **more}.items() if v != {}}


def words(name, text, keys='', pad='', **more):
    """Sources as words, each with its condition if it has one: B:IsGrounded."""

    def sources(line, make):
        split = (word.partition(':') for word in line.split())
        return [make(name, **(when(condition) if condition else {})) for name, _, condition in split]

    pad = sources(pad, lambda name, **condition: {'axis': name, **condition})
    return action(name, text, keys=sources(keys, key), pad=pad, **more)


def pair(horizontal, vertical, **more):
    return {'horizontalAxis': horizontal, 'verticalAxis': vertical, **more}


MOVED = {'icon': 'Assets/controls/MouseMove.asset'}
DRAGGED = {'icon': 'Assets/controls/MouseRight.asset', 'combinations': [{'combinedButton': {'keyCode': 'MouseRight'}}]}
LOOK = [
    pair('LookX', 'LookY', **when(MOUSE, 'CursorLocked'), **MOVED),
    pair('LookX', 'LookY', **when(MOUSE), **DRAGGED),
]
WALK = pair('Horizontal', 'Vertical', axis='Walk')  # the name by which hints know it
LETTERS, ARROWS = pair('LettersX', 'LettersY', axis='Walk'), pair('ArrowsX', 'ArrowsY', axis='Arrows')
# A key moves only the first stick that reads its axis, and screens give the arrow keys to the second one
FIRST_ARROWS = pair('Horizontal', 'Vertical', axis='Arrows')
NOTCH = {'axis': 'WheelNotch', 'icon': 'Assets/controls/MouseWheel.asset'}

# The interface answers the keys that open a screen wherever they count, so each names the screens that it counts on.
PLAYING = (
    'Game Flying Swiming Resting Vehicle Helicopter Airplane Glider Bicycle Gyroboard Skate Tank Mech Mount Transformer '
    'Animal Drone BoringGame'
).split()


def on(*screens):
    return when(ByPanelType=list(screens))


def others(*screens):
    """All but these."""
    kinds = Path(__file__).parent.parent.parent / 'src/foundation/gui/PanelType.h'
    return [kind for kind in re.findall(r'X\((\w+), \d+\)', kinds.read_text()) if kind not in ('Unknown', *screens)]


# Here the left stick chooses and nothing else is on the D-pad, so both do the same.
CHOOSERS = (
    'VehicleShopView ClothesShop CharacterSelector SkateShop DogShop HairDressingShop AbilitySelection AirTracksSelection '
    'AerialMinigamesSelection WingsuitSelection PlayersGuide PrisonFightPreFight Investments FastFoodDeliveryUpgrades'
).split()

TWO_STICKS = 'Airplane', 'Drone', 'DroneCameraMode', 'WeaponSelection', 'ProgressTracker'

# Neither flights, powers nor guns in a casino or a ring.
HERO_SCENES = ['Game', 'BoringGame']
HERO = when(BySceneType=HERO_SCENES)
CHANGES_GUNS = when('IsNotAimingSniper', ByPanelType=['Game'], BySceneType=HERO_SCENES)
# Their keys also choose in menus, and the world behind a menu still reacts to actions.
IN_GAME = when('IsGameplayView')

ACTIONS = [
    words('Yes', 'Confirm', 'Enter PadEnter', 'A'),
    words('No', 'Back', 'Escape', 'B'),
    words('AltGUI', 'More', 'R', 'X'),
    # Y leaves a vehicle, so there the radio and the drone's camera are on the left stick's button.
    action(
        'AltGUI2',
        'Other choice, radio',
        keys=['T'],
        pad=[
            {'axis': 'Y', **when('NotInVehicle', 'IsNotVehicleAvaiable')},
            {'axis': 'LeftStickButton', **on('Vehicle', 'Drone', 'DroneCameraMode')},
            {'axis': 'Y', **when('NotGameplayView')},
            {
                'axis': 'Y',
                **on('RouletteGame', 'BlackJackGame', 'HorsesRaceGame', 'SuitsSlotGame', 'LootShop'),
            },  # no hero there
        ],
    ),
    # In the hall of boxes no stick chooses either.
    action('AltGUI_LB', 'Previous tab, station', keys=['Q'], pad=['LB', {'axis': 'DPadLeft', **on('LootShop')}]),
    action('AltGUI_RB', 'Next tab, station', keys=['E'], pad=['RB', {'axis': 'DPadRight', **on('LootShop')}]),
    words('Attack', 'Attack', 'MouseLeft', 'RT', **IN_GAME),
    words('TankMinigun', 'Attack', 'MouseLeft', 'RB', **IN_GAME),
    words('TankRockets', 'Rockets', 'MouseRight', 'LB', **IN_GAME),
    words('HeliMinigun', 'Attack', 'MouseLeft', 'RT', **IN_GAME),
    words('HeliRockets', 'Rockets', 'MouseRight', 'LT', **IN_GAME),
    words('MechPrimaryAttack', 'Attack', 'MouseLeft', 'RT', **IN_GAME),
    words('MechSecondaryAttack', 'Second weapon', 'MouseRight', 'LT', **IN_GAME),
    words('AirplanePrimaryAttack', 'Attack', 'MouseLeft', 'RT', **IN_GAME),
    words('StickRocket', 'Plant a rocket', 'V', 'X:CanPlantSticky'),
    words('LaunchStickyRockets', 'Launch the rockets', 'N', 'DPadDown:CanLaunchSticky'),
    words('WaterShoot', 'Water', 'MouseLeft', 'RB'),
    words('WaterShootSecondary', 'Water', 'MouseRight', 'LB'),
    words('FlyDown', 'Down', 'LeftControl', 'B'),
    words('FlyUp', 'Up', 'Space', 'A'),
    words('Sprint', 'Sprint', 'LeftShift RightShift', 'LB:IsNotAimingSniper'),
    words('Vehicle', 'Get in, get out', 'F', 'Y:IsNotAiming'),
    words('LiftContainer', 'Lift the container', 'R', 'DPadUp'),
    words('DumpStart', 'Tip out', 'G', 'DPadDown'),  # T is the radio
    words('DumpEnd', 'Stop tipping', 'G', 'DPadDown'),
    words('PitchforkUp', 'Raise the fork', 'R', 'DPadUp'),
    words('PitchforkDown', 'Lower the fork', 'R', 'DPadUp'),
    words('Map', 'Map', 'M', 'Back', **on(*PLAYING, 'DroneCameraMode', 'Map')),
    words('Pause', 'Pause', 'Escape P', 'Start'),
    words('GarageDoors', 'Garage door', 'O', 'X'),
    words('StartShopping', 'Shop', 'B', **on('Game')),
    words('Jump', 'Jump', 'Space', 'A'),
    words('VehicleJump', 'Motorbike brake, hop', 'Space', 'A'),
    action(
        'VehicleHorizontal',
        'Steer',
        'Axis',
        [key('A', invert=True), 'D', key('Left', invert=True), 'Right'],
        [{'axis': 'LeftStickX'}],
        touch_axis='Steering',
        snapAxis=True,
        virtualAxisSpeed=4,  # a short press of a key changes the lane, no more
    ),
    action(
        'VehicleVertical',
        'Accelerate, brake',
        'Axis',
        ['W', key('S', invert=True), 'Up', key('Down', invert=True)],
        ['RT', {'axis': 'LT', 'invert': True}],
        ['VehicleForward', {'axis': 'VehicleBack', 'invert': True}],
        snapAxis=True,
    ),
    words('Fly', 'Fly', 'X', 'RightStickButton', **HERO),
    # In a scope the pad's shoulder buttons zoom.
    words('Grenade', 'Grenade', 'G', 'RB:IsNotAimingSniper', **HERO),
    words('Rope', 'Rope', 'C MouseMiddle', 'LeftStickButton', **HERO),
    # On the skills screen the powers have the same directions.
    action(
        'SwitchWeapon',
        'Weapons',
        keys=['Tab'],
        pad=[{'axis': 'DPadUp', **on('Game', 'Flying', 'Mount', 'Glider')}],  # within the wheel it picks a weapon
        **on('Game', 'Flying', 'Mount', 'Glider', 'WeaponSelection'),
    ),
    words('SwitchGrenade', 'Other grenade', 'H'),  # gamepads use the weapon wheel
    words('MechTechnology', 'Jet, rollers', 'Q', 'X', **IN_GAME),
    words('MechFlyUp', 'Up', 'Space', 'A'),
    words('MechFlyDown', 'Down', 'LeftControl', 'B'),
    words('Interact', 'Use', 'E', 'X'),
    action('ScopeAim', 'Aim', 'ButtonAndAxis', [NOTCH], ['LT']),
    words('AirplaneReset', 'Start over', 'R', 'DPadDown', **IN_GAME),
    action(
        'DogAttack', 'Dog', keys=['T'], pad=[{'axis': 'Y', **when('DogCanAttack', 'IsNotVehicleAvaiable')}], **IN_GAME
    ),
    words('PrimaryAbility', 'First power', 'Digit1', 'DPadRight', **HERO),
    words('SecondaryAbility', 'Second power', 'Digit2', 'DPadLeft', **HERO),
    words('TertiaryAbility', 'Third power', 'Digit3', 'DPadDown:CannotLaunchSticky', **HERO),
    words('TrailerConnect', 'Trailer', 'G', 'DPadDown'),
    words('TrailerDisconnect', 'Trailer', 'G', 'DPadDown'),
    words('TrailerShop', 'Shop', 'B', 'DPadRight'),
    words('CombineTurnLeft', 'Turn the pipe left', 'Z', 'DPadLeft'),  # Q and E change the radio's station
    words('CombineTurnRight', 'Turn the pipe right', 'C', 'DPadRight'),
    words('CombineRelease', 'Empty the tank', 'R', 'DPadUp'),
    action('Plus', 'Closer', 'ButtonAndAxis', ['Equals', 'PadPlus'], ['RT']),
    action('Minus', 'Farther', 'ButtonAndAxis', ['Minus', 'PadMinus'], ['LT']),
    action(
        'Zoom',
        'Zoom',
        'ButtonAndAxis',
        ['PageUp', key('PageDown', invert=True)],
        ['RT', {'axis': 'LT', 'invert': True}],
    ),
    action('ScreenPad', 'Look around', 'Axes2', LOOK, touch=['ScreenPad'], reportsMovement=True),
    action(
        'ScreenPadOrStick',
        'Look around',
        'Axes2',
        LOOK,
        ['RightStick'],
        ['ScreenPad'],
        reportsMovement=True,
        gamepadsAxes2Modification={'simulateScreenPad': True, 'minMultiplier': 375, 'maxMultiplier': 750},
    ),
    action('RightStick', 'Look around', 'Axes2', [WALK], ['RightStick'], ['RightStick']),
    # Where there are two sticks, the arrow keys are the right one alone.
    action(
        'Joystick',
        'Move',
        'Axes2',
        [LETTERS, FIRST_ARROWS | on(*others(*TWO_STICKS))],
        ['LeftStick', {'axis': 'DPad', **on(*CHOOSERS)}],
        ['Joystick'],
    ),
    action('KeyboardJoystick', 'Move', 'Axes2', [WALK]),
    action(
        'RightJoystick',
        'Look around',
        'Axes2',
        [ARROWS],
        # The left stick chooses on the wheel, the D-pad in the list beside it.
        ['RightStick', {'axis': 'DPad', **on('WeaponSelection')}],
        ['RightJoystick'],
    ),
    action('DPadJoystick', 'Move', 'Axes2', [], ['DPad']),
    action('ScrollWheel', 'Zoom', 'Axis', [{'axis': 'Wheel'}]),
    action('LockCursor', 'Mouse pointer', keys=[key('F2', **when(MOUSE, 'CursorNotLocked'))]),
    action('UnlockCursor', 'Mouse pointer', keys=[key('F2', **when(MOUSE, 'CursorLocked'))]),
    words('VehicleShop', 'Garage', 'J', **when('NotInVehicle', ByPanelType=['Game'], BySceneType=HERO_SCENES)),
    words('LootScene', 'Loot boxes', 'L'),  # gamepads use the quick menu
    words('ShowSkills', 'Skills', 'K', **on(*PLAYING, 'Skills')),
    words('JobActivation', 'Job', 'J', 'RightStickButton'),
    # The suits have the colours of the gamepad's buttons.
    words('DanceMinigame_Symbol1', 'Circle', 'D', 'X DPadLeft'),
    words('DanceMinigame_Symbol2', 'Square', 'A', 'B DPadRight'),
    words('DanceMinigame_Symbol3', 'Triangle', 'W', 'A DPadDown'),
    words('DanceMinigame_Symbol4', 'Cross', 'S', 'Y DPadUp'),
    # On foot the mouse wheel turns through the guns.
    action(
        'MechPrimaryWeaponSwitch',
        'Weapons',
        keys=[
            key('Digit1', **on('Mech', 'Transformer')),
            *(NOTCH | way | CHANGES_GUNS for way in ({}, {'invert': True})),
        ],
        pad=[{'axis': 'DPadRight', **on('Mech', 'Transformer')}],
    ),
    words('MechSecondaryWeaponSwitch', 'Second weapon', 'Digit2', 'DPadLeft'),
    words('ReloadWeapon', 'Reload', 'R', 'X:IsAiming'),
    # On foot the same button of a gamepad opens the quick menu, which has the list of fields.
    words('FarmingShop', 'Shop', 'U', 'X:InteractionNotAvaiable DPadRight:InVehicle'),
    words('FarmingFieldList', 'Fields', 'N:CannotLaunchSticky', 'B:InVehicle'),
    words('AirTracksRespawn', 'Start over', 'R', 'DPadDown'),
    words('ShipShop', 'Shop', 'Y', 'X:InteractionNotAvaiable', **on('Game')),
    words('RightStickButton', 'Look around', '', 'RightStickButton'),
    words('LeftStickButton', 'Move', '', 'LeftStickButton'),
    words(
        'HotMenu',
        'Menu (hold)',
        'Q',
        'B:IsGrounded',
        **when(ByPanelType=['Game', 'HotMenuView', 'HotFarmingMenuView'], BySceneType=HERO_SCENES),
    ),
    words('Aim', 'Aim (hold)', 'MouseRight', 'LT'),
    words('FlyButton', 'Fly', 'X', 'RightStickButton', **HERO),
    words('FastFoodUpgrades', 'Upgrades', 'U', 'DPadUp'),
    words('BoringTutorial', 'Help', 'H', 'DPadUp:IsGameplayView Y:NotGameplayView'),  # there are no guns in the mine
    words('DPadLeft', 'Previous', 'Left', 'DPadLeft'),
    words('DPadUp', 'Up', 'Up', 'DPadUp'),
    words('DPadRight', 'Next', 'Right', 'DPadRight'),
    words('DPadDown', 'Down', 'Down', 'DPadDown'),
    words('NintendoEshop', 'Shop', '', 'X'),
]

# What stands on the controls of a phone's screen, for the list of keys
FACES = {
    'Joystick': ['controls/StickThumb'],
    'ScreenPadOrStick': ['goods/Hand'],
    'Sprint': ['controls/Sprint'],
    'Jump': ['controls/Jump'],
    'Rope': ['controls/Rope'],
    'Fly': ['controls/Fly'],
    'FlyUp': ['controls/FlyUp'],
    'FlyDown': ['controls/FlyDown'],
    'Interact': ['goods/Shop'],
    'Attack': ['controls/Attack'],
    'Aim': ['gui/icons/AimOff'],
    'SwitchWeapon': ['goods/Pistol'],
    'Grenade': ['goods/Grenade'],
    'StickRocket': ['gui/icons/Rocket'],
    'LaunchStickyRockets': ['gui/icons/Launch'],
    'PrimaryAbility': ['goods/Shock'],
    'SecondaryAbility': ['goods/Shock'],
    'TertiaryAbility': ['goods/Shock'],
    'DogAttack': ['gui/icons/Paw'],
    'Vehicle': ['goods/Car'],
    'VehicleVertical': ['controls/FlyUp', 'controls/FlyDown'],
    'VehicleHorizontal': ['ui/Next'],
    'VehicleJump': ['controls/Jump'],
    'JobActivation': ['goods/Money'],
    'TrailerConnect': ['gui/icons/Hitch'],
    'GarageDoors': ['map/icons/sprites/Garage'],
    'Pause': ['gui/icons/Pause'],
    'Map': ['map/icons/sprites/Hero'],
    'Yes': ['ui/Check'],
    'No': ['ui/Back'],
    'AltGUI_LB': ['ui/Back'],
    'AltGUI_RB': ['ui/Next'],
    'AltGUI2': ['gui/icons/Play'],
    'ShowSkills': ['gui/icons/Star'],
    'StartShopping': ['goods/Shop'],
    'VehicleShop': ['goods/Car'],
    'LootScene': ['goods/BoxCommon'],
}
for shown in ACTIONS:
    for sources in shown.get('touchScreenGroup', {}).values():
        for source, face in zip(sources, FACES.get(shown['actionName'], ())):
            source['icon'] = f'Assets/{face}.asset'


def layout(name, moved):
    inputs = [
        {'controlName': control, 'button': {'keyCode': f'JoystickButton{moved.get(control, number)}'}}
        for control, number in BUTTONS.items()
    ]
    inputs += [
        {'controlName': control, 'kind': 'Axis', 'axis': {'axis': axis}}
        for control, axis in (AXES | {a: a for a in STICKS['LeftStick']}).items()
    ]
    inputs += [{'controlName': control, 'kind': 'Axes2', 'axes2': pair(*axes)} for control, axes in STICKS.items()]
    for control in inputs:
        picture = 'LeftStick' if control['controlName'] in STICKS['LeftStick'] else control['controlName']
        control['icon'] = f'Assets/controls/Pad{picture}.asset'
    return {'type': 'GamepadDefinition', 'gamepadName': name, 'inputs': inputs}


def write(name, comment, asset):
    """One record a line where it fits."""

    def text(value, indent=''):
        line = json.dumps(value)
        if len(indent) + len(line) < 150 or not isinstance(value, (dict, list)):
            return line
        inner = indent + '    '
        items = (
            [f'{json.dumps(k)}: {text(v, inner)}' for k, v in value.items()]
            if isinstance(value, dict)
            else [text(v, inner) for v in value]
        )
        return (
            ('{}' if isinstance(value, dict) else '[]')[0]
            + ','.join(f'\n{inner}{item}' for item in items)
            + f'\n{indent}'
            + ('}' if isinstance(value, dict) else ']')
        )

    Path(sys.argv[1], name + '.asset').write_text(f'// {comment} Made by tools/content/input.py.\n{text(asset)}\n')


write(
    'InputActions',
    'What triggers the named actions, in each mode.',
    {
        'type': 'InputActionsDefinition',
        'defaultDevelModeName': 'PC',
        'defaultDevelGamepadName': 'Xbox',
        'defaultDevelPlatformGroup': 'PC',
        'modes': [
            {'modeName': 'Mobile', 'platformGroup': 'Mobile', 'gamepadName': 'Xbox'},
            {'modeName': 'PC', 'platformGroup': 'PC', 'gamepadName': 'Xbox', 'cursorLockable': True},
            {'modeName': 'Switch', 'platformGroup': 'Switch', 'gamepadName': 'Switch'},
        ],
        'actions': ACTIONS,
        'gamepads': [f'Assets/input/{name}.asset' for name in LAYOUTS],
    },
)
for name, moved in LAYOUTS.items():
    write(name, 'What the controls of this gamepad are called.', layout(name, moved))

OUTPUT = 'input'
