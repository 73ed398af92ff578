"""The four quest screens, the speech box and the tutorial overlay."""
import sys
from pathlib import Path

from widgets import *

OUTPUT = 'gui/quests'
QUESTS, CONTINUE = 70001, 40010
ACCEPT, ABANDON, COMPLETED, FAILED, SKIP = range(70021, 70026)
RED = [0.93, 0.36, 0.3, 1]


def keyed_button(key, rect, text, action, primary=False):
    """A button that an input action presses too; it shows that key."""
    return button(
        rect, text, primary, children={f'{key}Key': key_cap(action, (-8, 0), 'left')}, Button={'m_Navigation': 'None'}
    )


def offer():
    mark = {'chosen': image(place((8, 40), (14, 1), 'left'), color=AMBER, keep_aspect=False)}
    control = {'m_ChosenMark': '#chosen'}
    row = button(
        place((360, THUMB_HIGH)),
        size=24,
        children=mark,
        Image={'m_Sprite': sprite('gui/shop/Plate'), 'm_Color': [1, 1, 1, 1]},  # dark enough to be tinted pure green
        Button={'m_Navigation': 'None'},
        QuestItemControl=control,
    )
    name = row['changes']['label']['components']
    name['RectTransform'] = {'m_AnchoredPosition': [12, 1.5], 'm_SizeDelta': [-48, -9]}
    name['Text'] |= {'m_Alignment': 'MiddleLeft'}
    children = {
        'rows': node(place((360, 380), (-280, -36)), {'row': row}, VerticalLayoutGroup={'m_Spacing': 10}),
        'sheet': card(
            place((530, 274), (195, 17)), {'description': label(place(inset=(24, 20)), size=26, align='UpperLeft')}
        ),
        # Apart, so that who presses twice in the same place abandons nothing
        'accept': keyed_button('accept', place((300, THUMB_HIGH), (310, -182)), ACCEPT, 'Yes', primary=True),
        'abandon': keyed_button('abandon', place((210, THUMB_HIGH), (35, -182)), ABANDON, 'AltGUI'),
        'close': icon_button(
            'close', place((76, 76), (54, -52), 'top-left'), 'ui/Back', Button={'m_Navigation': 'None'}
        ),
        'closeKey': key_cap('No', (142, -52), 'top-left'),
    }
    view = {
        'buttonAccept': '#accept/Button',
        'buttonAbandon': '#abandon/Button',
        'buttonClose': '#close/Button',
        'textDescription': '#description/Text',
    }
    return screen(panel((1000, 520), QUESTS, children), VEIL, QuestOfferView=view, QuestOfferViewController={})


def notification():
    children = {
        'header': label(place((600, 44), (36, -20), 'top-left', 'top-left'), size=30, color=AMBER, bold=True),
        'content': label(place((680, 144), (36, -68), 'top-left', 'top-left'), size=32, align='UpperLeft'),
        'continue': keyed_button(
            'continue', place((230, THUMB_HIGH), (-138, 60), 'bottom-right'), CONTINUE, 'Yes', primary=True
        ),
        'exit': keyed_button('exit', place((230, THUMB_HIGH), (-138, -58), 'top-right'), SKIP, 'No'),
    }
    view = {
        'textHeader': '#header/Text',
        'textContent': '#content/Text',
        'buttonContinue': '#continue/Button',
        'buttonExit': '#exit/Button',
    }
    box = node(place((1040, 228), (0, 134), 'bottom'), children, base='ui/Panel')
    return screen(
        {'box': box},
        [0, 0, 0, 0.2],
        QuestNotificationView=view,
        QuestNotificationViewController={'symbolsPerSecond': 40},
    )


def result(kind, title, color, key, children=None, **fields):
    """Stands below the scene that shows the end, as in a dialogue."""
    body = {
        'title': label(place((600, 32), (36, -16), 'top-left', 'top-left'), title, 24, color=color, bold=True),
        'name': label(place((600, 44), (36, -46), 'top-left', 'top-left'), size=34, bold=True),
        'close': keyed_button('close', place((260, THUMB_HIGH), (-158, 0), 'right'), CONTINUE, key, True),
        **(children or {}),
    }
    view = {'textName': '#name/Text', 'buttonClose': '#close/Button', **fields}
    box = node(place((1040, 168), (0, 132), 'bottom'), body, base='ui/Panel')  # above the keys that fade out
    return screen({'panel': box}, [0, 0, 0, 0.1], **{f'{kind}View': view, f'{kind}ViewController': {}})


def completed():
    reward = {
        'coin': image(place((44, 44), (58, 38), 'bottom-left'), 'goods/Money'),
        'sign': label(place((30, 48), (88, 38), 'bottom-left', 'left'), '₡', 40, color=AMBER, bold=True),
        'reward': label(place((280, 48), (119, 38), 'bottom-left', 'left'), size=40, color=AMBER, bold=True),
    }
    fields = {'textReward': '#reward/Text', 'm_Coins': '#coins/GuiParticles'}
    made = result('QuestCompleted', COMPLETED, AMBER, 'Yes', reward, **fields)
    # They rise from behind the card, which stays readable
    coins = node(place((0, 0), (-360, 210), 'bottom'), base='ui/CoinBurst', GuiParticles={'m_Rise': 320})
    made['children'] = {'coins': coins, **made['children']}
    return made


def failed():
    made = result('QuestFailed', FAILED, RED, 'No')
    # The screen answers Back only; on a gamepad Confirm presses the selected button
    made['children']['panel']['children']['close']['components'].update(Button={}, FirstSelectedButton={})
    return made


def monolog():
    text = label(place(inset=(22, 14)), size=26)
    return card(
        place((560, 120)), {'text': text}, HINT_BACKING, active=False, MonologTextControl={'textContent': '#text/Text'}
    )


def intro_black():
    dots = label(place((120, 60), (0, 0)), size=48, align='MiddleCenter', bold=True)
    cover = image(place(), color=[0, 0, 0, 1], children={'dots': dots}, keep_aspect=False)
    return node(None, {'cover': cover}, active=False, RectTransform={}, Canvas={'m_Order': 10}, CanvasScaler={})


def tutorial():
    everywhere = place((6000, 6000))
    clear = [1, 1, 1, 0]
    box = {
        'veil': image(everywhere, color=VEIL, hit=True, keep_aspect=False),
        'box': node(place(), base='ui/Panel'),
        'fullText': label(place(inset=(40, 70), at=(0, 44)), size=28, align='MiddleCenter'),
        'picture': image(place((150, 150), (120, 40), 'left')),
        'imageText': label(place(inset=(130, 70), at=(96, 44)), size=28),
        'close': keyed_button('close', place((260, THUMB_HIGH), (0, 62), 'bottom'), CONTINUE, 'Yes', primary=True),
    }
    band = {'m_AnchorMin': [0, 0.5], 'm_AnchorMax': [1, 0.5], 'm_SizeDelta': [0, 340]}
    shade = {'shade': image(everywhere, color=VEIL, keep_aspect=False)}
    backing = [0.07, 0.08, 0.12, 1]  # the name of the guide's button lies below it on a phone
    text = label(place(inset=(14, 4)), size=24, bold=True)
    padded = {'m_Padding': [14, 4, 14, 4], 'm_Alignment': 'MiddleCenter', 'm_ExpandsWidth': True}
    children = {
        'backdrop': image(place(), color=clear, hit=True, keep_aspect=False, EasyButton={'axisName': 'Yes'}),
        'hole': image(
            place((200, 200)), 'gui/icons/Disc', children=shade, Mask={'m_IsInverted': True, 'm_ShowsImage': False}
        ),
        'holeButton': image(place((200, 200)), color=clear, hit=True, EasyButton={'axisName': 'Yes'}),
        'dialog': node(band, box),
        'line': image(
            place((540, 36)),
            color=clear,
            keep_aspect=False,
            # As wide as its text, which breaks into lines where the line ends
            children={'linePlate': card(place((540, 36)), {'lineText': text}, backing, VerticalLayoutGroup=padded)},
            VerticalLayoutGroup={'m_Alignment': 'MiddleCenter'},
            SizeFitter={},
        ),
        'floating': image(place((100, 100))),
        'keyHint': snug_hint(
            place((250, 40)),
            20,
            Image={'m_Sprite': sprite('ui/Card'), 'm_Color': backing, 'm_IsHitTarget': False},
            InputHelper={'inputActionName': 'Yes'},
        ),
        'arrow': image(place((72, 72)), 'controls/Pointer'),
    }
    view = {
        'arrow': '#arrow/RectTransform',
        'dialogContent': '#dialog/RectTransform',
        'persistentContent': '#line/RectTransform',
        'dialogTextFull': '#fullText/Text',
        'dialogTextImage': '#imageText/Text',
        'persistentTextText': '#lineText/Text',
        'closeDialogButton': '#close/Button',
        'tutorialImage': '#picture/Image',
        'floatingImage': '#floating/Image',
        'inputHelper': '#keyHint/InputHelper',
        'randomHandCircleBlueprint': template('gui/quests/HandCircle'),
        'bg_hiddenDialog': '#backdrop/RectTransform',
        'bg_hole': '#hole/RectTransform',
        'bg_holeButton': '#holeButton/RectTransform',
    }
    return screen(children, CanvasGroup={}, TutorialView=view)


def main(out):
    screens = {
        'Offer': offer(),
        'Notification': notification(),
        'Completed': completed(),
        'Failed': failed(),
    }
    circle = image(
        place((100, 100)),
        color=AMBER,
        keep_aspect=False,
        RandomHandCircleImage={'handCircleSprites': [sprite('gui/icons/Circle')]},
    )
    for name, root in {
        **screens,
        'Monolog': monolog(),
        'Tutorial': tutorial(),
        'HandCircle': circle,
        'IntroBlack': intro_black(),
    }.items():
        save(out / f'{name}.blueprint.json', '', root)
    fragment = {
        'changes': {'screens': {'children': {f'quest{name}': node(base=f'gui/quests/{name}') for name in screens}}},
        'children': {'tutorial': node(base='gui/quests/Tutorial')},
    }
    save(out.parent.parent / 'frame/GameGUI.blueprint.json.d/quests.json', 'Quest screens and tutorials.', fragment)


if __name__ == '__main__':
    main(Path(sys.argv[1]))
