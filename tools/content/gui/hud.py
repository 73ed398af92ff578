"""The HUD: its shared items, and the screens of the hero on foot, in the air and in the water."""
import sys
from pathlib import Path

import lesson_targets
from shop import catalogues
from widgets import *

OUTPUT = 'gui/hud'
HINT_SECONDS = 8
HINT_HEIGHT, HINT_ROOM = 34, 1200
SCOPE_ZOOM_SPEED = 1.5  # steps per second, of three
THUMB_MARGIN = 18  # by which a flat card answers above and below it
GUIDE_TEXT, CITY_NAME = 68127, 50011
SHIP_SHOP = 70010
DIVE_TEXT = 92005
HERO_REMARKS = (  # message, its first text, and which boss it is about
    ('player.swiming.started', 70800),
    ('player.flying.started', 70802),
    ('player.respawned', 70804),
    ('player.level.up', 70806),
    ('boss.spawned', 70808),
    ('boss.died', 70386, 'karcinomorph'),
    ('boss.died', 70394, 'golem'),
    ('boss.died', 70396, 'cinderbull'),
    ('player.vehicle.enter', 70810),
)


def idle(key, **fields):
    """The components of a button for the thumb that gives the view free while it is of no use."""
    return {'CanvasGroup': {}, 'IdleButton': {'m_Group': f'#{key}/CanvasGroup', **fields}}


def corner_key_cap(action, at, anchor='center'):
    """One that the items of the top centre keep clear of."""
    made = key_cap(action, at, anchor)
    made['changes']['key']['components']['TopCornerItem'] = {}
    return made


def stat_bar(name, color, y, height):
    rim = {'m_SizeDelta': [-3, -3]}  # two edges in one place would show as dots
    changes = {
        'icon': {
            'components': {'RectTransform': {'m_SizeDelta': [height + 6] * 2}, 'Image': {'m_Sprite': sprite(name)}}
        },
        'bar': {'components': {'RectTransform': {'m_SizeDelta': [196, height]}}},
        'bar#fill': {'components': {'RectTransform': rim, 'Image': {'m_Color': color}}},
    }
    return node({'m_AnchoredPosition': [130, y]}, base='gui/StatBar', changes=changes)


def money(at):
    """On a touch screen the whole card opens the shop, and a little beyond its edges."""
    children = {
        'coin': image(place((28, 28), (22, 0), 'left'), 'goods/Money'),
        'amount': label(place((134, 36), (42, 0), 'left', 'left'), size=24, color=AMBER, bold=True),
        'shopIcon': image(place((28, 28), (-20, 0), 'right'), 'goods/Shop'),
        'shopButton': node(
            place(inset=(0, -THUMB_MARGIN)),
            Image={'m_Color': [1, 1, 1, 0]},
            Button={'m_Navigation': 'None'},
            CurrenyShopButton={},
        ),
        'shopKey': node(  # which works on foot
            place(),
            {
                'shopKeyPlace': node(
                    place(), {'shopKeyCap': corner_key_cap('StartShopping', (38, 0), 'right')}, ControllerElement=KEYS
                )
            },
            active=False,
        ),
    }
    return card(
        place((212, 40), at, 'top-left', 'top-left'),
        children,
        HINT_BACKING,  # in the gun shop it lies over the figures of the weapons
        ActiveOnlyWithSpecificView={'Target': '#shopKey', 'View': 'Game'},
        ScoreSnippet={'text': '#amount/Text', 'button': '#shopButton/Button'},
        TopCornerItem={},
    )


def premium_coins():
    children = {
        'coin': image(place((28, 28), (22, 0), 'left'), 'goods/Jx_Coin'),
        'amount': label(place((160, 36), (42, 0), 'left', 'left'), size=24, bold=True),
        'coinsButton': node(
            place(inset=(0, -THUMB_MARGIN)),
            Image={'m_Color': [1, 1, 1, 0]},
            Button={'m_Navigation': 'None'},
            CurrenyShopButton={},
        ),
    }
    return card(
        place((212, 40), anchor='top-left', pivot='top-left'),  # like the money above it
        children,
        HINT_BACKING,
        JxCoinsSnippet={'text': '#amount/Text', 'button': '#coinsButton/Button'},
    )


def stats():
    bars = {
        'health': stat_bar('goods/Health', [0.93, 0.36, 0.3, 1], -17, 18),  # what he looks at in a fight
        'energy': stat_bar('goods/Shock', AMBER, -39, 13),
        'armour': stat_bar('goods/Armor', [0.62, 0.72, 0.84, 1], -57, 11),
    }
    snippet = {
        'healthBar': '#health/ProgressBar',
        'energyBar': '#energy/ProgressBar',
        'energyFill': '#energy#bar#fill/Image',
        'armorBar': '#armour/ProgressBar',
    }
    rect = place((260, 70), (16, -16), 'top-left', 'top-left')
    return card(rect, bars, PlayerStatsSnippet=snippet, TopCornerItem={})


def level():
    """Behind the bars, so that it leaves no gap in vehicles; thumbs don't reach so far."""
    there, moves = on_touch('badge', place((72, 72), (-268, 0)))
    badge = image(
        place((72, 72)),
        'controls/Face',
        hit=True,
        Button={'m_Navigation': 'None'},
        ClickableByImageButton={},
        UIScaleEffect={'speed': 0.5, 'toValue': [1.12, 1.12, 1.12]},
        **moves,
        children={
            'number': label(place(inset=(8, 8)), size=30, align='MiddleCenter', bold=True),
            'key': key_cap('ShowSkills', (15, -54)),
        },
    )
    return node(
        place((72, 72), (320, -52), 'top-left'),
        {
            'badge': badge,
            **there,
            'keyRoom': node(place((30, 30), (0, -54)), TopCornerItem={}, PlatformElement=DESKTOP),
        },
        PlayerLevelSnippet={'textLevel': '#number/Text', 'button': '#badge/Button'},
        LevelUpNotifyControl={'m_SkillButton': '#badge/Button'},
        TopCornerItem={},  # the badge pulses, with its key
    )


def weapon_icon(rect):
    fist = image(rect, 'goods/Fist')
    return {'fist': fist, 'icon': image(rect, EquipedWeaponSnippet={'fistImage': '#fist/Image'})}


def next_weapon(rect, look, picture, color=(1, 1, 1, 1), button=THUMB):
    """Beside the weapon's card: a thumb or the mouse wheel changes guns without opening anything."""
    return image(
        rect,
        look,
        list(color),
        hit=True,
        keep_aspect=False,
        children={'nextPicture': picture},
        Button=button,
        NextWeaponButton={},
        BindAbstractMessageButton={'InputActionName': 'MechPrimaryWeaponSwitch'},
    )


def weapon_desktop():
    look = {
        'BulletItem': 'Bullet',
        'BulletSpriteSize': [1, 1],
        'LayoutGroupSpacing': [-11.6, 0],
        'BulletLineWidth': 228,
    }
    row = {
        'BulletsLayoutGroup': '#bullets/GridLayoutGroup',
        'BulletTemplateImg': '#bullet/Image',
        'BulletConsumedColor': [1, 1, 1, 0.18],
        'LowAmmoBulletColor': [1, 0.4, 0.3, 1],
        'BulletDisplayers': [look],
    }
    wheel = image(place((30, 30)), 'controls/MouseWheel', ControllerElement=KEYS, TopCornerItem={})
    children = {
        **weapon_icon(place((76, 76), (-52, 0), 'right')),
        'ammo': label(
            place((150, 44), (-98, 10), 'right', 'right'),
            size=28,
            align='MiddleRight',
            bold=True,
            AmmoSnippet={'text': '#ammo/Text'},  # the reserve; the bullets below are the clip
        ),
        'bullets': node(
            place((228, 18), (6, 8), 'bottom-left', 'bottom-left'),
            GridLayoutGroup={'m_CellSize': [18, 18], 'm_Columns': 30},
        ),
        'bullet': image(place((18, 18)), 'gui/icons/Bullet'),
        'switchKey': corner_key_cap('SwitchWeapon', (-8, -18), 'top-left'),
        'next': next_weapon(place((30, 30), (-23, 18), 'bottom-left'), 'gui/icons/Empty', wheel),
    }
    rect = place((300, 84), (-16, -16), 'top-right', 'top-right')
    return card(rect, children, PC_WeaponInfo={'m_AmmoDisplayer': row}, TopCornerItem={})


def weapon_mobile():
    """Its left part opens the wheel, its right one takes the next gun."""
    children = {
        # Below the card: the name of a gun needs more room than a thumb
        'plate': card(
            place((300, 34), (0, -78), 'top-right', 'top-right'),
            {'ammo': label(place((300, LINE)), size=24, align='MiddleRight', bold=True)},
            HorizontalLayoutGroup={'m_Padding': [12, 2, 12, 2], 'm_Alignment': 'MiddleRight'},
            SizeFitter={'m_Width': 'Preferred', 'm_Height': 'None'},
        ),
        # As wide as the longest name in any language: what stands beside it stays in its place while the digits change
        'plateRoom': node(place((510, 34), (0, -78), 'top-right', 'top-right'), TopCornerItem={}),
        'wheel': image(
            place((104, 72), anchor='left', pivot='left'),
            'ui/Card',
            SHADE,
            weapon_icon(place((96, 60))),
            keep_aspect=False,
            hit=True,
            Selectable=THUMB_CARD,
            EasyButton={'axisName': 'SwitchWeapon'},
        ),
        'next': next_weapon(
            place((76, 72), anchor='right', pivot='right'),
            'ui/Card',
            image(place((34, 34), (2, 0)), 'ui/Next'),
            SHADE,
            THUMB_CARD,
        ),
    }
    rect = place((180, 72), (-108, -16), 'top-right', 'top-right')
    return node(rect, children, WeaponSnippet={'text': '#ammo/Text'}, TopCornerItem={})


def counter(name, action, below, above, more=None):
    """How many grenades or rockets are left. On a touch screen, where it stands so far above the corner, it is a button too."""
    children = {
        'icon': image(place((36, 36), (24, 0), 'left'), name),
        'count': label(place((46, 36), (-10, 0), 'right', 'right'), size=24, align='MiddleRight', bold=True),
        **(more or {}),
    }
    there, moves = on_touch('body', place((92, 72), (-16, above), 'bottom-right', 'right'))
    body = card(
        place((100, 48), (-16, -below), 'top-right', 'top-right'),
        children,
        hit=True,
        Selectable=THUMB_CARD,
        EasyButton={'axisName': action},
        TopCornerItem={},
        **moves,
    )
    return {'body': body, **there}


def grenades():
    throw = touch_button('Grenade', 'goods/Grenade', (-448, 78), 76, **idle('throw', m_Least=0.35))
    snippet = {
        'label': '#count/Text',
        'image': '#icon/Image',
        'throwGrenadeImage': '#throw#picture/Image',
        'button': '#body',
        'throwGrenadeButton': '#throwRoom',
        'throwKey': '#throwKeyPlace',
    }
    children = {
        **counter(
            'goods/Grenade',
            'SwitchGrenade',
            108,
            408,
            {'throwKeyPlace': node(place(), {'throwKey': key_cap('Grenade', (-8, 0), 'left')})},
        ),
        'throwButton': node(place(), {'throwRoom': node(place(), {'throw': throw})}),
    }
    return node(place(), within_reach('thumb', children), GrenadeBarSnippet=snippet)


def rockets():
    return node(
        place(),
        within_reach('thumb', counter('gui/icons/Rocket', 'StickRocket', 164, 500)),  # above the grenades
        StickyRocketBarSnippet={'label': '#count/Text', 'icon': '#icon/Image', 'button': '#body'},
    )


def crosshair_info(ticks, spread):
    parts = {
        f'{side}Sprite': {'Sprite': sprite(f'gui/icons/{name}'), 'Size': [size, size]}
        for side, (name, size) in ticks.items()
    }
    scale = {
        'ScaleSpringData': {},
        'ItemUseScaleForce': {'Force': [3, 3], 'Distribution': 2},
        'ScaleMultiplier': spread,
        'IdleScale': 0.5,
        'RunScale': 1,
        'AirborneMultiplier': 1.6,
        'AimScaleMultiplier': 0.5,
    }
    return {'type': 'UI_CrosshairInfo', 'GraphicsInfo': parts, 'ScaleInfo': scale}


DOT = {'Center': ('Dot', 7)}
CROSS = {
    **DOT,
    'Left': ('TickAcross', 18),
    'Right': ('TickAcross', 18),
    'Top': ('TickUp', 18),
    'Bottom': ('TickUp', 18),
}
ARCS = {**DOT, 'Left': ('ArcLeft', 36), 'Right': ('ArcRight', 36)}
CROSSHAIRS = {'Dot': ({'Center': ('Dot', 12)}, 0), 'Cross': (CROSS, 1.2), 'Arcs': (ARCS, 2)}


# In shares of the picture. The camera is centred on the hero's head, which would hide a crosshair in the middle.
AIM_POINT = [0.5, 0.6]


def at_aim_point():
    return {**place((0, 0)), 'm_AnchorMin': AIM_POINT, 'm_AnchorMax': AIM_POINT}


def crosshair():
    sides = {'Left': 'left', 'Right': 'right', 'Center': 'center', 'Top': 'top', 'Bottom': 'bottom'}
    frame = node(
        place((20, 20)),
        {anchor: image(place((8, 8), anchor=anchor)) for anchor in sides.values()},
        CanvasGroup={'m_Alpha': 0},
    )
    parts = {f'm_{side}Img': f'#{anchor}/Image' for side, anchor in sides.items()}
    mark = {
        'm_CanvasGroup': '#frame/CanvasGroup',
        'm_RectFrame': '#frame',
        'm_AlphaLerpSpeed': 4,
        'm_EmptySprite': sprite('gui/icons/Empty'),
        **parts,
    }
    pairs = [
        {
            'Info': sprite(f'gui/hud/Crosshair{name}'),
            'WeaponCategories': [kind for kind, (_, mark, _) in catalogues.WEAPON_CLASSES.items() if mark == name],
        }
        for name in CROSSHAIRS
    ]
    manager = {
        'm_Crosshair': '#/UI_Crosshair',
        'm_CrosshairsDefinitions': pairs,
        'm_DefaultCrosshair': sprite('gui/hud/CrosshairDot'),
        'm_VehicleTurretsCrosshair': sprite('gui/hud/CrosshairArcs'),
    }
    return node(place((0, 0)), {'frame': frame}, UI_Crosshair=mark, UI_CrosshairManager=manager)


def hit_marks():
    rect = {**place((150, 150)), 'm_Pivot': [0.5, -0.5]}
    marks = {
        f'mark{i}': image(rect, 'gui/icons/HitArc', [1, 0.2, 0.15, 1], active=False, HitIndicator={}) for i in range(6)
    }
    return node(place((0, 0)), marks, FloatingItem={}, HUDHitIndicator={})


def spoken():
    """Lines over people's heads; the texts grow upwards."""
    rect = {**place((420, 80)), 'm_Pivot': [0.5, 0]}
    lines = {f'line{i}': label(rect, '', 24, 'LowerCenter', bold=True, shadow=0.9) for i in range(3)}
    backings = {f'backing{i}': card({**place((0, 0)), 'm_Pivot': [0.5, 0]}) for i in range(3)}
    remarks = {
        f'remark{i}': node(
            place((0, 0)),
            HeroRemark={'m_Message': message, 'm_FirstTextID': text, 'm_Count': 2} | {'m_BossID': id for id in boss},
        )
        for i, (message, text, *boss) in enumerate(HERO_REMARKS)
    }
    speech = {
        'm_Labels': [f'#{key}/Text' for key in lines],
        'm_Backings': [f'#{key}/Image' for key in backings],
        'm_BackingColor': [0.07, 0.08, 0.12, 0.78],
    }
    return node(place((0, 0)), backings | lines | remarks, FloatingItem={}, SpokenLines=speech)


def stars():
    row = {f'star{i + 1}': image(place((34, 34)), 'gui/icons/Star', AMBER) for i in range(5)}
    return node(
        place((200, 34), anchor='top'),
        row,
        HorizontalLayoutGroup={'m_Alignment': 'MiddleCenter', **OWN_SIZES},
        CrimeMeterSnippet={'stars': [f'#{key}' for key in row]},
        TopCentreItem={},
    )


def task_card(component, caption, countdown, order):
    """What the player has to do, and how long he has left."""
    children = {
        'caption': label(place((370, 38), (16, 0), 'left', 'left'), size=24, bold=True),
        'countdown': label(
            place((100, 38), (-14, 0), 'right', 'right'),
            '',
            30,
            'MiddleRight',
            AMBER,
            bold=True,
            LayoutElement={'m_IsIgnored': True},
        ),
    }
    snippet = {component: {caption: '#caption/Text', countdown: '#countdown/Text'}}
    return card(
        place((500, 34), anchor='top'),
        children,
        TopCentreItem={'m_Order': order},
        **growing(34, (16, 2, 114, 2)),
        **snippet,
    )


def bar_hint():
    """A key and its caption on a backing as wide as they are. It slides up into its bar."""
    slide = {
        'animationCurve': [[0, 0], [0.4, 0.75], [1, 1]],
        'initPosition': [0, -2 * HINT_HEIGHT],
        'targetPosition': [0, -HINT_HEIGHT / 2],
        'speed': 12,
        'transformDirection': 'Vertical',
    }
    return snug_hint(
        {'m_SizeDelta': [138, HINT_HEIGHT]},
        18,
        Image={'m_Sprite': sprite('ui/Card'), 'm_Color': HINT_BACKING, 'm_IsHitTarget': False},
        TransformFadeAnimation=slide,
    )


def hint_bars():
    """Two rows at the lower edge, left of the abilities. They are drawn over the screens, whose keys they name too."""
    bars = {
        key: node(
            place((HINT_ROOM, HINT_HEIGHT)),
            RectMask={},  # what slides out of the upper row does not lie over the lower one
            HorizontalLayoutGroup={'m_Spacing': 6, 'm_Alignment': 'UpperLeft', **OWN_SIZES},
            HintsBar={'contentTransform': f'#{key}', 'inputHelperBlueprint': template('gui/hud/BarHint')},
        )
        for key in ('topHints', 'bottomHints')
    }
    rows = node(
        place((HINT_ROOM, 2 * HINT_HEIGHT + 4), (16, 6), 'bottom-left', 'bottom-left'),
        bars,
        VerticalLayoutGroup={'m_Spacing': 4, **OWN_SIZES},
        AspectRatioScaler={'targetAspect': 1.36, 'tolerance': 0.12, 'targetScale': [0.8, 0.8, 1]},  # from 5:4 to 3:2
    )
    return node(
        place(),
        {'hintRows': rows},
        SafeArea={},
        HintsBarManager={'TopHintBar': '#topHints/HintsBar', 'BottomHintBar': '#bottomHints/HintsBar'},
        SceneHintCleaner={'hintsBarManager': '#/HintsBarManager'},
    )


def boss():
    bar = node(
        place((480, 16), (0, -14)),
        base='ui/Progress',
        changes={'fill': {'components': {'Image': {'m_Color': [0.85, 0.2, 0.25, 1]}}}},
        ProgressBar={'useFillAmount': True, 'innerBar': '#bar#fill/RectTransform'},
    )
    children = {
        'name': label(place((480, 28), (0, 12)), align='MiddleCenter', bold=True),
        'bar': bar,
    }
    return card(
        place((510, 64), anchor='top'),
        children,
        TopCentreItem={'m_Order': 10},
        BossStatsSnippet={'bossName': '#name/Text', 'healthBar': '#bar/ProgressBar'},
    )


def vehicle_button():
    key = key_cap('Vehicle', (15, -56))
    return image(
        place((88, 88), EXIT, 'bottom-right'),
        'controls/Face',
        hit=True,
        Selectable=THUMB,
        EasyButton={'axisName': 'Vehicle'},
        PlatformElement={},
        children={
            'vehiclePicture': image(place((66, 66)), 'goods/Car', VehicleButtonSnippet={}),
            'key': key,
        },
    )


def radio():
    def key(name, icon, x, action):
        made = icon_button(name, place((72, 72), (x, 10), 'bottom', 'bottom'), icon, Button={'m_Navigation': 'None'})
        made['children'] |= split_key_cap(name, action, 'LeftStickButton' if action == 'AltGUI2' else action, (15, -48))
        return made

    children = {
        'name': label(place((250, 34), (0, -6), 'top', 'top'), size=22, align='MiddleCenter', bold=True),
        'prev': key('prev', 'ui/Back', -92, 'AltGUI_LB'),
        'play': key('play', 'gui/icons/Play', 0, 'AltGUI2'),
        'stop': key('stop', 'gui/icons/Stop', 0, 'AltGUI2'),
        'next': key('next', 'ui/Next', 92, 'AltGUI_RB'),
    }
    control = {
        'textName': '#name/Text',
        'buttonPrev': '#prev/Button',
        'buttonNext': '#next/Button',
        'buttonPlay': '#play/Button',
        'buttonStop': '#stop/Button',
    }
    rect = place((280, 124), (-16, -16), 'top-right', 'top-right')
    return card(rect, children, RadioPlayerControl=control, TopCornerItem={})


def pause_button():
    return touch_button('Pause', 'gui/icons/Pause', (-52, -52), 72, 'top-right', 0.5, TopCornerItem={})


def aim_button(at, size=88):
    """A tap raises the gun and the next one lowers it, which leaves the thumb free to fire."""
    faces = {'selected': sprite('gui/icons/AimOn'), 'disabled': sprite('gui/icons/AimOff')}
    return image(
        place((size, size), at, 'bottom-right'),
        'gui/icons/AimOff',
        hit=True,
        PlatformElement=MOBILE,
        ButtonChangeSpriteByState={'m_Navigation': 'None', 'm_Sprites': faces},
        SwitchableBindButton={'InputActionName': 'Aim'},
        **idle('aim', m_Least=0.35),
    )


def attack_button(at, size):
    """It shows what he strikes or shoots with."""
    made = fire_button('attack', 'Attack', 'controls/Attack', at, size)
    armed = {'fistImage': '#attack#picture/Image'}
    weapon = image(place((size - 38, size - 38)), EquipedWeaponSnippet=armed)
    made['attackRoom']['children']['attack']['children'] = {'attackWeapon': weapon}
    return made


# With these the view of a rider shows the button and its hint while he has a gun; the hint stays as long as the others.
RIDER_ATTACK = {'attackButton': '#attackRoom', 'attackHint': {**hints('Attack')[0], 'AutoDissapearIn': 40}}


def scope_zoom_button(name, at, direction):
    made = touch_button('', name, at, 72, picture=0.5, ScopeZoomButton={'zoomAmount': direction * SCOPE_ZOOM_SPEED})
    made['components']['App::EasyButton'] = None
    return made


# In a row for the number keys, where their directions lie on the D-pad for a gamepad, and in an arc for the thumb.
ABILITY_PLACES = {
    'primary': ((-226, 66), (-66, 134), (-318, 178)),
    'secondary': ((-140, 66), (-234, 134), (-290, 278)),
    'tertiary': ((-54, 66), (-150, 68), (-196, 300)),
}


def ability(key, action):
    """The icon comes first: the screen puts the ability's sprite into the first image."""
    in_row, on_pad, on_touch_screen = ABILITY_PLACES[key]
    made = image(
        place((76, 76)),
        hit=True,
        Selectable=THUMB,
        EasyButton={'axisName': action},
        PlatformElement={},
        AbilityCooldownEffect={'targetOpacity': 0.35},
        ControllerRepositionElement={**GAMEPAD, 'defaultTransform': f'#{key}InRow', 'targetTransform': f'#{key}OnPad'},
        children={f'{key}Key': key_cap(action, (15, -42))},
    )
    way = on_pad[0] - in_row[0], on_pad[1] - in_row[1]
    stays = {'groups': ['Mobile'], 'targetTransform': f'#{key}InRow'}  # among the buttons of the touch screen
    children = {
        f'{key}InRow': node(place((76, 76))),
        f'{key}OnPad': node(place((76, 76), way), PlatformRepositionElement=stays),
        key: made,
    }
    there, moves = on_touch(f'{key}Room', place((60, 60), on_touch_screen, 'bottom-right'))
    return {**there, f'{key}Room': node(place((60, 60), in_row, 'bottom-right'), children, **moves)}


def offer(key, action, icon, text):
    """Says what a key does in this place, where the menu of interactions says it; a thumb has a button for it."""
    plate = {
        f'{key}Icon': image(place((56, 56), (38, 0), 'left'), icon),
        f'{key}Key': key_cap(action, (110, 0), 'left'),
        f'{key}Text': label(place((186, 60), (-8, 0), 'right', 'right'), text, 24, bold=True),
    }
    named = card(
        place((150, 40), (0, 24), 'top'),
        {f'{key}NameText': label(place(inset=(8, 2)), text, 24, 'MiddleCenter', bold=True)},
    )
    return node(
        place(),
        {
            f'{key}Touch': touch_button(action, icon, (-492, 274), 80, children={f'{key}Name': named}),
            f'{key}Plate': card(place((320, 72), (310, -146)), plate, PlatformElement=DESKTOP),
        },
        PlatformElement={},
    )


def on_foot():
    touch = {
        'jump': touch_button('Jump', 'controls/Jump', (-236, 78)),
        'scopeAim': touch_button('ScopeAim', 'gui/icons/Scope', (-296, 384), 80, **idle('scopeAim', m_Least=0.35)),
        'zoomIn': scope_zoom_button('ui/Plus', ABILITY_PLACES['secondary'][-1], 1),  # a scope hides the abilities
        'zoomOut': scope_zoom_button('ui/Minus', ABILITY_PLACES['primary'][-1], -1),
        'launchRockets': touch_button('LaunchStickyRockets', 'gui/icons/Launch', (-428, 176), 76),
        'shop': offer('shop', 'Interact', 'goods/Shop', SHOP),
        'garage': offer('garage', 'GarageDoors', 'map/icons/sprites/Garage', GARAGE_DOOR),
        'shipShop': offer('shipShop', 'ShipShop', 'map/icons/sprites/ShipShop', SHIP_SHOP),
    }
    slots = tuple(ABILITY_PLACES)
    fields = {f'{key}Button': {'m_element': f'#{key}/PlatformElement'} for key in [*touch, 'sprint', 'attack']}
    fields['aimButton'] = {'m_element': '#aimOffer/PlatformElement'}
    aim_hint, menu_hint = (
        {'hintDefinition': {**hint, 'AutoDissapearIn': 40}} for hint in hints('Aim', 'HotMenu')  # like the others
    )
    fields.update({f'{key}AbilityButton': {'m_element': f'#{key}/PlatformElement'} for key in slots})
    cooldowns = {
        f'{field}AbilityCooldown': f'#{key}/AbilityCooldownEffect'
        for field, key in zip(('primary', 'secondary', 'tetriary'), slots)
    }
    view = {
        **fields,
        **cooldowns,
        'unlockedVehicleSprite': sprite('goods/Car'),
        'lockedVehicleSprite': sprite('gui/icons/Lock'),
        **hint_bar('Joystick', 'Sprint', 'Jump', 'Attack', 'Rope', 'Fly'),
    }
    controller = {'abilityActivationFailedRef': 'Assets/sounds/powers/denied.ogg'}
    for field, action in (
        ('stickyRocketLaunch', 'LaunchStickyRockets'),
        ('placeStickyRocket', 'StickRocket'),
        ('grenadeThrow', 'Grenade'),
        ('grenadeSwitch', 'SwitchGrenade'),
        ('dogAttack', 'DogAttack'),
    ):
        lasting = field in ('stickyRocketLaunch', 'placeStickyRocket')
        controller[f'{field}Hint'] = (
            {'InputActionName': action}
            if lasting
            else {'InputActionName': action, 'AutoDissapearIn': HINT_SECONDS, 'MaxHintCount': 2}
        )
    controller['grenadeSwitchHint']['VisibleWithGamepad'] = False  # the weapon wheel does it
    abilities = {}
    for key in slots:
        abilities |= ability(key, f'{key.capitalize()}Ability')
    children = {
        **attack_button((-110, 118), 124),
        **fire_button('sprint', 'Sprint', 'controls/Sprint', (-346, 78), 80),
        **touch,
        # The hints of these two stand in their order
        'abilities': node(place(), abilities, HintBarItem=menu_hint),
        'aimOffer': node(place(), {'aim': aim_button((-214, 190))}, PlatformElement={}, HintBarItem=aim_hint),
        'pause': pause_button(),
    }
    pinch = {'sensitivity': -0.01}  # steps per pixel; spreading two fingers zooms in
    return screen(safe(children), GameView=view, GameViewController=controller, PinchToAimingzoom=pinch)


def hint_bar(*actions):
    return {'UseHintBar': True, 'HideHintsAfterDelay': True, 'HintBarDefinitions': hints(*actions)}


def free_movement_hints():
    view = hint_bar('Joystick', 'FlyUp', 'FlyDown')
    view['HintBarDefinitions'].append(named_hint('Fly', LAND))
    return view


def swimming_hints():
    view = hint_bar('Sprint', 'Fly')
    view['HintBarDefinitions'].insert(0, named_hint('Joystick', DIVE_TEXT))
    return view


def free_movement():
    # A thumb that taps him down to the street finds the button to jump there once he stands, and neither strikes nor aims.
    return {
        **fire_button('up', 'FlyUp', 'controls/FlyUp', (-112, 296), 104),
        **fire_button('down', 'FlyDown', 'controls/FlyDown', (-236, 92), 104),
        'pause': pause_button(),
    }


def city_title():
    """Names the city for the first two seconds."""
    name = label(
        place((800, 70), anchor='top'),
        CITY_NAME,
        56,
        'MiddleCenter',
        bold=True,
        shadow=0.9,
        TopCentreItem={'m_Order': 60},
    )
    return node(
        None, {'cityName': name}, RectTransform={}, Canvas={'m_Order': -1}, CanvasScaler={}, LoadingSceneWait={}
    )


def shared():
    """The fragment that puts the items and screens into the game's interface."""

    def part(name, **more):
        return node(base=f'gui/hud/{name}', **more)

    items = {
        'playerStatsSnippet_mobile': part('Stats', RectTransform={'m_AnchoredPosition': [92, -16]}),
        'playerStatsSnippet_pc': part(
            'Stats',
            children={'desktopMoney': part('Money', RectTransform={'m_AnchoredPosition': [0, -74]})},
        ),
        'scoreSnippet': part('Money', RectTransform={'m_AnchoredPosition': [188, -96]}, CornerItem={}),  # by the map
        'playerLevelSnippet': part('Level'),
        'weaponSnippet_pc': part('WeaponDesktop'),
        'weaponSnippet_mobile': part('WeaponMobile'),
        'grenadeBarSnippet': part('Grenades'),
        'stickyRocketSnippet': part('Rockets'),
        'crimeMeterSnippet': part('Stars'),
        'crosshair': part('Crosshair'),
        'fastMissionSnippet': part('Mission'),
        'questInfo': part('Quest'),
        'bossStatsSnippet': part('Boss'),
    }
    guide = image(
        place((72, 72), (52, -318), 'top-left'),  # below the map
        'controls/Face',
        hit=True,
        Button=THUMB,
        PlayersGuideButton={},
        PlatformElement=MOBILE,
        Saving_tip={'Nazev': 'GuideTip', 'obj': '#guideTip'},
        children={
            'guideMark': image(place((40, 40)), 'gui/icons/Help'),
            'guideTip': card(
                place((150, 40), (-36, -28), 'bottom', 'left'),  # beside the button are the lessons of the farm
                {'guideTipText': label(place(inset=(8, 2)), GUIDE_TEXT, 24, 'MiddleCenter', bold=True)},
            ),
        },
    )
    platform_items = {
        'vehicleButton': part('VehicleButton'),
        'flyButton': touch_button(
            'Fly',
            'controls/Fly',
            (-196, 398),
            76,
            **idle('flyButton', m_Least=0.55, m_Use='Flight', m_Seconds=0),
        ),
        'laserButton': touch_button(
            'Rope',
            'controls/Rope',
            (-392, 274),
            76,
            **idle('laserButton', m_Least=0.55, m_Use='Rope', m_Seconds=0),
        ),
        'pauseButton': pause_button(),
        'playersGuideButton': guide,
        'vehicleShopButton': card(  # a tile like its neighbours: none of them is needed in a fight
            place((72, 72), (316, -210), 'top-left'),
            {'showroomPicture': image(place((46, 46)), 'goods/Car')},
            hit=True,
            Button=THUMB_CARD,
            EnterVehicleShopButton={},
            PlatformElement=MOBILE,
            TopCornerItem={},
        ),
    }
    links = {name: {'uiTransform': f'#{name}'} for name in items}
    links['hintsBarManager'] = {'uiTransform': '#hintBars'}
    links['grenadeButton'] = {'uiTransform': '#grenadeBarSnippet#throwButton'}
    links.update({name: {'m_platformElement': f'#{name}/PlatformElement'} for name in platform_items})
    platform_items = within_reach('sharedThumb', platform_items, 'vehicleButton')
    mark = {'crosshair': items.pop('crosshair')}
    always = {'aimPoint': node(at_aim_point(), mark, tag='CrossHair', FloatingItem={}), 'hitMarks': part('HitMarks')}
    always['spoken'] = part('Spoken')
    screens = {
        'game': part(
            'OnFoot',
            changes=looking('attack', 'sprint', *ABILITY_PLACES),
            GameView={
                'm_vehicleButtonImage': '#vehicleButton#vehiclePicture/Image',
                'tutorialTargets': [f'{target}/RectTransform' for target in lesson_targets.TARGETS.values()],
            },
        ),
        'flying': part('Flying', changes=looking('up', 'down')),
        'swiming': part('Swimming', changes=looking('sprint')),
        'weaponWheel': part('WeaponWheel'),
        'hotMenu': part('HotMenu'),
    }
    return {
        'components': {'SharedGui': links},
        'children': {'hintBars': part('HintBars')},
        'changes': {'shared': {'children': {**always, **items, **platform_items}}, 'screens': {'children': screens}},
    }


def main(out):
    parts = {
        'Stats': (stats(), 'Health, energy and armour.'),
        'Money': (money((16, -90)), 'The money in the wallet.'),
        'PremiumCoins': (premium_coins(), 'The premium coins in the wallet.'),
        'HintBars': (hint_bars(), 'Two rows of input hints that screens and controllers fill.'),
        'BarHint': (bar_hint(), 'One hint of a bar.'),
        'Level': (level(), 'The level of the hero; it opens the skills.'),
        'WeaponDesktop': (weapon_desktop(), 'The weapon in hand, with its clip.'),
        'WeaponMobile': (weapon_mobile(), 'The weapon in hand; a tap opens the wheel.'),
        'Grenades': (grenades(), 'The grenades left, and the button that throws one.'),
        'Rockets': (rockets(), 'The sticky rockets left.'),
        'Crosshair': (crosshair(), 'The aiming mark.'),
        'HitMarks': (hit_marks(), 'Marks that point at attackers.'),
        'Spoken': (spoken(), 'What people near the hero say.'),
        'Stars': (stars(), 'The wanted level.'),
        'Mission': (task_card('SimpleMissionSnippet', 'missionText', 'counterText', 41), 'The running job.'),
        'Quest': (
            task_card('QuestInfoSnippet', 'textDescription', 'textCountDown', 40),
            'The objective of the quest.',
        ),
        'Boss': (boss(), 'The health of the boss.'),
        'VehicleButton': (vehicle_button(), 'Enters or leaves a vehicle.'),
        'Radio': (radio(), 'The radio of a car.'),
        'OnFoot': (on_foot(), 'The screen of the hero on foot.'),
        'Flying': (
            screen(safe(free_movement()), FlyingView=free_movement_hints()),
            'The screen of the flying hero.',
        ),
        'Swimming': (
            screen(
                safe(fire_button('sprint', 'Sprint', 'controls/Sprint', (-236, 78), 88) | {'pause': pause_button()}),
                SwimingView=swimming_hints(),
                SwimingViewController={},
            ),
            'The screen of the swimming hero.',
        ),
    }
    for name, (root, comment) in parts.items():
        save(out / f'{name}.blueprint.json', comment, root)
    for name, (ticks, spread) in CROSSHAIRS.items():
        save(out / f'Crosshair{name}.asset', 'A crosshair.', crosshair_info(ticks, spread))
    save(out.parent.parent / 'frame/GameGUI.blueprint.json.d/hud.json', 'The HUD.', shared())
    city = out.parent.parent / 'scenes/SmallCity (Simple).scene.json.d/title.json'
    save(city, '', {'objects': {'cityTitle': city_title()}})


if __name__ == '__main__':
    main(Path(sys.argv[1]))
