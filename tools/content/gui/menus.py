"""The main menu with its screens, the pause screen and the dialogs."""
import sys
from pathlib import Path

from rewards import CLEAR_OF_CAP, keyed_button
from widgets import *

OUTPUT = 'gui/menus'
BACK, CLOSE, YES, NO, PLAY, MENU, CONTINUE, OPTIONS = 40012, 30024, 30025, 30026, 40001, 40002, 40010, 40011
(
    QUIT,
    GRAPHICS,
    LOW,
    MEDIUM,
    HIGH,
    VERY_HIGH,
    AIM_ASSIST,
    OFF,
    SOME,
    STRONG,
    SENSITIVITY,
    SOUND,
    MUSIC,
    INTERFACE,
    SHADOWS,
    IMAGE_EFFECTS,
    DEPTH,
    DAY_NIGHT,
    DESTRUCTION,
    TALKING,
    HINTS,
    INVERT,
    CLOUD,
    LANGUAGE,
    CONTROLS,
    VIEW_DISTANCE,
    BRIGHTNESS,
    GUIDE,
    ACHIEVEMENTS,
    CHALLENGES,
    SKIP_TUTORIAL,
    CITIES,
    RESET,
    PROMO,
    SEND,
    ON_FOOT,
    FIGHTING,
    DRIVING,
    MENUS,
) = range(68100, 68139)
LANGUAGES = [
    ('en', 'en', 'English'),
    ('cs', 'cs', 'Čeština'),
    ('de', 'de', 'Deutsch'),
    ('es', 'es', 'Español'),
    ('fr', 'fr', 'Français'),
    ('it', 'it', 'Italiano'),
    ('pt', 'pt', 'Português'),
    ('vi', 'vt', 'Tiếng Việt'),
    ('ru', 'ru', 'Русский'),
    ('ja', 'jp', '日本語'),
    ('ko', 'ko', '한국어'),
    ('zh-Hans', 'zhs', '简体中文'),
    ('zh-Hant', 'zht', '繁體中文'),
]
QUICK_MENU = 92515
BINDINGS = {
    ON_FOOT: 'Joystick ScreenPadOrStick Sprint Jump Rope Fly FlyUp FlyDown Interact',
    FIGHTING: 'Attack Aim SwitchWeapon Grenade SwitchGrenade StickRocket LaunchStickyRockets PrimaryAbility SecondaryAbility TertiaryAbility DogAttack',
    DRIVING: 'Vehicle VehicleVertical VehicleHorizontal VehicleJump JobActivation TrailerConnect GarageDoors',
    MENUS: 'Pause Map Yes No AltGUI_LB AltGUI_RB AltGUI2 UnlockCursor HotMenu',
    QUICK_MENU: 'ShowSkills StartShopping VehicleShop LootScene',  # a gamepad finds them there only
}
SHOP = 42024
ON = 90002
UNFOCUSED = {'m_Navigation': 'None'}  # an action presses it, so it is never selected
LEFT, RIGHT = -254, 283  # the two columns of a panel that fits on a tablet
LEFT_WIDTH = 508
ROW = 78  # height of a row of settings
ROW_SIZE = {'m_SizeDelta': [380, THUMB_HIGH]}  # of a list's entry


def part(name, **more):
    return node(base=f'gui/menus/{name}', **more)


def menu_button(rect, text, primary=False, size=26, **more):
    """A gamepad finds it selected again on coming back."""
    return button(rect, text, primary, size, SaveButtonSelectionState={}, **more)


def back_button(**more):
    made = icon_button('back', place((76, 76), (54, -52), 'top-left'), 'ui/Back', **more)
    made['children']['backKey'] = key_cap('No', (90, 2))
    return made


def quick_settings(x, top, row, width=540):
    """The controls that the options and the pause screen share, and their fields of the view."""
    levels = [OFF, SOME, STRONG]
    controls = level_row('aim', AIM_ASSIST, levels, 'AimAssistLevelButton', 'aimAssistLevel', (x, top), width)
    sliders = {
        'sensitivitySlider': SENSITIVITY,
        'soundVolumeSlider': SOUND,
        'musicVolumeSlider': MUSIC,
        'canvasScalerMathSlider': INTERFACE,
    }
    for i, (key, text) in enumerate(sliders.items(), 1):
        controls.update(slider_row(key, text, (x, top - row * i), width))
    fields = {key: f'#{key}/Slider' for key in sliders}
    return controls, {
        **fields,
        'aimAssistLevelButtons': [f'#aim{i}/Image' for i in range(3)],
        'highlightedColor': [0.78, 0.5, 0.12, 1],
    }


CLOTHES, HERO, NEXT_GOALS = 76048, 92502, 92503


def goal_row():
    """An achievement in brief."""
    fill = image(place((50, 8), (0, 0), 'left', 'left'), color=[0.36, 0.74, 0.7, 1], keep_aspect=False)

    def stars(name, color):
        return {
            f'{name}{i}': image(place((22, 22), (25 * i + 24, -16), 'left'), 'gui/icons/Star', color) for i in range(3)
        }

    lit = stars('goalStar', AMBER)
    underway = {
        'goalTrack': image(
            place((100, 8), (-62, -16), 'right'), color=SHADE, children={'goalFill': fill}, keep_aspect=False
        ),
        'goalCount': label(place((130, LINE), (-12, 15), 'right', 'right'), size=17, align='MiddleRight'),
    }
    children = {
        'goalTitle': label(place((276, LINE), (12, 15), 'left', 'left'), size=19, bold=True),
        **stars('goalSlot', UNLIT),
        **lit,
        'goalPay': label(place((140, LINE), (96, -16), 'left', 'left'), size=17, color=AMBER),
        'goalUnderway': node(place(), underway),
    }
    control = {
        'textTitle': '#goalTitle/Text',
        'moneyRewardText': '#goalPay/Text',
        'progressText': '#goalCount/Text',
        'progressBar': '#goalFill/RectTransform',
        'stars': [f'#{key}' for key in lit],
        'NotCompletedGroup': '#goalUnderway',
    }
    return card(place((400, 66)), children, CARD, AchievementItemControl=control)


def next_achievements():
    rows = node(
        place((418, 206), (0, -42), 'top', 'top'),
        base='ui/List',
        changes={
            'content': {
                'components': {'VerticalLayoutGroup': None, 'SizeFitter': None},
                'children': {'goal': goal_row()},
            }
        },
        VirtualList={'m_Spacing': 4},
        AchievementsScrollView={'_itemSize': 66, 'm_ShownGroup': 'NotCompleted', 'm_Box': '#goalsBox'},
    )
    heading = label(place((394, 34), (0, -6), 'top', 'top'), NEXT_GOALS, 22, bold=True)
    box = card(place(), {'goalsTitle': heading}, VEIL, active=False)
    return node(place((438, 256), (-24, -20), 'top-right', 'top-right'), {'goalsBox': box, 'goalList': rows})


def main_menu():
    def at(y, size=(300, 72)):
        return place(size, (84, y), 'left', 'left')

    others = {
        'optionsButton': menu_button(place((300, THUMB_HIGH)), OPTIONS, OptionsButton={}),
        'promoButton': menu_button(place((300, THUMB_HIGH)), PROMO, PromoCodeButton={}),
        'quit': menu_button(
            place((300, THUMB_HIGH)),
            QUIT,
            Button={'on': {'Clicked': '#/MainMenuViewController.ShowLeaveGameDialog'}},
            PlatformElement={'groups': ['PC']},
        ),
    }
    children = {
        'title': label(at(182, (620, 140)), size=110, bold=True, shadow=0.6),
        'play': {'name': 'PlayGameButton', **menu_button(at(60, (300, 80)), PLAY, primary=True, size=32)},
        'clothes': menu_button(place((240, THUMB_HIGH), (-160, 70), 'bottom-right'), CLOTHES, ClothesShopButton={}),
        'hero': menu_button(
            place((240, THUMB_HIGH), (-160, 156), 'bottom-right'), HERO, ClothesKindButton={'clothesKind': 'Character'}
        ),
        'goals': next_achievements(),
        'others': node(at(-118, (300, 252)), others, VerticalLayoutGroup={'m_Spacing': 12}),
    }
    children['versionBacking'] = card(place((110, 32), (139, 24), 'bottom-left'), color=VEIL)
    children['version'] = label(
        place((110, THUMB_HIGH), (139, 9), 'bottom-left', 'bottom'),
        size=18,
        align='LowerCenter',
        shadow=1,
        Button=NO_FOCUS,
        VersionText={'m_VersionText': '#version/Text'},
        MobileConsoleActivaded={'blueprint': template('devtools/Console'), 'activateButton': '#version/Button'},
    )
    children['version']['components']['Text']['m_IsHitTarget'] = True
    return screen(
        children, MainMenuView={'textTitle': '#title/Text', 'otherButtons': '#others'}, MainMenuViewController={}
    )


def options():
    controls, fields = quick_settings(LEFT, 92, ROW, LEFT_WIDTH)
    levels, at = [LOW, MEDIUM, HIGH, VERY_HIGH], (LEFT, 212)
    controls.update(level_row('quality', GRAPHICS, levels, 'QualityLevelButton', 'qualityLevel', at, LEFT_WIDTH))
    controls['message'] = label(place((LEFT_WIDTH, 44), (LEFT, 152)), size=18, color=QUIET)
    toggles = {
        'toggleImageEffects': IMAGE_EFFECTS,
        'toggleEnableSwearingNpcs': TALKING,
        'toggleEnableHints': HINTS,
        'toggleInvertYAxis': INVERT,
        'toggleCloud': CLOUD,
        # Those that low graphics levels leave out are last, so that the others stay where they are.
        'toggleDayNight': DAY_NIGHT,
        'toggleEnableDestructionCars': DESTRUCTION,
        'toggleShadows': SHADOWS,
        'toggleDepthBuffer': DEPTH,
    }
    switches = {key: toggle(place((250, THUMB_HIGH)), text, 20) for key, text in toggles.items()}
    controls['switches'] = node(
        place((510, 400), (RIGHT, 50)),  # in one line with the rows on the left
        switches,
        GridLayoutGroup={'m_CellSize': [250, THUMB_HIGH], 'm_Spacing': [10, ROW - THUMB_HIGH], 'm_Columns': 2},
    )
    buttons = {
        'switch_chooseLanguageButton': button(place((244, THUMB_HIGH)), LANGUAGE, size=22),
        'controlsButton': button(place((244, THUMB_HIGH)), CONTROLS, size=22),
        'changeLanguageButton': button(place((244, THUMB_HIGH)), size=22),
        'changeAdsConsentButton': button(place((244, THUMB_HIGH)), size=22, PrivacyAdsConsentButton={}),
    }
    controls['buttons'] = node(
        place((510, 2 * ROW), (RIGHT, -220 - ROW / 2)),  # from the last row on the left
        buttons,
        GridLayoutGroup={'m_CellSize': [250, THUMB_HIGH], 'm_Spacing': [10, ROW - THUMB_HIGH], 'm_Columns': 2},
    )
    controls['back'] = back_button(ResumeButton={}, FirstSelectedButton={})  # he may sit in a vehicle
    view = {
        **fields,
        **{key: f'#{key}/Toggle' for key in toggles},
        **{key: f'#{key}/Button' for key in buttons},
        'qualityButtons': [f'#quality{i}/Image' for i in range(4)],
        'messageText': '#message/Text',
        'closeButton': '#back/Button',
        'cloudDisabledColor': [1, 1, 1, 0.4],
        'changeLanguageText': '#changeLanguageButton#label/Text',
        'changeAdsConsentText': '#changeAdsConsentButton#label/Text',
    }
    return screen(panel((1100, 690), OPTIONS, controls), VEIL, OptionsView=view, OptionsViewController={})


def pause():
    middle, top, row = 190, 164, THUMB_HIGH
    controls, fields = quick_settings(middle, top, row)
    controls.update(slider_row('viewDistanceSlider', VIEW_DISTANCE, (middle, top - row * 5)))
    controls.update(slider_row('exposureSlider', BRIGHTNESS, (middle, top - row * 6)))
    controls['options'] = menu_button(place((230, THUMB_HIGH), (middle + 155, 250)), OPTIONS, OptionsButton={})
    size = place((320, THUMB_HIGH))
    buttons = {
        'buttonResume': menu_button(
            size, CONTINUE, primary=True, ResumeButton={}, children={'resumeKey': key_cap('No', (60, 2), 'left')}
        ),
        'buttonPlayersGuide': menu_button(size, GUIDE, children={'guideKey': key_cap('AltGUI', (60, 2), 'left')}),
        'buttonMusicSettings': menu_button(size, MUSIC),
        'buttonAchievements': button(size, ACHIEVEMENTS, active=False),
        'buttonProgressTracker': menu_button(size, CHALLENGES),
        'buttonSkipTutorial': menu_button(size, SKIP_TUTORIAL),
    }
    controls['buttons'] = node(
        place((320, 580), (-310, -2)),
        {
            **buttons,
            'shop': menu_button(size, SHOP, CurrenyShopButton={}),
            'menu': menu_button(size, MENU, MenuSceneButton={}),
        },
        VerticalLayoutGroup={'m_Spacing': 8},
    )
    view = {
        **fields,
        **{key: f'#{key}/Button' for key in buttons},
        'viewDistanceSlider': '#viewDistanceSlider/Slider',
        'exposureSlider': '#exposureSlider/Slider',
        'textTitle': '#title/Text',
    }
    body = panel((1040, 680), '', controls)
    title = body['panel']['children']['title']['components']  # above the settings, as high as the first button
    title['RectTransform'] = place((300, 56), (middle - 120, 250))
    title['Text']['m_Alignment'] = 'MiddleLeft'
    return screen(
        body,
        VEIL,
        PlatformChangeMaterialElement={**DESKTOP, 'material': 'Assets/gui/Vignette.material'},
        PauseView=view,
        PauseViewController={'m_AchievementsShopCategoryID': 'Category.Achievements'},
    )


def guide():
    arrows = {  # there are none where it has a single page
        'prev': {'children': {'previousKey': key_cap('AltGUI_LB', (17, -57))}},
        'next': {'children': {'nextKey': key_cap('AltGUI_RB', (13, -57))}},
    }
    children = {
        'pages': node({'m_AnchoredPosition': [0, -16]}, base='gui/Guide', changes=arrows),
        'close': icon_button('close', place((76, 76), (-54, -54), 'top-right'), 'ui/Cross', Button=UNFOCUSED),
        'closeKey': key_cap('No', (-98, -52), 'top-right'),
    }
    return screen(
        children,
        [0.07, 0.08, 0.12, 0.96],
        PlayersGuideView={'buttonClose': '#close/Button'},
        PlayersGuideViewController={},
    )


def moves_page():
    """A picture of the guide, drawn in the player's language, with the keys or buttons of his device."""
    moves = (('controls/Fly', 42028, 'Fly'), ('controls/Rope', 42030, 'Rope'), ('goods/Shock', 42038, 'PrimaryAbility'))
    cards = {
        f'move{i}': card(
            place((220, 280), (240 * (i - 1), 0)),
            {
                f'move{i}Icon': image(place((130, 130), (0, 60)), icon),
                f'move{i}Key': {**key_cap(action, (28, -102)), 'scale': [1.8] * 3},
                f'move{i}Name': label(
                    place((204, 60), (0, -38)),
                    size=28,
                    align='MiddleCenter',
                    bold=True,
                    GuideLocalizedText={'localizeID': text, 'text': '{0}'},
                ),
            },
            CARD,
        )
        for i, (icon, text, action) in enumerate(moves)
    }
    return node(place(), {'moves': {**node(place((700, 280)), cards), 'scale': [1.3] * 3}})


def list_screen(title, view, row, fields=None, controller=None, more=None):
    rows = node(
        place((560, 520), (0, -46)),
        base='ui/List',
        ScrollView={'m_IsElastic': False},
        AutoScrollToSelectedButton={'Y_offset': -260},
    )
    own = {
        'buttonClose': '#back/Button',
        'listRect': '#list#content',
        'listItemBlueprint': template(f'gui/menus/{row}'),
        'autoScroll': '#list/AutoScrollToSelectedButton',
        **(fields or {}),
    }
    children = panel((640, 680), title, {'back': back_button(), 'list': rows, **(more or {})})
    children['panel']['children']['title']['components']['RectTransform']['m_SizeDelta'][0] = 340  # beside the key
    return screen(children, VEIL, **{view: own, f'{view}Controller': controller or {}})


def check_mark(x, anchor='right'):
    return image(place((40, 40), (x, 0), anchor), 'ui/Check', AMBER)


def song_row():
    def key(name, icon):
        return icon_button(
            name, place((THUMB_HIGH, THUMB_HIGH), (-42, 0), 'right'), icon, Button={'m_Navigation': 'None'}
        )

    control = {
        'text': '#label/Text',
        'imageEnabled': '#mark',
        'buttonEnable': '#/Button',
        'buttonPlay': '#play/Button',
        'buttonStop': '#stop/Button',
    }
    return node(
        ROW_SIZE,
        {'mark': check_mark(-112), 'play': key('play', 'gui/icons/Play'), 'stop': key('stop', 'gui/icons/Stop')},
        base='ui/Row',
        SongListItemControl=control,
    )


def music():
    switch = button(place((76, 76), (-54, -52), 'top-right'), children={'check': check_mark(0, 'center')})
    return list_screen(
        MUSIC,
        'MusicSelectionView',
        'SongRow',
        {'buttonMusicEnabled': '#switch/Button', 'imageCheckMark': '#check'},
        more={
            'switch': switch,
            'switchName': label(place((130, 40), (-104, -52), 'top-right', 'right'), ON, 20, 'MiddleRight'),
        },
    )


def binding_row():
    """Three cells, which the screen moves into its columns."""

    def cell(key):
        cap = image(
            place(),
            'controls/Cap',
            keep_aspect=False,
            children={f'{key}Letter': label(place(inset=(3, 0)), size=17, align='MiddleCenter', bold=True)},
        )
        holder = node(place((34, 34)), {f'{key}Cap': cap, f'{key}Icon': image(place())})
        links = {
            'm_ParentRect': f'#{key}/RectTransform',
            'm_IconImage': f'#{key}Icon/Image',
            'm_KeyImage': f'#{key}Cap/Image',
            'm_KeyText': f'#{key}Letter/Text',
        }
        return node(place((120, 42)), {key: holder}), links

    (first, primary), (second, secondary) = cell('primary'), cell('secondary')
    # Beside the keys, which a phone may have, too
    controls = {f'control{i}': image(place((36, 36), (46 * i - 36, 0), 'right')) for i in range(2)}
    touch = {
        'touch': node(place(), {'controls': node(place(), controls, ControllerElement=KEYS)}, PlatformElement=MOBILE)
    }
    children = {
        'nameCell': node(place((380, 42)), {'name': label(place(), size=22), **touch}),
        'primaryCell': first,
        'secondaryCell': second,
    }
    helper = {
        'm_ShowAlternativeIcon': True,
        'm_PrimaryIcon': primary,
        'm_SecondaryIcon': secondary,
        'm_ActionName': '#name/Text',
    }
    row = {'inputHelper': '#/InputHelper', 'touchControls': [f'#{key}/Image' for key in controls]}
    return node(place((0, 0)), children, InputHelper=helper, InputBindingRow=row)


def binding_columns():
    columns = {
        name: node(place((width, 0)), VerticalLayoutGroup={})
        for name, width in (('Description', 380), ('Primary', 120), ('Secondary', 120))
    }
    return node(
        place((620, 0)),
        columns,
        HorizontalLayoutGroup={},
        InputGroupContent={f'Column_{name}': f'#{name}' for name in columns},
    )


def key_bindings():
    children = {
        'back': back_button(Button=UNFOCUSED),
        'list': node(
            place((660, 490), (0, -40)), base='ui/List', changes={'bar': {'components': {'AutomaticScrollToTop': {}}}}
        ),
        'hidden': node(place((0, 0))),
    }
    definitions = [
        {'groupNameID': text, 'bindings': [{'InputAction': name} for name in names.split()]}
        for text, names in BINDINGS.items()
    ]
    controller = {
        'definitions': definitions,
        'list': '#list#content',
        'hiddenParent': '#hidden',
        'keyBindingRowBlueprint': template('gui/menus/BindingRow'),
        'groupRowBlueprint': template('gui/menus/BindingGroup'),
        'groupContentBlueprint': template('gui/menus/BindingColumns'),
    }
    view = {'m_ButtonExit': '#back/Button', 'scrollBar': '#list#bar/Scrollbar'}
    return screen(
        panel((740, 640), CONTROLS, children),
        VEIL,
        OptionsKeyBindingsView=view,
        OptionsKeyBindingsViewController=controller,
    )


def city_card():
    children = {
        'picture': node(place((300, 170), (0, 30)), RawImage={'m_IsHitTarget': False}),
        'name': label(place((300, 50), (0, -90)), CITIES, 26, 'MiddleCenter', bold=True),
    }
    return button(
        place((330, 260)),
        children=children,
        Button={'m_Colors': {'selected': [0.78, 0.5, 0.12, 1]}, 'm_Transition': 'None'},
        ButtonSelectionBackgroundChange={},
        CitySelectionListItemControl={'m_TitleText': '#name/LocalizedText', 'm_Image': '#picture/RawImage'},
    )


def city_selection():
    children = {
        'back': back_button(),
        'cities': node(
            place((1040, 280), (0, -40)), HorizontalLayoutGroup={'m_Spacing': 16, 'm_Alignment': 'MiddleCenter'}
        ),
    }
    view = {'m_ButtonClose': '#back/Button', 'm_ControlBlueprint': template('gui/menus/CityCard')}
    return screen(panel((1100, 440), CITIES, children), VEIL, CitySelectionView=view, CitySelectionViewController={})


def promo_code():
    children = {
        'back': back_button(),
        'code': node(
            place((420, 76), (-110, 20)),
            base='ui/InputField',
            changes={'hint': {'components': {'LocalizedText': {'m_TextID': PROMO}}}},
            FirstSelectedButton={},
        ),
        'send': button(place((200, 76), (220, 20)), SEND, primary=True),
        'message': label(place((640, 80), (0, -80)), align='MiddleCenter'),
    }
    view = {
        'm_InputFieldPromoCode': '#code/InputField',
        'm_ButtonSend': '#send/Button',
        'm_ButtonExit': '#back/Button',
        'm_TextMessage': '#message/Text',
    }
    return screen(panel((720, 340), PROMO, children), VEIL, PromoCodeView=view, PromoCodeViewController={})


def dialog_body(*answers):
    """A text above one or two buttons, each with its key; the last one is the primary answer."""
    children = {'text': label(place((640, 170), (0, 50)), size=26, align='MiddleCenter')}
    for i, (key, text) in enumerate(answers):
        x = 340 * (i - (len(answers) - 1) / 2)
        primary = i == len(answers) - 1
        rect = place((320, THUMB_HIGH), (x, 76), 'bottom')
        children[key] = keyed_button(key, rect, text, 'Yes' if primary else 'No', primary)
        children[key]['changes']['label']['components']['RectTransform'] = CLEAR_OF_CAP
    return {'panel': node(place((740, 340)), children, base='ui/Panel')}


def dialog(view, text_field, *answers, **fields):
    """Unless `fields` are given, the view's fields are named after the answers."""
    buttons = fields or {key: f'#{key}/Button' for key, _ in answers}
    return screen(dialog_body(*answers), VEIL, **{view: {text_field: '#text/Text', **buttons}, f'{view}Controller': {}})


def advert_notice():
    children = {
        'message': label(place((380, 60), (20, 0), 'left', 'left'), size=24),
        'seconds': label(place((60, 60), (-44, 0), 'right'), size=40, align='MiddleCenter', color=AMBER, bold=True),
    }
    fields = {'m_Message': '#message/Text', 'm_Time': '#seconds/Text'}
    notice = card(
        place((490, 76), anchor='top'),
        children,
        active=False,
        HUDAdsNotifyPanel=fields,
        TopCentreItem={'m_Order': 80},
    )
    return node(place(), {'notice': notice}, HUDAdsControlsHolder={'m_HUDAdsNotifyPanel': '#notice/HUDAdsNotifyPanel'})


def loading():
    children = {
        'pages': node({'m_AnchoredPosition': [0, 24]}, base='gui/Guide'),
        'bar': node(place((700, 18), (-50, 40), 'bottom'), base='ui/Progress'),
        'percent': label(place((90, 36), (355, 40), 'bottom'), align='MiddleRight'),
    }
    return screen(
        children,
        [0.07, 0.08, 0.12, 1],
        LoadingView={'imageProgress': '#bar#fill/Image', 'textProgress': '#percent/Text'},
        LoadingViewController={},
    )


def downloader():
    pages = {**node({'m_AnchoredPosition': [-300, 0]}, base='gui/Guide'), 'scale': [0.72, 0.72, 1]}
    children = {
        'pages': pages,
        **dialog_body(('close', CLOSE), ('start', 30015)),
        'download': node(base='frame/Download'),
    }
    view = {
        'm_Instructions': '#panel',
        'm_Text': '#text/Text',
        'm_ButtonDownload': '#start/Button',
        'm_ButtonClose': '#close/Button',
    }
    controller = {'m_Guide': '#pages/PlayersGuideControl', 'm_Control': '#download/AssetDownloaderControl'}
    return screen(
        children, [0.07, 0.08, 0.12, 0.96], AssetDownloaderView=view, AssetDownloaderViewController=controller
    )


def screens(*names):
    return {'screens': {'children': {name[0].lower() + name[1:]: part(name) for name in names}}}


def main(out):
    languages = [{'Language': language, 'FileName': file, 'Text': name} for language, file, name in LANGUAGES]
    language_row = {'imageSelected': '#mark/Image', 'text': '#label/Text', 'buttonEnable': '#/Button'}
    parts = {
        'MainMenu': main_menu(),
        'Options': options(),
        'Pause': pause(),
        'PlayersGuide': guide(),
        'MovesPage': moves_page(),
        'Music': music(),
        'SongRow': song_row(),
        'Language': list_screen(LANGUAGE, 'LanguageSelectionView', 'LanguageRow', controller={'dataItems': languages}),
        'LanguageRow': node(ROW_SIZE, {'mark': check_mark(-32)}, base='ui/Row', LanguageListItemControl=language_row),
        'SaveReset': list_screen(RESET, 'SaveResetMenuView', 'SaveResetRow'),
        'SaveResetRow': node(
            ROW_SIZE, base='ui/Row', SaveResetListItemControl={'text': '#label/Text', 'buttonSelect': '#/Button'}
        ),
        'KeyBindings': key_bindings(),
        'BindingRow': binding_row(),
        'BindingGroup': node(
            place((120, 56)),
            {
                'name': label(
                    place((380, 44), pivot='bottom-left', anchor='bottom-left'), size=26, color=AMBER, bold=True
                )
            },
            InputBindingGroupRow={'groupName': '#name/Text'},
        ),
        'BindingColumns': binding_columns(),
        'CitySelection': city_selection(),
        'CityCard': city_card(),
        'PromoCode': promo_code(),
        'Confirm': dialog('ConfirmView', 'textDescription', ('buttonClose', ''), ('buttonAccept', '')),
        'YesNo': dialog('YesNoView', 'text', ('no', NO), ('yes', YES), noButton='#no/Button', yesButton='#yes/Button'),
        'Message': dialog('MessageView', 'text', ('buttonClose', CLOSE)),
        'AdsInfo': dialog('AdsInfoView', 'm_Text', ('m_ButtonNo', NO), ('m_ButtonYes', YES)),
        'AdvertNotice': advert_notice(),
        'Loading': loading(),
        'Downloader': downloader(),
    }
    for name, root in parts.items():
        save(out / f'{name}.blueprint.json', '', root)

    content = out.parent.parent
    save(
        content / 'gui/Frame.blueprint.json.d/dialogs.json',
        'The dialogs of every scene.',
        {'children': screens('Confirm', 'Message', 'AdsInfo')},
    )
    save(
        content / 'frame/GameGUI.blueprint.json.d/menus.json',
        'The menus of the city.',
        {
            'changes': {
                **screens('Pause', 'PlayersGuide', 'Music', 'CitySelection', 'Options', 'Language', 'KeyBindings'),
                'shared': {'children': {'advertNotice': part('AdvertNotice')}},
            }
        },
    )
    in_menu = screens(
        'MainMenu',
        'Options',
        'Language',
        'KeyBindings',
        'CitySelection',
        'SaveReset',
        'PromoCode',
        'Loading',
        'Downloader',
    )
    # By itself, where no screen has what is pressed often
    erase = menu_button(place((250, THUMB_HIGH), (LEFT - 129, -220 - ROW)), RESET, size=20, ResetMenuButton={})
    in_menu['screens']['children']['options']['changes'] = {
        'panel': {'children': {'resetButton': erase}},
        'back': {'components': {'ResumeButton': None, 'ShowMainViewButton': {}}},
    }
    coins = node({'m_AnchoredPosition': [0, -44]}, base='gui/hud/PremiumCoins')
    beside_the_cards = {
        'boosterButton': {'components': {'RectTransform': {'m_AnchoredPosition': [224, 42], 'm_SizeDelta': [76, 76]}}}
    }
    money = node({'m_AnchoredPosition': [24, -24]}, {'coins': coins}, base='gui/hud/Money', changes=beside_the_cards)
    fragment = {
        'components': {'SharedGui': {'scoreSnippet': {'uiTransform': '#money'}}},
        'changes': {**in_menu, 'shared': {'children': {'money': money, 'news': node(base='gui/News')}}},
    }
    save(content / 'frame/MenuGUI.blueprint.json.d/menus.json', 'The screens of the main menu.', fragment)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
